/*
 * Answers the operations for a company's invoices, for the organization it sets up to issue them,
 * for payment supplements, and for the link with its accounting books. Setting up the organization
 * stores it on the Company together with its pending steps; the logo and certificate operations
 * tick those off through steps, which refuses as long as nothing was set up, so the order of calls
 * matters. The invoices themselves are read from the sat data stored on service orders, and the
 * company's billingProvider decides the shape they are answered in.
 */
import { randomUUID } from 'node:crypto'
import type { RecordOf } from '../../api/resource'
import { reach } from '../access'
import { pdf } from '../pdf'
import { create } from '../records'
import { escaped } from '../text'
import { Refusal, type World } from '../world'
import type { Operations } from './index'

type Service = RecordOf<'Service'>

const text = (value: unknown) => String(value ?? '')

/**
 * Ticks one step off and stores what is left. With logo and certificate pending, done = 'logo'
 * leaves [{ type: 'certificate' }]; a step that is no longer there changes nothing. The rest of
 * data, such as legal, is copied over because the whole facturapi value is replaced.
 */
function steps(world: World, companyId: number, done: string) {
  const account = world.get('Company', companyId)
  if (!account?.facturapi) throw new Refusal(400, 'There is no organization yet')
  const { id, data } = account.facturapi
  const pending_steps = data.pending_steps.filter(({ type }) => type !== done)
  world.set('Company', account, { facturapi: { id, data: { ...data, pending_steps } } })
  return { pending_steps }
}

/** The issued invoices in the shape of the provider that issued them. */
function bills(world: World, companyId: number) {
  // Provider 1 is the exception: a company with any other value, or with none, gets the Facturapi
  // shape. createBill in services.ts applies the same test, so change both together.
  const isFacturapi = world.get('Company', companyId)?.billingProvider !== 1
  // A cancelled invoice keeps its sat and therefore stays in the list, told apart by its status.
  const issued = world.having('Service', 'companyId', companyId).filter((order) => order.sat)
  const customer = (order: Service) => world.get('Customer', order.customerId)
  const total = (order: Service) => Number(order.price ?? 0)
  // The price includes VAT, so the tax is taken out of it rather than added: 1160 at 16 % gives
  // 1160 - 1160 / 1.16 = 160, and the subtotal below becomes 1000. A missing rate counts as 16.
  const iva = (order: Service) =>
    order.hasIVA ? total(order) - total(order) / (1 + Number(order.ivaRATE ?? 16) / 100) : 0
  const cancelled = (order: Service) => Boolean(order.sat?.cancelled)
  const data = issued.map((order) =>
    isFacturapi
      ? {
          id: text(order.sat_invoice_id),
          created_at: order.sat?.FechaTimbrado ?? order.date,
          folio_number: Number(order.sat?.folio),
          total: total(order),
          customer: { tax_id: text(customer(order)?.rfc), legal_name: text(customer(order)?.razonSocial) },
          status: cancelled(order) ? 'canceled' : 'valid',
          uuid: text(order.sat_uuid),
        }
      : {
          FechaTimbrado: text(order.sat?.FechaTimbrado),
          Folio: text(order.sat?.folio),
          IVA: iva(order),
          NumOrder: text(order.no_order),
          RazonSocialReceptor: text(customer(order)?.razonSocial),
          Receptor: text(customer(order)?.rfc),
          Status: cancelled(order) ? 'cancelada' : 'enviada',
          Subtotal: total(order) - iva(order),
          Total: total(order),
          UUID: text(order.sat_uuid),
        },
  )
  return { isFacturapi, data }
}

export const invoicing: Operations = {
  'Company.bills': { run: ({ world, params }) => bills(world, Number(params.id)) },
  'Company.createBillingCustomer': {
    run: (context) => {
      const { world, body } = context
      const customer = reach(context, 'Customer', body.customerId)
      // This error travels in a normal answer instead of being thrown as a Refusal, so callers
      // have to look inside the body.
      if (!customer.rfc) return { error: { message: 'El cliente no tiene RFC' } }
      // An id sent by the caller wins over the stored one, and a new one is made last. Because of
      // || an empty string counts as missing too.
      const uuid_factura = text(body.uuid_factura || customer.uuid_factura || randomUUID())
      world.set('Customer', customer, { uuid_factura })
      return { uuid_factura }
    },
  },
  'Company.updateCertFiles': {
    run: async ({ world, by, body, files }) => {
      // Anybody may download a stored file, and these two sign in the workshop's name.
      await files.remove(text(body.cer))
      await files.remove(text(body.key))
      // Both files are gone by the time this runs, even when it refuses for lack of an
      // organization.
      return steps(world, by!.dataAccount, 'certificate')
    },
  },
  'Company.updateFacturaLogo': { run: ({ world, by }) => steps(world, by!.dataAccount, 'logo') },
  'Facturapi.createOrUpdateOrganization': {
    run: ({ world, by, body }) => {
      if (!body.tax_id) throw new Refusal(400, 'El RFC es obligatorio')
      const account = world.get('Company', by!.dataAccount)!
      // A second call edits the organization: its id and the steps already ticked off survive, and
      // just the legal data is replaced by the new body. The two default steps apply to the first
      // call alone.
      const pending_steps = account.facturapi?.data.pending_steps ?? [{ type: 'logo' }, { type: 'certificate' }]
      const facturapi = { id: account.facturapi?.id ?? randomUUID(), data: { legal: body, pending_steps } }
      world.set('Company', account, { facturapi, billingProvider: 2 })
      return facturapi
    },
  },
  'Facturapi.downloadInvoice': {
    method: 'GET',
    path: '/downloadInvoice',
    open: true,
    run: ({ params, reply }) => {
      const invoice = text(params.billId)
      // Any method other than 'xml' gets the PDF. The bill id comes from the caller and lands
      // inside an attribute, hence the escaping.
      if (params.method === 'xml')
        return reply.type('application/xml').send(`<?xml version="1.0"?>\n<Comprobante Folio="${escaped(invoice)}"/>\n`)
      return reply.type('application/pdf').send(pdf(['Factura', invoice]))
    },
  },
  'Spayment.generatePaymentSupplement': {
    run: (context) => {
      const { world, body } = context
      const payment = reach(context, 'Spayment', body.spaymentId)
      // Without related documents the payment counts as the first installment; the same fallback
      // catches an empty list below.
      const related = body.data?.payments?.[0]?.related ?? [{ installment: 1 }]
      const supplement = { id: randomUUID(), uuid: randomUUID(), payments: [{ related }] }
      const installment = Number(related[0]?.installment ?? 1)
      // The payment keeps the ids and the installment number, while the caller receives the whole
      // supplement.
      world.set('Spayment', payment, { supplementId: supplement.id, supplement_uuid: supplement.uuid, installment })
      return supplement
    },
  },

  'Intuit.authUri': {
    run: ({ by, reply }) => {
      // The origin is encoded because it becomes a query value of the consent address, which lives
      // on the host that received this request.
      const back = encodeURIComponent(text(reply.request.headers.origin))
      const { protocol, host } = reply.request
      return { url: `${protocol}://${host}/sandbox/consent?account=${by!.dataAccount}&back=${back}` }
    },
  },
  'Intuit.syncCustomers': {
    run: ({ world, by }) => {
      const companyId = by!.dataAccount
      // The customer has to exist first, since the link to the company needs its id.
      const customer = create(world, 'Customer', { name: 'Customer from the books' }, by, { companyId })
      create(world, 'CompaniesCustomers', {}, by, { companyId, customerId: customer.id })
    },
  },
  'Intuit.syncVendors': {
    run: ({ world, by }) =>
      void create(world, 'Provider', { name: 'Vendor from the books' }, by, { companyId: by!.dataAccount }),
  },
  'Intuit.syncParts': {
    run: ({ world, by }) =>
      void create(world, 'Part', { name: 'Item from the books' }, by, { companyId: by!.dataAccount }),
  },
  'Intuit.getCompanyInfo': {
    run: ({ world, by }) => ({ CompanyName: world.get('Company', by!.dataAccount)?.companyName }),
  },
  'ConfigData.getAdhesionContract': {
    run: () => ({
      contract:
        '<h2>Contrato de adhesión</h2><p>El taller presta al consumidor los servicios de reparación y mantenimiento ' +
        'descritos en la orden de servicio, por el precio que en ella se autoriza.</p><p>Toda refacción reemplazada ' +
        'queda a disposición del consumidor al entregarse el vehículo.</p>',
    }),
  },
}
