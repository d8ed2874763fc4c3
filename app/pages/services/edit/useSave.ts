import type { Ref } from 'vue'
import { Company } from '@api/models/accounts'
import { Service, type Repair } from '@api/models/services'
import { isUnanswered, useAction } from '@/core/screen/action'
import { param } from '@/core/screen/navigation'
import { all } from '@/core/screen/steps'
import { noteAfterEdit } from '@/rules/payments'
import type { EditedRepair } from '../../budgets'
import { answeredMeanwhile } from '../order/answeredMeanwhile'
import { readOrder } from './readOrder'

/** What the server takes of a repair: nothing that only this screen knows. */
export function bare(repair: EditedRepair) {
  const { showCard: _, invalid: __, noApproved: ___, packageParts: ____, packageMasters: _____, ...rest } = repair
  return rest
}
const withoutLines = ({ parts: _, masters: __, ...repair }: ReturnType<typeof bare>) => repair

interface Edited {
  order: Ref<Service | undefined>
  /** The order as it was read. */
  before: () => Service
  repairs: () => EditedRepair[]
  /** Accepts the lines that are open. Gives whether every repair is complete. */
  closeAll: () => Promise<boolean>
  takeOut: (repair: EditedRepair) => void
  /** Leaves for the order's page. */
  leave: () => Promise<unknown>
}

/** Saves an edited order with its repairs, none twice however often it takes. */
export function useSave(id: number, { order, before, repairs, closeAll, takeOut, leave }: Edited) {
  /** The order gets its quote here. */
  const quoting = !!param('budget')
  /** Saving also authorises it, without asking the customer. */
  const authorizing = !!param('authorized')

  /** Only what this screen has changed: colleagues go on working with the order. */
  const changes = (): Partial<Service> =>
    Object.fromEntries(
      Object.entries(order.value!).filter(
        ([field, value]) => JSON.stringify(value) !== JSON.stringify(before()[field as keyof Service]),
      ),
    )

  /** An authorised order: the server makes its lines and its stock match the repairs sent. */
  async function saveAuthorized(answer: Service) {
    const approved = repairs().map((repair) => ({ ...bare(repair), ...(authorizing && { customerApproval: true }) }))
    const { promissoryNotes = [], customer } = order.value!
    const { create, update } = noteAfterEdit(answer, promissoryNotes, authorizing, customer?.credit)
    await all([
      ...approved
        .filter((repair) => repair.toEdit && !repair.toDelete)
        .map((repair) => Company.servicePackages.updateById({ fk: repair.id }, withoutLines(repair))),
      create && Company.promissoryNotes.create(create),
      update && Company.promissoryNotes.updateById({ fk: update.id }, { amount: update.amount }),
    ])
    // Comes last: it makes the new repairs.
    await Service.updateStock({ id }, { servicePackages: approved })
  }

  /** A quote: its repairs are saved one by one. */
  async function saveRepair(repair: EditedRepair) {
    const body = { ...bare(repair), serviceId: id }
    if (!repair.id) keepMade(repair, await Company.servicePackages.create(body))
    else if (repair.toDelete) await Company.servicePackages.destroyById({ fk: repair.id })
    else await Company.servicePackages.updateById({ fk: repair.id }, body)
  }
  const keepMade = (repair: EditedRepair, { id }: Repair) =>
    Object.assign(repair, { id, toEdit: true, isNewPackage: false })

  /** New repairs as they were last sent, since they may have been edited after that. */
  const sent = new Map<EditedRepair, Repair>()
  /** What an earlier try has made or removed is not sent again, whether or not its answer arrived. */
  async function catchUp() {
    const [now] = await readOrder(id)
    const { servicePackages: standing = [], promissoryNotes } = now!
    order.value!.promissoryNotes = promissoryNotes
    for (const repair of [...repairs()]) {
      const { name, price } = sent.get(repair) ?? {}
      const isMade = (other: Repair) =>
        other.name === name && other.price === price && !repairs().some(({ id }) => id === other.id)
      const made = repair.id ? undefined : standing.find(isMade)
      if (made) keepMade(repair, made)
      if (repair.id && !standing.some(({ id }) => id === repair.id)) takeOut(repair)
    }
  }

  async function isAnswered(): Promise<boolean> {
    const buttons = { stay: 'ALERTS.STAY_HERE', see: 'SERVICES_SHOW.SEE_DETAILS' }
    const pressed = await answeredMeanwhile(order.value!, buttons)
    if (pressed === 'see') await leave()
    return !!pressed
  }

  /** The order itself is saved, and perhaps authorised by that: only the rest is missing. */
  let begun = false
  async function send() {
    const authorization = { authorized: true, authorizedBy: Company.getCurrentId()!, authorizedDate: new Date() }
    const answer = await Company.services.updateById(
      { fk: id },
      { ...changes(), ...(quoting && { hasBudget: true }), ...(authorizing && authorization) },
    )
    begun = true
    for (const repair of repairs()) if (!repair.id) sent.set(repair, bare(repair))
    if (answer.authorized) await saveAuthorized(answer)
    else await all(repairs().map(saveRepair))
  }

  const { run: save, busy } = useAction(async () => {
    if (!(await closeAll())) return
    // An earlier try may have authorised the order itself.
    const isOwnAnswer = begun && authorizing
    if (!isOwnAnswer && (await isAnswered())) return
    if (begun) await catchUp()
    try {
      await send()
    } catch (error) {
      begun ||= isUnanswered(error)
      throw error
    }
    await leave()
  })

  return { save, busy }
}
