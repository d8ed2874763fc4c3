import type { ModelName } from '../api/relations'
import { Refusal } from './world'

/**
 * What pages may do with the records of a model, or with those that belong to one: a server need not give them rights to
 * more. Whoever may find records may also count them and read one.
 */
const rights: Record<string, string> = {
  Company: 'find create change',
  'Company.workshops': 'find create change',
  'Company.users': 'find create change',
  'Company.providers': 'find create change',
  'Company.partbrands': 'find create change',
  'Company.services': 'find create change',
  'Company.serviceParts': 'create change remove',
  'Company.vehicles': 'find create change',
  'Company.masters': 'find create change',
  'Company.parts': 'find create change',
  'Company.employees': 'find create change',
  'Company.spayments': 'create remove',
  'Company.invoices': 'find create change',
  'Company.stockentries': 'find create change',
  'Company.serviceMasters': 'create change remove',
  'Company.serviceTasks': 'find create change',
  'Company.budgets': 'find create change',
  'Company.budgetPart': 'create change remove',
  'Company.budgetMaster': 'create change remove',
  'Company.notes': 'find create remove',
  'Company.tnvroles': 'find create change',
  'Company.reminders': 'find create change remove',
  'Company.partFamilies': 'find create change',
  'Company.publicProfile': 'change',
  'Company.appointments': 'find create change remove',
  'Company.expenses': 'find create change remove',
  'Company.packages': 'find create change',
  'Company.budgetPackages': 'create change remove',
  'Company.servicePackages': 'create change remove',
  'Company.orders': 'find create change',
  'Company.orderItems': 'create',
  'Company.defaultParts': 'find create change',
  'Company.statusList': 'change',
  'Company.appUsers': 'create remove',
  'Company.customers': 'find create change',
  'Company.configItems': 'find create change',
  'Company.zones': 'find create change',
  'Company.turns': 'find',
  'Company.transferItems': 'create change remove',
  'Company.cashiers': 'find create change',
  'Company.posDiscount': 'find create change remove',
  'Company.productCounts': 'find create change',
  'Company.productCountItems': 'create change remove',
  'Company.expensesFamilies': 'find create change',
  'Company.banks': 'find create change',
  'Company.creditMemos': 'find create change',
  'Company.creditMemoParts': 'create',
  'Company.creditMemoMasters': 'create',
  'Company.promissoryNotes': 'create change',
  'Service.servicePackages': 'create',
  'Service.serviceTasks': 'remove',
  Vehicle: 'find',
  Brand: 'find',
  CustomerStore: 'create change remove',
  CompaniesCustomers: 'find upsert',
  CustomerApp: 'find change',
  Device: 'upsert',
  Note: 'create',
  Transfer: 'find create',
  TransferItems: 'create',
  PartPartFamily: 'create remove',
  Kardex: 'create',
  Satclaves: 'find',
  Subclasesat: 'find',
  Cat_unidades: 'find',
  Codigo: 'find',
  Supplier: 'find',
  Prospect: 'create',
}

const actions: Record<string, string> = {
  GET: 'find',
  POST: 'create',
  PUT: 'change',
  PATCH: 'change',
  DELETE: 'remove',
}

/** Refuses what no page has to ask for. `parts` are those of the address after the model's own. */
export function checkRight(method: string, model: ModelName, [first, relation]: string[], filter: unknown) {
  const action = first === 'upsertWithWhere' ? 'upsert' : actions[method]!
  const records = relation === undefined ? model : `${model}.${relation}`
  if (!rights[records]?.split(' ').includes(action)) throw new Refusal(403, `Pages may not ${action} ${records}`)
  // The stock ledger has a screen and an operation of its own.
  if (String(filter).includes('"kardexes"')) throw new Refusal(403, 'No record brings the stock ledger along')
}
