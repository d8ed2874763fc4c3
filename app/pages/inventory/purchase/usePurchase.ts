import { computed } from 'vue'
import { Company } from '@api/models/accounts'
import type { Invoice } from '@api/models/inventory'
import { ConfigItemsService } from '@/core/account/configItems'
import { useLoad } from '@/core/screen/load'
import { go, param } from '@/core/screen/navigation'
import { tellMissing } from '@/core/screen/questions'
import { restOf } from '@/rules/payments'

const lines = {
  relation: 'parts',
  scope: {
    include: [
      { relation: 'part', scope: { fields: { id: true, name: true, sku: true } } },
      { relation: 'service_parts', scope: { fields: { id: true, partId: true, stockentryId: true, quantity: true } } },
    ],
  },
} as const
const live = { where: { deleted: false } }

/** The purchase of the address, read anew after each change: colleagues receive and pay it too. */
export function usePurchase() {
  const id = Number(param('id'))

  async function read(): Promise<Invoice | undefined> {
    const [found] = await Company.invoices({
      filter: {
        where: { id, deleted: false },
        include: [
          'provider',
          'employee',
          'employeeTasks',
          { relation: 'payments', scope: live },
          { relation: 'promissoryNotes', scope: live },
          { ...lines, scope: { include: [...lines.scope.include] } },
        ],
      },
    })
    return found
  }

  const load = useLoad(async () => {
    const [invoice, config] = await Promise.all([
      read(),
      ConfigItemsService.getItem<{ invoices?: boolean }>('promissoryNotesConfig'),
    ])
    if (invoice) return { invoice, hasNotes: config?.invoices === true }
    await tellMissing()
    await go('inventory.invoices.list')
    throw new Error('No such purchase')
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
    /** As it stands on the server now; nothing if somebody has deleted it. */
    read,
    show,
    change,
  }
}
export type Purchase = ReturnType<typeof usePurchase>
