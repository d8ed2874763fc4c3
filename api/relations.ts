/**
 * Every model of the server with its address and its relations. The resources, the types of the records and the
 * sandbox all read this one table.
 */
const model = <const R>(path: string, relations: R) => ({ path, relations })

/** The record itself holds the other's id, in `key` (else the relation's name + "Id"). */
const belongsTo = <const M extends string>(target: M, key?: string) => ({ kind: 'belongsTo', target, key }) as const

/** Like belongsTo, but the id may name a record of any model. Ids never repeat, so it finds the right one. */
const belongsToAny = (key: string) => ({ kind: 'belongsToAny', key }) as const

/** The others hold the record's id, in `key` (else the model's name + "Id"), and name its model in `type` if given. */
const hasMany = <const M extends string>(target: M, key?: string, type?: string) =>
  ({ kind: 'hasMany', target, key, type }) as const
/**
 * The single-record counterpart of hasMany. Requests through it need no id of the other record:
 * Company.publicProfile.update goes to /Companies/8/publicProfile, while a vehicle is addressed as
 * /Companies/5/vehicles/9. Without a key the entry stores undefined, and whoever reads the table
 * falls back on the field named after the owning model, so a PublicProfile belongs to the company
 * in its companyId. There is no type argument, so a relation that must also match a discriminator
 * field needs hasMany. M is inferred as the literal name, which lets types built on the table
 * follow publicProfile to PublicProfile and not just to some string.
 */
const hasOne = <const M extends string>(target: M, key?: string) => ({ kind: 'hasOne', target, key }) as const

/** Both ends are held by the records of a link model. */
const hasManyThrough = <const M extends string>(target: M, through: string) =>
  ({ kind: 'hasManyThrough', target, through }) as const

/**
 * The table has no type annotation on purpose of inference: declaring it as a Record would widen
 * ModelName to string and lose the target of each relation. A relation's name is part of the
 * request, as in /Companies/5/zones, so renaming one changes addresses. Two names may share a
 * target and key: services and sales of a Company both reach Service through companyId. Give a key
 * where the default names another field: childBudgets needs masterBudgetId, because the default
 * budgetId is not what masterBudget stores. Paths keep their own letter case, such as /Companies
 * beside /customers. Entries with empty relations still supply a path and a ModelName.
 */
export const models = {
  Company: model('/Companies', {
    company: belongsTo('Company'),
    masterCompany: belongsTo('Company'),
    employee: belongsTo('Employee'),
    tnvrole: belongsTo('Tnvrole', 'tnvRoleId'),
    zone: belongsTo('Zone'),
    workshops: hasMany('Company', 'masterCompanyId'),
    users: hasMany('Company'),
    providers: hasMany('Provider'),
    partbrands: hasMany('Partbrand'),
    services: hasMany('Service'),
    sales: hasMany('Service'),
    serviceParts: hasMany('Service_parts'),
    vehicles: hasMany('Vehicle'),
    masters: hasMany('Master'),
    parts: hasMany('Part'),
    employees: hasMany('Employee'),
    spayments: hasMany('Spayment'),
    invoices: hasMany('Invoice'),
    stockentries: hasMany('Stockentry'),
    serviceMasters: hasMany('Service_masters'),
    serviceTasks: hasMany('Service_masters'),
    budgets: hasMany('Budget'),
    budgetPart: hasMany('BudgetPart'),
    budgetMaster: hasMany('BudgetMaster'),
    notes: hasMany('Note'),
    checklists: hasMany('CheckList'),
    devices: hasMany('Device'),
    tnvroles: hasMany('Tnvrole'),
    reminders: hasMany('Reminder'),
    partFamilies: hasMany('PartFamily'),
    appointments: hasMany('Appointment'),
    expenses: hasMany('Expense'),
    packageItems: hasMany('PackageMasters'),
    packages: hasMany('Package'),
    budgetPackages: hasMany('BudgetPackage'),
    servicePackages: hasMany('ServicePackage'),
    vehicleInspections: hasMany('VehicleInspection'),
    orders: hasMany('Order'),
    orderItems: hasMany('OrderItem'),
    defaultParts: hasMany('DefaultPart'),
    packageParts: hasMany('PackageParts'),
    statusList: hasMany('Status'),
    appUsers: hasMany('CustomersApps'),
    companiesCustomers: hasMany('CompaniesCustomers'),
    accounts: hasMany('Account'),
    configItems: hasMany('ConfigData'),
    zones: hasMany('Zone'),
    turns: hasMany('Turn'),
    transfers: hasMany('Transfer'),
    transferItems: hasMany('TransferItems'),
    cashiers: hasMany('PosCashier'),
    posDiscount: hasMany('PosDiscount'),
    posVerificationCodes: hasMany('PosVerificationCode'),
    posSellerCodes: hasMany('PosVerificationCode'),
    productCounts: hasMany('ProductCount'),
    productCountItems: hasMany('ProductCountItem'),
    expensesFamilies: hasMany('ExpensesFamily'),
    banks: hasMany('Bank'),
    creditMemos: hasMany('CreditMemo'),
    creditMemoParts: hasMany('CreditMemoPart'),
    creditMemoMasters: hasMany('CreditMemoMaster'),
    promissoryNotes: hasMany('PromissoryNote'),
    publicProfile: hasOne('PublicProfile'),
    customers: hasManyThrough('Customer', 'CompaniesCustomers'),
  }),
  Service: model('/Services', {
    company: belongsTo('Company'),
    vehicle: belongsTo('Vehicle'),
    customer: belongsTo('Customer'),
    adviser: belongsTo('Company'),
    employee: belongsTo('Employee'),
    appointment: belongsTo('Appointment'),
    serviceParts: hasMany('Service_parts'),
    serviceMasters: hasMany('Service_masters'),
    serviceTasks: hasMany('Service_masters'),
    servicePackages: hasMany('ServicePackage'),
    payments: hasMany('Spayment'),
    expenses: hasMany('Expense', 'parentExpenseId', 'discriminator'),
    promissoryNotes: hasMany('PromissoryNote', 'documentId', 'documentDiscriminator'),
    creditMemos: hasMany('CreditMemo'),
    budgets: hasMany('Budget'),
    notes: hasMany('Note'),
    reminders: hasMany('Reminder'),
    appointments: hasMany('Appointment'),
    serviceentries: hasMany('ServiceEntry'),
    diagnoses: hasMany('Diagnosis'),
    kardexes: hasMany('Kardex', 'documentId'),
    posVerificationCodes: hasMany('PosVerificationCode'),
    checklistT: hasOne('CheckList'),
  }),
  Service_parts: model('/service_parts', {
    company: belongsTo('Company'),
    vendor: belongsTo('Provider', 'providerId'),
    service: belongsTo('Service'),
    part: belongsTo('Part'),
    invoice: belongsTo('Invoice'),
    stockentry: belongsTo('Stockentry'),
  }),
  Service_masters: model('/service_masters', {
    service: belongsTo('Service'),
    invoice: belongsTo('Invoice'),
    employee: belongsTo('Employee'),
  }),
  ServicePackage: model('/ServicePackages', {
    company: belongsTo('Company'),
    service: belongsTo('Service'),
    packageParts: hasMany('Service_parts'),
    packageMasters: hasMany('Service_masters'),
  }),
  ServiceTask: model('/ServiceTasks', {
    company: belongsTo('Company'),
    servicePart: belongsTo('Service_parts'),
    service_masters: belongsTo('Service_parts'),
    service: belongsTo('Service'),
    employee: belongsTo('Employee'),
    payments: hasMany('Expense'),
  }),
  ServiceEntry: model('/ServiceEntries', {
    stockEntry: belongsTo('Stockentry'),
    service: belongsTo('Service'),
  }),
  CheckList: model('/CheckLists', {
    company: belongsTo('Company'),
    service: belongsTo('Service'),
  }),
  Customer: model('/customers', {
    company: belongsTo('Company'),
    customerApp: belongsTo('CustomerApp'),
    vehicles: hasMany('Vehicle'),
    services: hasMany('Service'),
    alerts: hasMany('Alert'),
    budgets: hasMany('Budget'),
    appointments: hasMany('Appointment'),
    appUsers: hasMany('CustomersApps'),
    stores: hasMany('CustomerStore'),
    companies: hasManyThrough('Company', 'CompaniesCustomers'),
  }),
  CustomerStore: model('/CustomerStores', {
    customer: belongsTo('Customer'),
    vehicles: hasMany('Vehicle', 'storeId'),
  }),
  CompaniesCustomers: model('/CompaniesCustomers', {
    company: belongsTo('Company'),
    customer: belongsTo('Customer'),
  }),
  CompanyCustomer: model('/CompanyCustomers', {
    company: belongsTo('Company'),
    customer: belongsTo('Customer'),
  }),
  CustomerApp: model('/CustomerApps', {
    devices: hasMany('Device'),
    customers: hasManyThrough('Customer', 'CustomersApps'),
    usersApps: hasManyThrough('Customer', 'CustomersApps'),
  }),
  CustomersApps: model('/CustomersApps', {
    company: belongsTo('Company'),
    customerApp: belongsTo('CustomerApp'),
    customer: belongsTo('Customer'),
  }),
  Vehicle: model('/Vehicles', {
    company: belongsTo('Company'),
    customer: belongsTo('Customer'),
    store: belongsTo('CustomerStore'),
    services: hasMany('Service'),
    inspectionstmp: hasMany('VehicleInspection'),
  }),
  Brand: model('/Brands', {
    subbrands: hasMany('Subbrand'),
  }),
  VehicleInspection: model('/VehicleInspections', {
    company: belongsTo('Company'),
    vehicle: belongsTo('Vehicle'),
  }),
  Diagnosis: model('/Diagnoses', {
    vehicle: belongsTo('Vehicle'),
    customer: belongsTo('Customer'),
    service: belongsTo('Service'),
  }),
  Alert: model('/alerts', {
    service: belongsTo('Service'),
    customer: belongsTo('Customer'),
    vehicle: belongsTo('Vehicle'),
  }),
  Budget: model('/budgets', {
    company: belongsTo('Company'),
    customer: belongsTo('Customer'),
    vehicle: belongsTo('Vehicle'),
    service: belongsTo('Service'),
    masterBudget: belongsTo('Budget'),
    authorizer: belongsTo('CustomerApp'),
    supplier: belongsTo('Supplier'),
    childBudgets: hasMany('Budget', 'masterBudgetId'),
    budgetParts: hasMany('BudgetPart'),
    budgetMasters: hasMany('BudgetMaster'),
    budgetPackages: hasMany('BudgetPackage'),
  }),
  BudgetPart: model('/budgetParts', {
    company: belongsTo('Company'),
    part: belongsTo('Part'),
    _provider: belongsTo('Provider', 'providerId'),
  }),
  BudgetPackage: model('/BudgetPackages', {
    company: belongsTo('Company'),
    budget: belongsTo('Budget'),
  }),
  Note: model('/Notes', {
    company: belongsTo('Company'),
    service: belongsTo('Service'),
    customer: belongsTo('Customer'),
  }),
  Appointment: model('/Appointments', {
    company: belongsTo('Company'),
    customer: belongsTo('Customer'),
    vehicle: belongsTo('Vehicle'),
    customerApp: belongsTo('CustomerApp'),
    service: belongsTo('Service'),
    reminder: hasOne('Reminder'),
  }),
  Reminder: model('/Reminders', {
    company: belongsTo('Company'),
    service: belongsTo('Service'),
    customer: belongsTo('Customer'),
    appointment: belongsTo('Appointment'),
  }),
  Tnvrole: model('/Tnvroles', {
    company: belongsTo('Company'),
    users: hasMany('Company', 'tnvRoleId'),
  }),
  Zone: model('/Zones', {
    company: belongsTo('Company'),
    companies: hasMany('Company'),
  }),
  PublicProfile: model('/PublicProfiles', {
    company: belongsTo('Company'),
    ratings: hasMany('Rating', 'profileId'),
  }),
  Rating: model('/Ratings', {
    profile: belongsTo('PublicProfile'),
  }),
  User: model('/users', {}),
  Part: model('/Parts', {
    company: belongsTo('Company'),
    provider: belongsTo('Provider'),
    partbrand: belongsTo('Partbrand'),
    family: belongsTo('PartFamily', 'partFamilyId'),
    discount: belongsTo('PosDiscount', 'posDiscountId'),
    entries: hasMany('Stockentry'),
    partFamilies: hasMany('PartPartFamily'),
  }),
  Partbrand: model('/Partbrands', {
    company: belongsTo('Company'),
    discount: belongsTo('PosDiscount', 'posDiscountId'),
    parts: hasMany('Part'),
  }),
  PartFamily: model('/PartFamilies', {
    company: belongsTo('Company'),
    discount: belongsTo('PosDiscount', 'posDiscountId'),
    parts: hasMany('PartPartFamily'),
  }),
  PartPartFamily: model('/PartPartFamilies', {
    part: belongsTo('Part'),
    partFamily: belongsTo('PartFamily'),
  }),
  Provider: model('/Providers', {
    company: belongsTo('Company'),
    supplier: belongsTo('Supplier'),
    parts: hasMany('Part'),
    invoices: hasMany('Invoice'),
  }),
  PackageMasters: model('/PackageMasters', {
    company: belongsTo('Company'),
    master: belongsTo('Master'),
    package: belongsTo('Package'),
  }),
  PosCashier: model('/PosCashiers', {
    company: belongsTo('Company'),
    turns: hasMany('Turn', 'cashierId'),
  }),
  Turn: model('/Turns', {
    company: belongsTo('Company'),
    seller: belongsTo('Company'),
    cashier: belongsTo('PosCashier'),
    sales: hasMany('Service'),
    payments: hasMany('Spayment'),
    creditMemos: hasMany('CreditMemo'),
  }),
  PosDiscount: model('/PosDiscounts', {
    company: belongsTo('Company'),
    families: hasMany('PartFamily'),
    brands: hasMany('Partbrand'),
    parts: hasMany('Part'),
  }),
  PosVerificationCode: model('/PosVerificationCodes', {
    company: belongsTo('Company'),
    service: belongsTo('Service'),
    seller: belongsTo('Company'),
  }),
  Invoice: model('/invoices', {
    company: belongsTo('Company'),
    provider: belongsTo('Provider'),
    employee: belongsTo('Employee'),
    parts: hasMany('Stockentry'),
    serviceEntries: hasMany('ServiceEntry'),
    employeeTasks: hasMany('Service_masters'),
    payments: hasMany('Expense', 'parentExpenseId', 'discriminator'),
    kardexes: hasMany('Kardex', 'documentId'),
    promissoryNotes: hasMany('PromissoryNote', 'documentId', 'documentDiscriminator'),
  }),
  Stockentry: model('/stockentries', {
    company: belongsTo('Company'),
    part: belongsTo('Part'),
    provider: belongsTo('Provider'),
    invoice: belongsTo('Invoice'),
    service_parts: hasMany('Service_parts'),
  }),
  Kardex: model('/Kardexes', {
    company: belongsTo('Company'),
    person: belongsTo('Company', 'createdBy'),
    part: belongsTo('Part'),
    parentDocument: belongsToAny('documentId'),
  }),
  Transfer: model('/Transfers', {
    company: belongsTo('Company'),
    kardexes: hasMany('Kardex', 'documentId'),
    transferItems: hasMany('TransferItems'),
  }),
  TransferItems: model('/TransferItems', {
    company: belongsTo('Company'),
    vendor: belongsTo('Provider', 'providerId'),
    part: belongsTo('Part'),
    transfer: belongsTo('Transfer'),
  }),
  ProductCount: model('/ProductCounts', {
    company: belongsTo('Company'),
    productCountItems: hasMany('ProductCountItem'),
  }),
  ProductCountItem: model('/ProductCountItems', {
    company: belongsTo('Company'),
    productCount: belongsTo('ProductCount'),
    part: belongsTo('Part'),
  }),
  Supplier: model('/Suppliers', {
    partFamilies: hasMany('PartFamily'),
    budgets: hasMany('Budget'),
    customers: hasMany('Customer'),
    providers: hasMany('Provider'),
    products: hasMany('Product'),
    orders: hasMany('Order'),
    orderItems: hasMany('OrderItem'),
  }),
  Product: model('/Products', {
    supplier: belongsTo('Supplier'),
  }),
  Order: model('/Orders', {
    company: belongsTo('Company'),
    supplier: belongsTo('Supplier'),
    items: hasMany('OrderItem'),
  }),
  OrderItem: model('/OrderItems', {
    company: belongsTo('Company'),
    order: belongsTo('Order'),
    product: belongsTo('Product'),
  }),
  Expense: model('/Expenses', {
    company: belongsTo('Company'),
    parentExpense: belongsToAny('parentExpenseId'),
    employee: belongsTo('Employee'),
    regularExpense: belongsTo('Expense'),
    service: belongsTo('Service'),
    expensesFamily: belongsTo('ExpensesFamily'),
    promissoryNote: belongsTo('PromissoryNote'),
    payments: hasMany('Expense', 'regularExpenseId'),
  }),
  Bank: model('/Banks', {
    company: belongsTo('Company'),
    financialTransactions: hasMany('FinancialTransaction'),
  }),
  FinancialTransaction: model('/FinancialTransactions', {
    bank: belongsTo('Bank'),
    person: belongsTo('Company'),
  }),
  Spayment: model('/spayments', {
    company: belongsTo('Company'),
    service: belongsTo('Service'),
    employee: belongsTo('Employee'),
    turn: belongsTo('Turn'),
    bank: belongsTo('Bank'),
    promissoryNote: belongsTo('PromissoryNote'),
  }),
  PromissoryNote: model('/PromissoryNotes', {
    company: belongsTo('Company'),
    person: belongsToAny('personId'),
    document: belongsToAny('documentId'),
    expenses: hasMany('Expense'),
    payments: hasMany('Spayment'),
  }),
  CreditMemo: model('/CreditMemos', {
    company: belongsTo('Company'),
    service: belongsTo('Service'),
    customer: belongsTo('Customer'),
    expenses: hasMany('Expense', 'parentExpenseId', 'discriminator'),
    creditMemoParts: hasMany('CreditMemoPart'),
    creditMemoMasters: hasMany('CreditMemoMaster'),
  }),
  CreditMemoPart: model('/CreditMemoParts', {
    creditMemo: belongsTo('CreditMemo'),
  }),
  CreditMemoMaster: model('/CreditMemoMasters', {
    creditMemo: belongsTo('CreditMemo'),
  }),
  Employee: model('/employees', {
    company: belongsTo('Company'),
    services: hasMany('Service'),
    serviceParts: hasMany('Service_parts'),
    serviceMasters: hasMany('Service_parts'),
    serviceTasks: hasMany('Service_masters'),
    payments: hasMany('Expense', 'parentExpenseId', 'discriminator'),
    promissoryNotes: hasMany('PromissoryNote', 'personId', 'personDiscriminator'),
    user: hasOne('Company'),
  }),
  LinkUser: model('/LinkUsers', {}),
  Document: model('/Documents', {
    user: belongsTo('LinkUser'),
    answer: belongsTo('Answer'),
    question: belongsTo('Question'),
  }),
  Device: model('/Devices', {
    company: belongsTo('Company'),
  }),
  Status: model('/Statuses', {
    company: belongsTo('Company'),
  }),
  Master: model('/Masters', {
    company: belongsTo('Company'),
  }),
  Package: model('/Packages', {
    company: belongsTo('Company'),
  }),
  DefaultPart: model('/DefaultParts', {
    company: belongsTo('Company'),
  }),
  ExpensesFamily: model('/ExpensesFamilies', {
    company: belongsTo('Company'),
  }),
  Subbrand: model('/Subbrands', {}),
  BudgetMaster: model('/budgetMasters', {}),
  Email: model('/Emails', {}),
  PackageParts: model('/PackageParts', {}),
  Satclaves: model('/satclaves', {}),
  Subclasesat: model('/subclasesats', {}),
  Cat_unidades: model('/cat_unidades', {}),
  Codigo: model('/Codigos', {}),
  PosAuthCode: model('/PosAuthCodes', {}),
  Company_supplier: model('/company_suppliers', {}),
  ConfigData: model('/ConfigData', {}),
  Prospect: model('/Prospects', {}),
  Account: model('/Accounts', {}),
  Question: model('/Questions', {}),
  Answer: model('/Answers', {}),
  Container: model('/containers', {}),
  Facturapi: model('/Facturapis', {}),
  Cron: model('/Crons', {}),
  Migration: model('/Migrations', {}),
  Intuit: model('/Intuit', {}),
  Report: model('/Reports', {}),
}

/**
 * Derived from the keys of the table, so a new entry becomes a valid name at once, and removing or
 * renaming one turns its remaining typed uses into compile errors. The names are the keys, not the
 * paths: Service_parts is a ModelName, while its address is /service_parts, and Diagnosis has the
 * address /Diagnoses.
 */
export type ModelName = keyof typeof models
/**
 * Keeps the exact relations of one model, where relationsOf gives a loose record.
 * RelationsOf<'Brand'> has the single key subbrands, whose target is the literal 'Subbrand', and
 * RelationsOf<'User'> has no keys, so keyof yields never. This precision is what allows a misspelt
 * relation to be rejected while compiling. Given a union of models it yields a union of their
 * relations, and keyof then offers just the names they have in common; distribute over M first
 * when the names of each model are wanted.
 */
export type RelationsOf<M extends ModelName> = (typeof models)[M]['relations']
/**
 * Any entry of a relations object, with target widened to string because ReturnType puts the
 * constraint in place of M. Narrow on kind before reading the rest: belongsToAny has no target,
 * type exists on hasMany alone and through on hasManyThrough alone. An undefined key cannot be
 * resolved from a Relation by itself, since belongsTo builds the default from the relation's name
 * and hasMany or hasOne from the owning model. Vehicle.store thus means storeId although its
 * target is CustomerStore, which is why CustomerStore.vehicles spells out 'storeId'. A new helper
 * must join this union, or relationsOf stops compiling once the table uses it.
 */
export type Relation =
  | ReturnType<typeof belongsTo>
  | ReturnType<typeof belongsToAny>
  | ReturnType<typeof hasMany>
  | ReturnType<typeof hasOne>
  | ReturnType<typeof hasManyThrough>

/** The relations of a model, for code that works on any of them. */
export const relationsOf = (name: ModelName): Readonly<Record<string, Relation>> => models[name].relations
