import type { Company, FacturacomBill } from '@api/models/accounts'
import type { InvoiceReference } from '@/core/account/invoicing'

type Answer = Awaited<ReturnType<typeof Company.bills>>
type Shown = 'FechaTimbrado' | 'Folio' | 'NumOrder' | 'RazonSocialReceptor' | 'Receptor' | 'Status' | 'Total' | 'UUID'

/** An issued invoice, whoever issued it. */
export interface Row extends Pick<FacturacomBill, Shown> {
  id: string
  /** What its provider knows its files by. */
  file: InvoiceReference
}

export const CANCELLED = 'cancelada'
export const isCancelled = ({ Status }: Pick<Row, 'Status'>) => Status.toLowerCase() === CANCELLED

/** The invoices in the order of their provider. */
export function rowsOf({ isFacturapi, data }: Answer): Row[] {
  if (!isFacturapi) return data.map((bill) => ({ ...bill, id: bill.UUID, file: { UUID: bill.UUID } }))
  return data.map(({ id, created_at, folio_number, customer, status, total, uuid }) => ({
    id,
    file: { id },
    FechaTimbrado: String(created_at),
    Folio: String(folio_number),
    NumOrder: String(folio_number),
    RazonSocialReceptor: customer.tax_id,
    Receptor: customer.legal_name,
    Status: status === 'valid' ? 'Válida' : 'Cancelada',
    Total: total,
    UUID: uuid,
  }))
}
