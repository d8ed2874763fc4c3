import { ref } from 'vue'
import { Company } from '@api/models/accounts'
import type { Budget, BudgetPackage } from '@api/models/quotes'
import { remove } from '@api/remove'
import { useAction } from '@/core/screen/action'
import { changesOf, deepCopy, isSame } from '@/core/screen/draft'
import { goOn, param } from '@/core/screen/navigation'
import { tellMissing } from '@/core/screen/questions'
import { useRecord } from '@/core/screen/record'
import { all, useSteps } from '@/core/screen/steps'
import { cents } from '@/rules/money'
import { quotePrices } from '@/rules/quotes'
import { dropInvalid } from '../dropInvalid'
import { bare, mergeRepair, prepare, renew } from '../editedRepair'
import { readQuote } from '../readQuote'
import type { EditedRepair } from '../repairs'
import { useQuoteForm } from '../useQuoteForm'

/** What this screen edits of the record itself. Its status and signature are the customer's. */
const ownFields: (keyof Budget)[] = [
  ...(['customerId', 'vehicleId', 'discount', 'hasIVA', 'ivaRATE'] as const),
  ...(['validityDays', 'inAdvancePayment', 'advancePaymentType'] as const),
]

/** A quote record whose customer, repairs and price are edited. */
export function useQuoteEdit() {
  const id = Number(param('id'))
  const quote = ref<Budget>()
  let before: Budget
  const repairs = () => (quote.value?.budgetPackages ?? []) as EditedRepair[]

  const calculate = () => void Object.assign(quote.value!, quotePrices(quote.value!))
  let added = 0
  const newName = () => `Reparación no. ${++added}`
  const form = useQuoteForm(quote, { repairs, calculate, newName })
  const reading = useRecord('budgets.list', async () => {
    const found = await readQuote(id)
    if (!found?.active) return undefined
    const { budgetPackages = [], discount, advancePaymentType = 0, ...rest } = found
    const edited = { ...rest, advancePaymentType, discount: { rate: discount?.rate ?? 0 } }
    quote.value = { ...edited, budgetPackages: budgetPackages.map(prepare) as BudgetPackage[] }
    before = deepCopy(quote.value)
    form.begin()
    return found
  })

  const { storeAll } = useSteps()
  /** Brings the edited repairs into the record as it stands now: colleagues may have changed it too. */
  async function saveRepairs(standing: BudgetPackage[]) {
    const old = before.budgetPackages!
    const find = (list: BudgetPackage[], repair: EditedRepair) => list.find((one) => one.id === repair.id)
    const removed = old.filter((repair) => !find(repairs() as BudgetPackage[], repair) && find(standing, repair))
    const changed = repairs().flatMap((repair) => {
      const was = repair.id && find(old, repair)
      if (!was || isSame(bare(was), bare(repair))) return []
      const stored = find(standing, repair)
      if (!stored) {
        Object.assign(repair, renew(repair))
        return []
      }
      const changes = changesOf(bare(mergeRepair(was, repair, stored)), bare(prepare(stored)))
      return Object.keys(changes).length ? [{ id: stored.id, changes }] : []
    })
    await all([
      ...removed.map((repair) => remove('budgetPackages', repair)),
      ...changed.map(({ id: fk, changes }) => Company.budgetPackages.updateById({ fk }, changes)),
      storeAll(
        Company.budgetPackages,
        repairs().filter((repair) => !repair.id),
        (repair) => ({ ...bare(repair), budgetId: id }),
      ),
    ])
  }

  /**
   * The price comes last: without its repairs it would only mislead. Two people may save at once, so it is worked out
   * anew until it agrees with what stands.
   */
  async function settle(changes: Partial<Budget>) {
    for (let tries = 0; tries < 5; tries++) {
      const stored = await readQuote(id)
      if (!stored) return
      const { ivaRATE } = { ...stored, ...changes }
      const prices = quotePrices({ ...stored, ...changes })
      if (!Object.keys(changes).length && cents(prices.price) === cents(stored.price ?? 0)) return
      await Company.budgets.updateById({ fk: id }, { ivaRATE, ...changes, ...prices })
      changes = {}
    }
  }

  const owner = ({ customerId, vehicleId }: Budget) => ({ customerId, vehicleId })
  /** Alternatives go along to another customer or vehicle, but not those that went elsewhere or have an order. */
  async function takeAlong(alternatives: Budget[] = []) {
    const [was, now] = [owner(before), owner(quote.value!)]
    if (isSame(was, now)) return
    const along = alternatives.filter((one) => !one.serviceId && isSame(owner(one), was))
    await all(along.map(({ id: fk }) => Company.budgets.updateById({ fk }, now)))
  }

  const { run: save, busy } = useAction(async () => {
    if (!(await form.closeAll()) || !(await dropInvalid(form))) return
    const now = await readQuote(id)
    if (!now?.active) return tellMissing()
    await saveRepairs(now.budgetPackages ?? [])
    await takeAlong(now.childBudgets)
    await settle(changesOf(quote.value!, before, ownFields))
    const shown = quote.value!.masterBudgetId || id
    if (form.letGo()) await goOn('budgets.show', { id: shown }, {}, { goToChild: id })
  })

  /** An alternative keeps its vehicle, unless it goes to another customer. */
  const keepsVehicle = () => !!quote.value!.masterBudgetId && quote.value!.vehicleId === before.vehicleId

  return { reading, quote, form, keepsVehicle, save, busy }
}
