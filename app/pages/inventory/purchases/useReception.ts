import { computed } from 'vue'
import { Company } from '@api/models/accounts'
import type { PromissoryNote } from '@api/models/finance'
import type { Invoice, Stockentry } from '@api/models/inventory'
import { remove } from '@api/remove'
import { useAction } from '@/core/screen/action'
import { openDialog } from '@/core/screen/dialogs'
import { ask } from '@/core/screen/questions'
import { allOf } from '@/core/screen/steps'
import { toast } from '@/core/screen/toasts'
import { t } from '@/core/text/language'
import { admitLines } from '../admitLine'
import { ON_DELIVERY } from '../credit'
import { noteOfBill, noteOfDelivery } from './notes'
import { offersOf, wantedBy, type Choice } from './reservation'
import { inTransit, type Purchase } from './usePurchase'

/** What open orders wait for, as it is at this moment. */
const readWanted = async () =>
  wantedBy(
    await Company.services({
      filter: {
        where: {
          and: [{ status: { neq: 3 } }, { status: { neq: 4 } }, { status: { neq: 5 } }],
          deleted: { neq: true },
          archived: { neq: true },
          authorized: true,
        },
        fields: { id: true, no_order: true },
        include: {
          relation: 'serviceParts',
          scope: { where: { stockentryId: null }, fields: { id: true, partId: true, quantity: true } },
        },
        order: 'id desc',
      },
    }),
  )

/** Makes a bill of a purchase, and takes in what arrives. */
export function useReception({ load, invoice, read, change }: Purchase) {
  /** Offers arriving parts to the orders that wait for them. Nothing: the person has called the admission off. */
  async function offer(lines: Stockentry[]): Promise<Choice | undefined> {
    const offers = offersOf(lines, await readWanted())
    return offers.length ? openDialog(() => import('./ReservationDialog.vue'), { offers, readWanted }) : {}
  }

  /** Reserves what was chosen and takes lines into the stock. */
  async function admit(ids: number[], choice: Choice) {
    await allOf(Object.entries(choice), ([id, stockentryId]) =>
      Company.serviceParts.updateById({ fk: Number(id) }, { stockentryId }),
    )
    await admitLines(inTransit(await read()).filter(({ id }) => ids.includes(id)))
  }
  const told = (text: string) => toast(text, { title: 'Common.READY' })

  /** Writes the note for the whole of a purchase that has none. Of two that windows make at one moment the first stays. */
  async function owe(now: Invoice, terms: Partial<PromissoryNote>) {
    if (now.promissoryNotes?.length) return
    const note = await Company.promissoryNotes.create(terms)
    const { promissoryNotes = [] } = await read()
    if (promissoryNotes.some(({ id }) => id < note.id)) await remove('promissoryNotes', note)
  }

  const { run: admitOne, busy: admitting } = useAction(
    async ({ id }: Stockentry) => {
      const lines = inTransit(await read()).filter((line) => line.id === id)
      const choice = await offer(lines)
      if (!choice) return
      await admit([id], choice)
      told('ALERTS.SP_IN_WAREHOUSE')
      await load.reload()
      if (invoice.value.received || inTransit(invoice.value).length) return
      await change({ received: true })
      told('ALERTS.MARK_AS_RECEIVED')
    },
    { undo: load.reload },
  )

  const { run: receiveAll, busy: receiving } = useAction(
    async () => {
      const { parts: lines = [], received } = await read()
      // A colleague was quicker.
      if (received) return load.reload()
      const choice = await offer(lines)
      if (!choice) return
      await admit(
        lines.map(({ id }) => id),
        choice,
      )
      const now = await read()
      await owe(now, noteOfDelivery(now))
      const dueDate = now.creditDays === ON_DELIVERY ? { dueDate: new Date() } : {}
      await change({ received: true, ...dueDate })
      told('ALERTS.MARK_AS_RECEIVED')
      await load.reload()
    },
    { failed: 'ALERTS.ERROR', undo: load.reload },
  )

  const { run: convertToBill, busy: converting } = useAction(
    async () => {
      const now = await read()
      if (now.creditDays !== ON_DELIVERY) await owe(now, noteOfBill(now))
      await change({ hasBill: true })
      await load.reload()
    },
    { undo: load.reload },
  )

  return {
    busy: computed(() => admitting.value || receiving.value || converting.value),
    convertToBill,
    askToAdmit: async (line: Stockentry) => (await ask({ text: 'ALERTS.TEXT_10', icon: 'info' })) && admitOne(line),
    askToReceive: async () =>
      (await ask({
        title: 'ALERTS.RECEIVED_BILL',
        text: t('ALERTS.TEXT_11') + t('ALERTS.TEXT_7'),
        icon: 'warning',
        yes: 'KYC.CONTINUE',
      })) && receiveAll(),
  }
}
