/*
 * Runs the operations on a service order from quote to survey: the public pages read it by code
 * and answer its quote, and the workshop moves stock, issues or cancels the invoice, sends the
 * quality sheet and opens the PDFs. Operations marked open can be called by people outside the
 * workshop; those find the order directly and pass the caller on through insider where rights
 * matter, while the others go through reach. Approving a quote also creates the customer's debt.
 * The invoice lives on the order itself, in sat and a few sat_ fields.
 */
import { randomUUID } from 'node:crypto'
import { addDays } from 'date-fns'
import type { ChecklistItem } from '../../api/models/services'
import type { RecordOf } from '../../api/resource'
import { reach } from '../access'
import { pdf } from '../pdf'
import { view, type Query } from '../query'
import { change, create } from '../records'
import type { Caller } from '../rules'
import { setting } from '../rules/orders'
import { updateStock } from '../rules/repairs'
import { fullName } from '../text'
import { need, type World } from '../world'
import type { Context, Operation, Operations } from './index'

type Service = RecordOf<'Service'>

/** People of other workshops are visitors, whatever token they bring. */
const insider = (by: Caller | undefined, { companyId }: { companyId: number }) =>
  by?.group.has(companyId) ? by : undefined

/** Partner workshops use the number of a truck as its code, order after order. */
const byCode = (world: World, code: unknown) =>
  need(
    world
      .having('Service', 'filesPrefix', code)
      .filter((order) => code && !order.deleted)
      .at(-1),
  )

/**
 * Builds the field map of a query: only('price', 'quantity') gives { fields: { price: true,
 * quantity: true } }.
 */
const only = (...fields: string[]) => ({ fields: Object.fromEntries(fields.map((field) => [field, true])) })
/** What the public pages see of an order. */
const published: Query['include'] = [
  { relation: 'company', scope: only('country', 'image', 'companyShortName') },
  {
    relation: 'customer',
    scope: only('name', 'lastname', 'email', 'rfc', 'tel1', 'cellPhonePrefix', 'cellphone'),
  },
  { relation: 'vehicle', scope: only('brand', 'subbrand', 'year', 'plates', 'color', 'vehicleType') },
  { relation: 'serviceParts', scope: only('price', 'quantity') },
  { relation: 'serviceMasters', scope: only('price', 'quantity') },
  'servicePackages',
  'payments',
  { relation: 'notes', scope: { where: { isInternal: { neq: true } }, order: 'createdAt DESC' } },
]

/** What the workshop keeps to itself: what the work costs, who sells the parts, and who is paid for it. */
const hidden = /^(profit|cost|provider|providerId|vendor|employee|employeeId|utilityPercentage)$/
/**
 * Walks the whole answer, since the hidden fields also occur in nested parts and repairs. The
 * pattern is anchored, so just these exact names go: cost disappears, a field called costs would
 * stay. It builds new objects and leaves the record as it was.
 */
function forCustomers(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(forCustomers)
  if (!value || typeof value !== 'object') return value
  const shown = Object.entries(value).filter(([field]) => !hidden.test(field))
  return Object.fromEntries(shown.map(([field, inner]) => [field, forCustomers(inner)]))
}

const answer = (world: World, order: Service, include?: Query['include']) => view(world, 'Service', order, { include })

/** An approved quote is owed, due after the customer's days of credit. */
function owe(world: World, order: Service, by?: Caller) {
  // A live note on the order means the debt exists, so approving cannot create it twice. Order
  // types other than 1 and 4 create none.
  const notes = world.having('PromissoryNote', 'documentId', order.id).filter((note) => !note.deleted)
  if (notes.length || ![1, 4].includes(Number(order.orderType))) return
  // The second fallback turns a credit that is not a number into 0 days, due at once; addDays
  // would otherwise yield an invalid date, on which toISOString throws.
  const days = Number(world.get('Customer', order.customerId)?.credit ?? 0) || 0
  const note = { days, percentage: 100, dueDate: addDays(world.now(), days).toISOString(), amount: order.price }
  const document = { documentId: order.id, documentDiscriminator: 'Service' }
  const person = { personId: order.customerId, personDiscriminator: 'Customer' }
  create(world, 'PromissoryNote', { ...note, ...document, ...person }, by, { companyId: order.companyId })
}

function answerQuote({ world, by: caller, body }: Context) {
  const order = need(world.get('Service', body.id))
  const by = insider(caller, order)
  // The first answer stands, whether yes or no, and a repeated call just gets it back. Testing for
  // a boolean matters: a truthiness check would let a refusal be answered again.
  if (typeof order.authorized === 'boolean') return { authorized: order.authorized }
  const { price = order.price, authorizationSignature } = body
  const authorized = body.authorized === true
  const authorizedDate = world.now().toISOString()
  change(world, 'Service', order, { authorized, authorizedDate, price, authorizationSignature }, by)
  // Approvals are written after rejections, so an id in both lists ends up approved. Repairs in
  // neither list keep the approval they had, and ids from other orders have no effect because the
  // loop below visits this order's repairs.
  const approved = new Map<number, boolean>()
  for (const id of body.packsRejected ?? []) approved.set(Number(id), false)
  for (const id of body.packsAprroved ?? []) approved.set(Number(id), true)
  for (const repair of world.having('ServicePackage', 'serviceId', order.id))
    if (approved.has(repair.id)) world.set('ServicePackage', repair, { customerApproval: approved.get(repair.id) })
  // Comes after the change above because the note takes its amount from order.price, which by then
  // is the answered price.
  if (authorized) owe(world, order, by)
  world.emit(`/Service/${order.companyId}/POST`, { authorized, serviceId: order.id })
  return { authorized }
}

/** Issues the electronic invoice; the provider numbers it unless the order brings a number. */
function createBill(context: Context) {
  const { world, params, body } = context
  const order = reach(context, 'Service', params.id)
  const account = world.get('Company', order.companyId)
  const isFacturapi = account?.billingProvider !== 1
  // Its answer got lost, or somebody else was quicker.
  if (order.sat && !order.sat.cancelled) return { ...order.sat, isFacturapi }
  // Counts the orders that carry an invoice, cancelled ones included, so a cancellation does not
  // free its number: with three such orders the next folio is 4.
  const issued = world.having('Service', 'companyId', order.companyId).filter((one) => one.sat).length
  const sat = {
    uuid: randomUUID(),
    invoice_uid: randomUUID(),
    serie: 'F',
    folio: body.params?.num_order || issued + 1,
    FechaTimbrado: world.now().toISOString(),
  }
  // The uuid is stored outside sat as well, because cancelBill finds the order by sat_uuid.
  world.set('Service', order, { sat, sat_uuid: sat.uuid, sat_invoice_id: sat.invoice_uid, sat_status: 'enviada' })
  return { ...sat, isFacturapi }
}

function cancelBill(context: Context) {
  const { world, params } = context
  // The id here is the uuid of the invoice, not that of the order; reach then checks the order it
  // belongs to.
  const order = reach(context, 'Service', world.having('Service', 'sat_uuid', params.id)[0]?.id)
  // sat is kept and marked instead of being removed: the list of bills still shows it, and
  // createBill sees the mark and may issue a new one.
  const sat = { ...order.sat!, cancelled: true }
  world.set('Service', order, { sat, sat_status: 'cancelada' })
  return sat
}

/** The partner edition's check before delivery is done once it is sent. */
function sendQualitySheet(context: Context) {
  const { world, by, body } = context
  const order = reach(context, 'Service', body.id)
  // qaSaved comes last so that it wins over whatever the body says. The checklist is replaced as a
  // whole by the one sent.
  change(world, 'Service', order, { receptionChecklist: { ...body.receptionChecklist, qaSaved: true } }, by)
  const to = world.get('Customer', order.customerId)?.email
  const at = world.now().toISOString()
  world.outbox.push({ kind: 'service', to, channels: ['email'], message: 'Control de calidad', at })
}

/** A document that is opened by its address. */
const document = (model: 'Service' | 'Budget', path: string, title: string): Operation => ({
  method: 'GET',
  path,
  run: (context) => {
    const { world, params, reply } = context
    const record: Service | RecordOf<'Budget'> = reach(context, model, params.id)
    // A budget is titled by its code; an order by its number, or by its filesPrefix as long as it
    // has none.
    const name = 'code' in record ? record.code : record.no_order || record.filesPrefix
    const customer = world.get('Customer', record.customerId)
    const vehicle = world.get('Vehicle', record.vehicleId)
    void reply.type('application/pdf')
    return pdf([
      `${title} ${name}`,
      fullName(customer),
      [vehicle?.brand, vehicle?.subbrand, vehicle?.plates].filter(Boolean).join(' '),
    ])
  },
})

export const services: Operations = {
  'Service.findByCode': {
    open: true,
    run: ({ world, body }) => {
      const order = byCode(world, body.code)
      const templates = setting(world, order.companyId, 'RECEPTION_VALUES_TEMPLATES')
      // The order stores just the id of its reception template. The options come from the
      // company's setting, and the answer has no receptionTemplate when that id is not found
      // there.
      const used = ((templates ?? []) as { id: string; options: ChecklistItem[] }[]).find(
        ({ id }) => id === order.receptionTemplateId,
      )
      return {
        ...(forCustomers(answer(world, order, published)) as object),
        ...(used && { receptionTemplate: { options: used.options } }),
      }
    },
  },
  'Service.updateStatus': { open: true, run: answerQuote },
  'Service.updateStock': {
    open: true,
    run: ({ world, by, params, body }) => {
      const order = need(world.get('Service', params.id))
      // insider hands over undefined for callers from other workshops, so updateStock can tell a
      // visitor from the staff.
      updateStock(world, order, body, insider(by, order))
    },
  },
  'Service.createSurvey': {
    open: true,
    run: ({ world, params, body }) => {
      const order = byCode(world, params.code)
      // The first survey stays; later ones are ignored without an error.
      if (!order.survey) world.set('Service', order, { survey: body })
    },
  },
  'Service.createBill': { run: createBill },
  'Service.cancelBill': { run: cancelBill },
  'Service.saveAndSendQA': { run: sendQualitySheet },
  'Service.orderPDF': document('Service', '/order/pdf', 'Orden de servicio'),
  'Service.orderQAPDF': document('Service', '/qa/pdf', 'Control de calidad'),
  'Service.surveyPDF': document('Service', '/survey/pdf', 'Encuesta de salida'),
  'Budget.budgetPDF': document('Budget', '/budget/pdf', 'Cotización'),
}
