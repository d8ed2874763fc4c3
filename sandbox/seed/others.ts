/*
 * Fills the books of four more companies, each opened with booksOf under its own key. The seeders
 * follow the same path: add a bank account and an employee, bring in customers with their
 * vehicles, describe repairs, then pass jobs to the work function that workshop builds for those
 * books and bank. seedBranch also needs the main Shop, whose parts it copies and whose fleet
 * customer it serves, and it returns its books and parts; the other three need only the diary and
 * return nothing. Ids link the records, so what is referred to is added first.
 */
import type { Customer } from '../../api/models/customers'
import type { Part } from '../../api/models/inventory'
import type { QualitySheet } from '../../api/models/services'
import type { Vehicle } from '../../api/models/vehicles'
import { booksOf, type Books, type Diary } from './books'
import { addCustomer, taxed } from './customers'
import { bought, labour, repair, satKeys, stocked } from './lines'
import type { Shop } from './orders'
import { workshop } from './work'

/** A customer with a vehicle. */
function bring(books: Books, customer: Partial<Customer>, vehicle: Partial<Vehicle>): Vehicle {
  // The prefix stands before the spread, so a caller can replace it, as seedAccounting does with
  // '1'.
  const { id: customerId } = addCustomer(books, { cellPhonePrefix: '52', ...customer })
  // Types default to 1 and 1; the partner's truck (4, 4) and bus (5, 51) override them.
  return books.add('Vehicle', { customerId, vehicleType: 1, vehicleSubtype: 1, ...vehicle })
}

/** The branch sells some of the main workshop's parts, and serves the northern base of its fleet. */
export function seedBranch(diary: Diary, { part, people, cars }: Shop) {
  const books = booksOf(diary, 'branch')
  const { add } = books
  const bank = add('Bank', { name: 'Cuenta Coyoacán', balance: 25000 })
  const employee = add('Employee', { name: 'Raúl', lastname: 'Ponce', role: 'Técnico' })

  // Copies only the listed fields, so the branch gets a Part of its own with its own stock; the id
  // of the main workshop's part is not carried over.
  const share = ({ name, sku, measure, cost, price, min, max }: Part, stock: number) =>
    add('Part', { name, sku, measure, cost, price, min, max, stock, original: true, updateKardex: true })
  const parts = {
    oil: share(part.oil, 20),
    oilFilter: share(part.oilFilter, 6),
    sparkPlug: share(part.sparkPlug, 24),
    battery: share(part.battery, 2),
  }

  // The fleet customer already exists in the main workshop, so it is linked instead of added
  // again. The link names only the pickup's store, and the ! relies on that vehicle having one.
  add('CompaniesCustomers', { customerId: people.fleet.id, storeIds: [cars.pickup.storeId!] })
  const golf = bring(
    books,
    { name: 'Óscar', lastname: 'Beltrán', cellphone: '(555)271-8840', email: 'oscar.beltran@example.com' },
    { brand: 'Volkswagen', subbrand: 'Golf', year: 2016, plates: 'NDR-55-21', engomado: 'Verde' },
  )
  // Built afresh from the branch's parts and employee; the repairs of the main workshop point to
  // its own.
  const service = repair(
    'Servicio menor',
    stocked(parts.oil, 4),
    stocked(parts.oilFilter),
    labour('Cambio de aceite y filtro', 250, 60, employee),
  )
  const battery = repair('Batería', stocked(parts.battery), labour('Instalación de batería', 100, 30, employee))
  const { work } = workshop(books, { bank })
  work({
    vehicle: golf,
    received: 20,
    repairs: [service],
    authorized: 20,
    moves: { 3: 19, 4: 19 },
    payments: [[19]],
  })
  work({ vehicle: cars.pickup, received: 7, repairs: [battery], authorized: 6, moves: { 3: 5 } })
  work({ vehicle: golf, received: 0, repairs: [battery] })
  return { books, parts }
}

const catalogue = [
  { sku: 'CP-001', name: 'Balata delantera', brand: 'Frenox', provider: 'Frenos de la Frontera', cost: 410 },
  { sku: 'CP-002', name: 'Filtro de aceite', brand: 'Fildex', provider: 'Filtros Baja', cost: 78 },
  { sku: 'CP-003', name: 'Terminal de dirección', brand: 'Rodamex', provider: 'Frenos de la Frontera', cost: 230 },
  { sku: 'CP-004', name: 'Aceite sintético 5W-30', brand: 'Lubrimax', provider: 'Filtros Baja', cost: 160 },
]

/** A workshop on the border that repairs only with parts from its inventory. */
export function seedStrictInventory(diary: Diary) {
  const books = booksOf(diary, 'inventory')
  const { add, call, day, past } = books
  // A fraction: 0.08 is 8 %, unlike utilityPercentage below, where 50 is 50 %.
  add('ConfigData', { configType: 'TAX_RATE', data: { value: 0.08, ask: false } })
  add('ConfigData', { configType: 'promissoryNotesConfig', data: { services: true, invoices: true } })
  const bank = add('Bank', { name: 'Cuenta de cheques', balance: 48000 })
  add('Bank', { name: 'Caja chica', balance: 3000 })
  add('Employee', { name: 'Norma', lastname: 'Ibarra', role: 'Técnica' })

  // Both providers are added, but only the first is kept, because buy orders from that one alone.
  // Swapping the names changes the supplier of both purchases.
  const [brakesSupplier] = ['Frenos de la Frontera', 'Filtros Baja'].map((name) =>
    add('Provider', { name, creditDays: 15 }),
  )
  // Each row is written twice: as a DefaultPart with brand and provider, and as a Part with stock
  // and the brand under brandString. The result keeps the order of catalogue, and the code below
  // picks parts by position, so new rows belong at the end.
  const parts = catalogue.map(({ brand, provider, ...entry }, at) => {
    // Price and percentage must agree: a cost of 410 gives 615, which is 50 % on top.
    const shared = { ...entry, price: entry.cost * 1.5, utilityPercentage: 50, measure: 'Pza', original: true }
    add('DefaultPart', { ...shared, brand, provider })
    return add('Part', { ...shared, stock: 4 + 2 * at, min: 2, brandString: brand, updateKardex: true })
  })

  const avanza = bring(
    books,
    {
      name: 'Silvia',
      lastname: 'Corona',
      cellphone: '(664)215-3390',
      email: 'silvia.corona@example.com',
      credit: 15,
      ...taxed('Silvia', 'Corona', 5),
    },
    { brand: 'Toyota', subbrand: 'Avanza', year: 2018, plates: 'BDF-41-08', kilometers: 91000 },
  )
  bring(
    books,
    { name: 'Cliente', lastname: 'de ejemplo', cellphone: '(555)000-0000', isDemo: true },
    { brand: 'Nissan', subbrand: 'Sentra', year: 2015, plates: 'DEM-00-00' },
  )
  const brakes = repair('Frenos', stocked(parts[0]!), labour('Cambio de balatas', 450, 100))
  const { work } = workshop(books, { bank })
  // The cast is needed because a bare [[8, 500]] would be inferred as number[][], which does not
  // fit a list of pairs.
  const finished = { authorized: 10, moves: { 3: 9 }, payments: [[8, 500]] as [number, number][] }
  const order = work({ vehicle: avanza, received: 11, repairs: [brakes], ...finished })
  past(8, '18:00', () => void call('Service.createBill', order().id))
  work({ vehicle: avanza, received: 1, repairs: [repair('Aceite', stocked(parts[3]!, 4), labour('Cambio', 200, 50))] })

  // A quarter of the price is taken as cost: 450 gives 112.5.
  for (const [description, price] of Object.entries({
    'Cambio de balatas': 450,
    'Cambio de aceite': 200,
    Escaneo: 350,
  }))
    add('Master', { ...satKeys.labour, description, price, cost: price / 4, flatRate: 1 })
  add('Package', { ...brakes, ...satKeys.labour, description: 'Balatas delanteras instaladas' })

  const buy = (days: number, invoiceNumber: string, part: Part, quantity: number, isInTransit: boolean) =>
    past(days, '11:00', () => {
      const { id: providerId, creditDays } = brakesSupplier!
      // day counts forward, so days ago go in as a negative. The 15 repeats the creditDays of the
      // provider and has to change with it: bought 12 days ago is due in 3 days, bought 2 days ago
      // in 13.
      const dates = { date: day(-days, '11:00'), dueDate: day(15 - days, '11:00') }
      const total = part.cost! * quantity
      const invoice = add('Invoice', { invoiceNumber, providerId, creditDays, ...dates, hasBill: false, total })
      const about = { invoiceId: invoice.id, invoiceNumber, providerId, partId: part.id }
      add('Stockentry', { ...about, quantity, purchasePrice: part.cost, isInTransit })
    })
  buy(12, 'FF-301', parts[0]!, 6, false)
  buy(2, 'FF-318', parts[2]!, 4, true)
  past(5, '18:00', () => {
    const { id: partId, name, sku, barCode, stock } = parts[1]!
    // The count finds one piece less than the stock held at that moment, so diff and quantity must
    // change together: with a stock of 6, quantity is 5 and diff is -1.
    const item = { partId, name, sku, barCode, stock, diff: -1, quantity: stock - 1 }
    // The item is kept twice, inside the count and as a row that points to it, so the count is
    // added first for its id.
    const count = add('ProductCount', { folio: '7c21d0aa', items: [item] })
    add('ProductCountItem', { ...item, productCountId: count.id })
  })
}

const qualitySheet: QualitySheet = {
  technical_solution: 'Se reemplazó la válvula de frenos y se purgó el sistema.',
  recorrido_prueba: true,
  unidad_limpia: true,
  inspeccion_jefe: true,
  workshop_manager: 'Ernesto Villarreal',
  pending_jobs: 'Cambiar las llantas del eje trasero en la próxima visita.',
  desgaste_frenos: 'optimo',
  sistema_escape: 'optimo',
  aceite_motor: 'regular',
  anticongelante: 'optimo',
  baterias_cables: 'optimo',
  llantas_rines: 'reemplazar',
}
/**
 * noOrder is left to the call that sends this, because the order number is known only once the
 * order exists.
 */
const exitSurvey = {
  generalService: 9,
  personnel: 10,
  deliveryDate: 8,
  serviceAttitude: 10,
  recommendation: 9,
  warranty: 'no',
  returnParts: 'si',
  useMyInfo: 'no',
  employeeAttended: 'Marcos Leal',
  customerName: 'Autotransportes Regiomontanos',
  publicComment: 'Entregaron la unidad antes de lo prometido.',
  qualification: 14,
}

/** A dealer of trucks and buses, who knows each unit by the number on its door. */
export function seedPartner(diary: Diary) {
  const books = booksOf(diary, 'partner')
  const { add, call, day, past } = books
  const bank = add('Bank', { name: 'Cuenta concentradora', balance: 210000 })
  const employee = add('Employee', { name: 'Marcos', lastname: 'Leal', role: 'Técnico diésel' })
  const truck = bring(
    books,
    { name: 'Autotransportes Regiomontanos', customerType: 1, cellphone: '(818)402-1170', email: 'patio@example.com' },
    { vehicleType: 4, vehicleSubtype: 4, brand: 'Freightliner', subbrand: 'Cascadia', year: 2021, plates: '61-AK-9T' },
  )
  const bus = bring(
    books,
    { name: 'Víctor', lastname: 'Garza', cellphone: '(818)402-6655', email: 'victor.garza@example.com' },
    {
      vehicleType: 5,
      vehicleSubtype: 51,
      brand: 'Mercedes-Benz',
      subbrand: 'Paradiso',
      year: 2019,
      plates: '24-HB-7C',
    },
  )
  const valve = repair(
    'Frenos',
    bought('Válvula de freno', 1450, 2100),
    labour('Cambio de válvula', 900, 220, employee),
  )
  const service = repair('Servicio A', bought('Kit de filtros', 1900, 2600), labour('Servicio A', 1500, 300, employee))

  const { work } = workshop(books, { bank })
  // Kept because the check and the survey below need this order. Its filesPrefix is also what the
  // survey is sent under, so both must stay T-118.
  const checked = work({
    vehicle: truck,
    received: 13,
    checkIn: { filesPrefix: 'T-118', gas: '3' },
    repairs: [valve],
    authorized: 12,
    moves: { 3: 10, 4: 9 },
    payments: [[9]],
  })
  past(10, '18:00', () => {
    const order = checked()
    // The spread sends the whole order, and the receptionChecklist after it replaces the order's
    // own with one that holds the sheet under qa.
    call('Service.saveAndSendQA', '', { ...order, receptionChecklist: { tapetes: { bool: 0 }, qa: qualitySheet } })
  })
  past(8, '10:00', () => void call('Service.createSurvey', 'T-118', { ...exitSurvey, noOrder: checked().no_order }))
  work({
    vehicle: bus,
    received: 4,
    checkIn: { filesPrefix: 'B-07' },
    repairs: [service],
    authorized: 3,
    moves: { 3: 1 },
  })

  past(2, '11:00', () =>
    add('Appointment', {
      customerId: truck.customerId,
      vehicleId: truck.id,
      name: 'Servicio B de la unidad T-118',
      date: day(4, '09:00'),
      status: 1,
      phone: '(818)402-1170',
      extraData: {
        no_crm: 'CRM-20418',
        client_type: 1,
        service_type: 0,
        mantenimiento: true,
        diagnostico: true,
        descripcion_cliente: 'Pierde potencia en subida con carga completa.',
        modalidad_pago: 1,
        entrega_hora: '17:00',
        asesor_servicio_asignado: 'Marcos Leal',
        limite_credito: true,
      },
    }),
  )
}

/** A shop in the United States that keeps its books in an accounting service. */
export function seedAccounting(diary: Diary) {
  const books = booksOf(diary, 'intuit')
  const { world, add } = books
  const bank = add('Bank', { name: 'Checking account', balance: 18500 })
  const employee = add('Employee', { name: 'Sam', lastname: 'Porter', role: 'Technician' })
  const camry = bring(
    books,
    {
      name: 'Grace',
      lastname: 'Nolan',
      email: 'grace.nolan@example.com',
      cellPhonePrefix: '1',
      cellphone: '(555)010-0145',
      extraFields: {
        title: 'Mrs.',
        middleName: 'Ellen',
        roleCompany: 'Director',
        addressLine1: '1200 Alamo Plaza',
        softwareUser: false,
        rebateBenefit: true,
      },
    },
    { brand: 'Toyota', subbrand: 'Corolla', year: 2020, plates: 'KTX-4821', kilometers: 38400 },
  )
  // bring returns only the vehicle, so the customer is fetched through its customerId before
  // qbData is set on it.
  world.set('Customer', world.get('Customer', camry.customerId)!, { qbData: { Id: '58', Balance: 245.5 } })
  const brakes = repair('Front brakes', bought('Brake pads', 62, 110), labour('Brake service', 140, 45, employee))
  const { work } = workshop(books, { bank })
  work({
    vehicle: camry,
    received: 3,
    checkIn: { measurementType: 'Miles' },
    repairs: [brakes],
    authorized: 2,
    moves: { 3: 1 },
  })
}
