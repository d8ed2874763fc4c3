import { getUrlBase, queryText } from '@api/http'
import type { Customer } from '@api/models/customers'
import type { Line, SatKeys, Service } from '@api/models/services'
import { INVOICE_FILES } from '@/core/platform/settings'
import { BILLING_PROVIDERS } from '@/tables/codes'
import { currentUser } from './session'

/** An order's invoice, a payment complement or a row of the invoices issued: each knows some of these. */
export interface InvoiceReference {
  id?: number | string
  invoice_uid?: string
  UUID?: string
  uuid?: string
}
type Billed = Pick<Service, 'serviceParts' | 'serviceMasters' | 'servicePackages'>
type BilledCustomer = Pick<Customer, 'rfc' | 'email' | 'razonSocial' | 'uuid_factura'>

const isProvider = (name: string) => BILLING_PROVIDERS[currentUser.billingProvider ?? 0] === name

const isBillable = ({ ClaveProdServ, ClaveUnidad, Unidad, price }: SatKeys & { price?: number }) =>
  Boolean(ClaveProdServ && ClaveUnidad && Unidad && Number(price))
/** A line of a repair that is broken down lists itself under its own key. */
const isListable = ({ appearsInBill, ClaveProdServ }: Line) => !appearsInBill || Boolean(ClaveProdServ)

/** Electronic invoices: whether all is ready for one, and its files. It only answers; its callers tell people. */
export const FacturaService = {
  isFacturacom: () => isProvider('facturacom'),
  isFacturapi: () => isProvider('facturapi'),

  canCompanyBill: () =>
    FacturaService.isFacturapi() ||
    (FacturaService.isFacturacom() && Boolean(currentUser.facturacom?.api_key && currentUser.facturacom.secret_key)),

  /** Lines and repairs that the record was read without are left aside. */
  canServiceBeBilled: ({ serviceParts = [], serviceMasters = [], servicePackages = [] }: Billed) =>
    [...serviceParts, ...serviceMasters, ...servicePackages].every(isBillable) &&
    servicePackages
      .filter((repair) => repair.billBreakDown)
      .flatMap(({ packageParts = [], packageMasters = [] }): Line[] => [...packageParts, ...packageMasters])
      .every(isListable),

  canCustomerBeBilled: (customer: BilledCustomer | undefined | null) =>
    Boolean(
      FacturaService.isFacturapi() ? customer?.rfc && customer.email && customer.razonSocial : customer?.uuid_factura,
    ),

  pdf: (invoice: InvoiceReference) => void open(addressOf(invoice, 'pdf'), '_blank', 'noopener'),
  xml: (invoice: InvoiceReference) => void open(addressOf(invoice, 'xml'), '_blank', 'noopener'),
}

function addressOf({ id, invoice_uid, UUID, uuid }: InvoiceReference, method: 'pdf' | 'xml'): string {
  if (!id && !FacturaService.isFacturapi()) return `${INVOICE_FILES}/api/publica/cfdi33/${UUID || uuid}/${method}`
  const query = { arg: currentUser.companyId, billId: invoice_uid || id, method }
  return `${getUrlBase()}/Facturapis/downloadInvoice${queryText(query)}`
}
