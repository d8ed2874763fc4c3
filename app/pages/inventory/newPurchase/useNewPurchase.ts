import { computed, watch } from 'vue'
import { Company } from '@api/models/accounts'
import type { Invoice, Part } from '@api/models/inventory'
import { useServerTable } from '@/components/tables/useServerTable'
import { useForm } from '@/core/screen/form'
import { goOn } from '@/core/screen/navigation'
import { purchaseTotal } from '@/rules/price'
import { enterStock } from './enterStock'
import { lineOf, type Purchase } from './lines'

/** A purchase while its parts are chosen from the inventory, on whatever page of it. */
export function useNewPurchase() {
  const now = new Date()
  const form = useForm<Purchase, Invoice>(
    { invoiceNumber: '', date: now, dueDate: now, total: 0, lines: [] },
    {
      async save({ lines: _, ...terms }, { store, storeAll }) {
        const invoice = await store(Company.invoices, undefined, { ...terms, hasBill: false })
        const { id: invoiceId, invoiceNumber, providerId } = invoice
        const { lines } = form.draft
        const entries = await storeAll(Company.stockentries, lines, ({ id: partId, quantity, purchasePrice }) => ({
          invoiceId,
          invoiceNumber,
          partId,
          providerId,
          quantity,
          purchasePrice,
          isInTransit: true,
        }))
        await enterStock(entries.filter((_, place) => !lines[place]!.isInTransit))
        return invoice
      },
      saved: ({ id }) => goOn('inventory.invoices.show', { id }),
      done: 'ALERTS.PURCHASE_INVOICE_CREATED',
      failed: 'ALERTS.ERROR',
    },
  )

  const { table, reload } = useServerTable(
    Company.parts,
    { deleted: false },
    {
      fields: { id: true, name: true, cost: true, stock: true, sku: true, partbrandId: true },
      include: { relation: 'partbrand', scope: { fields: { id: true, name: true } } },
    },
  )
  // A total typed by hand stands for the lines in sight.
  watch(
    () => table.rows,
    () => (form.draft.total = purchaseTotal(form.draft.lines)),
  )

  const chosen = computed(() => new Map(form.draft.lines.map((line) => [line.id, line])))
  const ticked = computed({
    get: () => [...chosen.value.keys()],
    set(ids: number[]) {
      const added = ids.filter((id) => !chosen.value.has(id))
      form.draft.lines = [
        ...form.draft.lines.filter(({ id }) => ids.includes(id)),
        ...added.flatMap((id) => table.rows?.find((part) => part.id === id) ?? []).map((part: Part) => lineOf(part)),
      ]
    },
  })
  return { form, table, reload, chosen, ticked }
}
