import type { Ref } from 'vue'
import { Company } from '@api/models/accounts'
import { Service, type Repair } from '@api/models/services'
import { hasAccess } from '@/core/account/permissions'
import { useAction } from '@/core/screen/action'
import { isSame } from '@/core/screen/draft'
import { param } from '@/core/screen/navigation'
import { choose, tellMissing } from '@/core/screen/questions'
import { all, useSteps } from '@/core/screen/steps'
import { cents } from '@/rules/money'
import { noteAfterEdit } from '@/rules/payments'
import { editedPrice } from '@/rules/price'
import type { EditedRepair } from '../../budgets'
import { tellAnswer } from '../order/answeredMeanwhile'
import { readOrder } from './readOrder'

/** What the server takes of a repair: nothing that only this screen knows. */
export function bare(repair: EditedRepair) {
  const { showCard: _, invalid: __, noApproved: ___, packageParts: ____, packageMasters: _____, ...rest } = repair
  return rest
}
const withoutLines = ({ parts: _, masters: __, ...repair }: ReturnType<typeof bare>) => repair

interface Edited {
  order: Ref<Service | undefined>
  /** The order as it was read, and its repairs as this screen began to edit them. */
  before: () => { order: Service; repairs: Repair[] }
  repairs: () => EditedRepair[]
  /** Accepts the lines that are open. Gives whether every repair is complete. */
  closeAll: () => Promise<boolean>
  /** Leaves for the order's page. */
  leave: () => Promise<unknown>
}

/** What follows from the others, or is no field of the order. */
const derived = ['price', 'packagesPrice', 'partsPrice', 'mastersPrice', 'servicePackages', 'promissoryNotes']

/**
 * Saves what was edited here into the order as it stands now: colleagues go on working with it. None of it is saved
 * twice, however often it takes.
 */
export function useSave(id: number, { order, before, repairs, closeAll, leave }: Edited) {
  /** The order gets its quote here. */
  const quoting = !!param('budget')
  /** Saving also authorises it, without asking the customer: always meant for an order that never had a price. */
  const authorizing = () =>
    !!param('authorized') &&
    (hasAccess('authorized_quotation') || (!before().order.price && hasAccess('services_reception')))

  const changes = (): Partial<Service> =>
    Object.fromEntries(
      Object.entries(order.value!).filter(
        ([field, value]) => !derived.includes(field) && !isSame(value, before().order[field as keyof Service]),
      ),
    )
  const touched = () =>
    repairs().filter((repair) => {
      const stored = before().repairs.find(({ id }) => id === repair.id)
      return !stored || !isSame(bare(repair), bare(stored))
    })

  const steps = useSteps()
  /** New repairs as they were last sent, since they may have been edited after that. */
  const sent = new Map<EditedRepair, Repair>()
  /** When this screen authorised the order: its own answer is nobody else's. */
  let authorizedAt: Date | undefined

  /** New repairs that an earlier try has made, though its answer got lost. */
  function findMade({ servicePackages: standing = [] }: Service) {
    const known = new Set([...before().repairs, ...repairs()].map((repair) => repair.id))
    for (const repair of repairs()) {
      const { name, price } = sent.get(repair) ?? {}
      const made = repair.id ? undefined : standing.find((other) => other.name === name && other.price === price)
      if (!made || known.has(made.id)) continue
      known.add(made.id)
      Object.assign(repair, { id: made.id, toEdit: true, isNewPackage: false })
    }
  }

  /** The order with all its repairs, those of colleagues too, once this edit is saved. */
  function merge(now: Service, edited: EditedRepair[]): Service {
    const others = (now.servicePackages ?? []).filter(({ id }) => !edited.some((repair) => repair.id === id))
    const approve = (repair: Repair) => (authorizing() ? { ...repair, customerApproval: true } : repair)
    const authorized = now.authorized || authorizing()
    const servicePackages = [...others, ...edited].map(approve) as Service['servicePackages']
    return { ...now, ...changes(), authorized, servicePackages }
  }

  /** An authorised order: the server makes its lines and its stock match the repairs sent. */
  async function saveAuthorized(merged: Service, edited: EditedRepair[]) {
    const sentRepairs = authorizing()
      ? merged.servicePackages!.map((repair) => ({ ...repair, toEdit: !!repair.id }))
      : edited.map(bare)
    await all(
      sentRepairs
        .filter((repair) => repair.id && !repair.toDelete)
        .map((repair) => Company.servicePackages.updateById({ fk: repair.id }, withoutLines(bare(repair)))),
    )
    // Comes last: it makes the new repairs.
    if (sentRepairs.length) await Service.updateStock({ id }, { servicePackages: sentRepairs.map(bare) })
  }

  /** A quote: its repairs are saved one by one. */
  async function saveRepair(repair: EditedRepair) {
    const body = { ...bare(repair), serviceId: id }
    if (repair.toDelete) await Company.servicePackages.destroyById({ fk: repair.id })
    else await steps.store(Company.servicePackages, repair, body, repair)
  }

  /** Two people may save at once: what the order costs is worked out anew until it agrees with what stands. */
  async function settle() {
    const [standing] = await readOrder(id)
    if (!standing) return
    const price = editedPrice(standing)
    const { promissoryNotes = [], customer } = standing
    if (cents(price) !== cents(standing.price)) await Company.services.updateById({ fk: id }, { price })
    const { create, update } = noteAfterEdit({ ...standing, price }, promissoryNotes, authorizing(), customer?.credit)
    await all([
      create && steps.store(Company.promissoryNotes, undefined, create),
      update && Company.promissoryNotes.updateById({ fk: update.id }, { amount: update.amount }),
    ])
  }

  /** Whether the order may still be saved as it was edited; else the person knows why not. */
  async function isOpen(now: Service | undefined): Promise<boolean> {
    if (!now) {
      await tellMissing()
      return false
    }
    if (now.closed) {
      await choose({ title: 'ALERTS.ORDER_CLOSE', text: 'ALERTS.TEXT_17', icon: 'info', buttons: { ok: 'Ok' } })
      return false
    }
    const isOwn = authorizedAt && +new Date(now.authorizedDate ?? NaN) === +authorizedAt
    if (isOwn || before().order.authorized || now.authorized === before().order.authorized) return true
    const buttons = { stay: 'ALERTS.STAY_HERE', see: 'SERVICES_SHOW.SEE_DETAILS' }
    if ((await tellAnswer(now.authorized, !!now.authorizedBy, buttons)) === 'see') await leave()
    return false
  }

  const { run: save, busy } = useAction(async () => {
    if (!(await closeAll())) return
    const [now] = await readOrder(id)
    if (!(await isOpen(now))) return
    findMade(now!)
    const edited = touched()
    const merged = merge(now!, edited)
    if (authorizing()) authorizedAt ??= new Date()
    const authorization = { authorized: true, authorizedBy: Company.getCurrentId()!, authorizedDate: authorizedAt }
    const answer = await Company.services.updateById(
      { fk: id },
      {
        ...changes(),
        price: editedPrice(merged),
        ...(quoting && { hasBudget: true }),
        ...(authorizing() && authorization),
      },
    )
    for (const repair of edited) if (!repair.id) sent.set(repair, bare(repair))
    if (answer.authorized) await saveAuthorized(merged, edited)
    else await all(edited.map(saveRepair))
    await settle()
    await leave()
  })

  return { save, busy }
}
