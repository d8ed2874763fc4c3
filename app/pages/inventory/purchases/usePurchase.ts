import { computed } from 'vue'
import { refuse } from '@api/http'
import { Company } from '@api/models/accounts'
import type { Invoice, Stockentry } from '@api/models/inventory'
import type { Service_parts } from '@api/models/services'
import { ConfigItemsService } from '@/core/account/configItems'
import { param } from '@/core/screen/navigation'
import { useRecord } from '@/core/screen/record'
import { restOf } from '@/rules/payments'
import { CANCELLED } from '@/rules/status'

const lines = {
  relation: 'parts',
  scope: {
    include: [
      { relation: 'part', scope: { fields: { id: true, name: true, sku: true } } },
      {
        relation: 'service_parts',
        scope: { fields: { id: true, serviceId: true, stockentryId: true, quantity: true } },
      },
    ],
  },
} as const
const live = { where: { deleted: false } }

/** The lines whose goods have not arrived yet. */
export const inTransit = ({ parts = [] }: Invoice) => parts.filter(({ isInTransit }) => isInTransit)

/** What was reserved for orders that are cancelled or deleted is free for others. */
async function release(lines: Stockentry[] = []): Promise<Stockentry[]> {
  const or = lines.flatMap(({ service_parts = [] }) => service_parts.map(({ serviceId = null }) => ({ id: serviceId })))
  if (!or.length) return lines
  const where = { or, status: { neq: CANCELLED }, deleted: { neq: true } }
  const standing = await Company.services({ filter: { where, fields: { id: true } } })
  const holds = ({ serviceId }: Service_parts) => standing.some(({ id }) => id === serviceId)
  return lines.map((line) => ({ ...line, service_parts: line.service_parts?.filter(holds) }))
}

/** The purchase of the address, read anew after each change: colleagues receive and pay it too. */
export function usePurchase() {
  const id = Number(param('id'))

  /** As it stands on the server now. */
  async function read(): Promise<Invoice> {
    const [found] = await Company.invoices({
      filter: {
        where: { id, deleted: false },
        include: [
          'provider',
          'employee',
          'employeeTasks',
          { relation: 'payments', scope: live },
          { relation: 'promissoryNotes', scope: { ...live, include: { relation: 'expenses', scope: live } } },
          { ...lines, scope: { include: [...lines.scope.include] } },
        ],
      },
    })
    if (!found) throw refuse(404, 'No such purchase')
    return { ...found, parts: await release(found.parts) }
  }

  let isOpen = false
  /** All parts may have come in elsewhere, on the list of those in transit. That is noted when the purchase is opened. */
  async function noteArrival(invoice: Invoice): Promise<Invoice> {
    if (isOpen || invoice.received || inTransit(invoice).length) return invoice
    const received = { received: true }
    return Company.invoices.updateById({ fk: id }, received).then(
      () => ({ ...invoice, ...received }),
      () => invoice,
    )
  }

  const load = useRecord('inventory.invoices.list', async () => {
    const [invoice, config] = await Promise.all([read(), ConfigItemsService.getItem('promissoryNotesConfig')])
    const data = { invoice: await noteArrival(invoice), hasNotes: config?.invoices === true }
    isOpen = true
    return data
  })
  const invoice = computed(() => load.data!.invoice)
  const show = (changes: Partial<Invoice>) => (load.data = { ...load.data!, invoice: { ...invoice.value, ...changes } })

  /** Changes the purchase on the server and here, in these fields alone. */
  async function change(changes: Partial<Invoice>) {
    await Company.invoices.updateById({ fk: id }, changes)
    show(changes)
  }

  return {
    id,
    load,
    invoice,
    /** What is left to pay. */
    rest: computed(() => restOf({ price: invoice.value.total, payments: invoice.value.payments })),
    read,
    show,
    change,
  }
}
export type Purchase = ReturnType<typeof usePurchase>
