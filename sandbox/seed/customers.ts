/*
 * Seeds the customers and their vehicles, and offers the builders that the daily work uses for its
 * own regulars. Plain tables hold both kinds of record, and each vehicle names its owner by the
 * key of the customers' table. Customers are therefore stored first, and their new ids replace
 * those keys when the vehicles are added. Stores, inspections and the link to the customers' app
 * come last, because they need the ids of stored records. The result keeps the keys of the tables,
 * so other seeds can ask for `cars.jetta` or `people.ana`.
 */
import type { Customer } from '../../api/models/customers'
import type { Vehicle } from '../../api/models/vehicles'
import { mapValues, type Books } from './books'

/**
 * The email is made from the name: NFD splits an accented letter into the letter and its mark, and
 * the filter then drops marks, spaces and digits, so Peña becomes pena. `rest` comes last and can
 * replace any field. The fleet needs that, since its empty last name would leave a dot right
 * before the @.
 */
export const person = (name: string, lastname: string, cellphone: string, rest: Partial<Customer> = {}) => ({
  name,
  lastname,
  cellPhonePrefix: '52',
  cellphone,
  email: `${name}.${lastname}@example.com`
    .toLowerCase()
    .normalize('NFD')
    .replace(/[^a-z@.]/g, ''),
  ...rest,
})

/** What an invoice needs to know of a customer. */
export const taxed = (name: string, lastname: string, at: number): Partial<Customer> => ({
  person: 'Fisica',
  rfc:
    `${lastname.slice(0, 2)}XX${name[0]}`
      .normalize('NFD')
      .replace(/[^a-z]/gi, '')
      .toUpperCase()
      .slice(0, 4)
      .padEnd(4, 'X') + `8${at % 10}0101AB${at % 10}`,
  razonSocial: `${name} ${lastname}`,
  street: 'Insurgentes Sur',
  noext: String(300 + at),
  zip: '03100',
  colonia: 'Del Valle',
  localidad: 'Ciudad de México',
  municipio: 'Benito Juárez',
  state: 'Ciudad de México',
})

/**
 * The keys serve as owners in the vehicles' table. The set covers different cases on purpose of
 * the data alone: with and without tax data, with and without credit, one company with contacts,
 * and one customer marked as deleted who still owns a vehicle.
 */
const customers = {
  ana: person('Ana', 'López', '(555)123-4567', {
    tel1: '(555)123-4568',
    credit: 30,
    creditLimit: 15000,
    person: 'Fisica',
    rfc: 'LOAA850101AA1',
    razonSocial: 'Ana López Aranda',
    street: 'Hamburgo',
    noext: '126',
    noint: '4',
    zip: '06600',
    colonia: 'Juárez',
    localidad: 'Ciudad de México',
    municipio: 'Cuauhtémoc',
    state: 'Ciudad de México',
    billingNotes: 'Enviar la factura por correo el mismo día',
  }),
  bruno: person('Bruno', 'Castillo', '(555)210-3344', { credit: 0, ...taxed('Bruno', 'Castillo', 1) }),
  carmen: person('Carmen', 'Villegas', '(555)318-9026', {
    alias: 'Sra. Villegas',
    credit: 15,
    ...taxed('Carmen', 'Villegas', 2),
  }),
  daniel: person('Daniel', 'Ochoa', '(555)402-7781'),
  elena: person('Elena', 'Fuentes', '(555)467-1290', { deleted: true }),
  debtor: person('Fernando', 'Quiroz', '(555)533-6108', { credit: 15, creditLimit: 5000 }),
  gabriela: person('Gabriela', 'Núñez', '(555)590-2473', taxed('Gabriela', 'Núñez', 3)),
  hector: person('Héctor', 'Salinas', '(555)617-8845'),
  isabel: person('Isabel', 'Romero', '(555)664-0317'),
  javier: person('Javier', 'Peña', '(555)702-5596', { companyName: 'Mudanzas Peña', ...taxed('Javier', 'Peña', 4) }),
  laura: person('Laura', 'Cárdenas', '(555)748-1162'),
  miguel: person('Miguel', 'Tapia', '(555)795-4038'),
  fleet: person('Transportes Aguilar', '', '(555)830-2200', {
    customerType: 1,
    email: 'flotilla@example.com',
    credit: 60,
    creditLimit: 80000,
    person: 'Moral',
    rfc: 'TAG010101AA1',
    razonSocial: 'TRANSPORTES AGUILAR SA DE CV',
    street: 'Calzada Vallejo',
    noext: '1020',
    zip: '03100',
    state: 'Ciudad de México',
    contacts: [
      { name: 'Patricia Aguilar', charge: 'Gerente', email: 'gerencia@example.com', phone: '(555)830-2201' },
      { name: 'Óscar Meza', charge: 'Jefe de patio', phone: '(555)830-2202' },
    ],
  }),
}
type CustomerName = keyof typeof customers

/** The emissions sticker by the last digit of the plates. */
const stickers = ['Azul', 'Verde', 'Verde', 'Rojo', 'Rojo', 'Amarillo', 'Amarillo', 'Rosa', 'Rosa', 'Azul']

/**
 * `of` exists just in this table; it is removed before the vehicle is stored.
 */
type Owned = Partial<Vehicle> & { of: CustomerName }
const vehicle = (of: CustomerName, make: string, subbrand: string, year: number, rest: Partial<Vehicle>): Owned => ({
  of,
  brand: make,
  subbrand,
  year,
  vehicleType: 1,
  ...rest,
})
/**
 * Works out the sticker from the last character of the plates, which has to be a digit: PLK-42-15
 * ends in 5, which gives Amarillo. Empty plates, or plates that end in a letter, would give NaN
 * and so no sticker; the vehicles that have such plates are built with `vehicle` instead. As
 * `rest` is spread last, it can change the subtype, as the CR-V does.
 */
export const car = (
  of: CustomerName,
  make: string,
  model: string,
  year: number,
  plates: string,
  rest: Partial<Vehicle>,
) => vehicle(of, make, model, year, { vehicleSubtype: 1, plates, engomado: stickers[Number(plates.at(-1))], ...rest })

/**
 * `vehicle` sets type 1 unless the entry says otherwise, so the trucks, the motorcycle and the
 * boat each state their own type and subtype.
 */
const vehicles = {
  anaCar: car('ana', 'Nissan', 'Versa', 2019, 'PLK-42-15', {
    color: 'Gris',
    kilometers: 61200,
    vin: '3N1CN7AD0KK000001',
    transmission: 'Automática',
  }),
  jetta: car('bruno', 'Volkswagen', 'Jetta', 2017, 'MTR-83-27', { color: 'Blanco', kilometers: 98400 }),
  aveo: car('carmen', 'Chevrolet', 'Aveo', 2020, 'NBS-10-43', { color: 'Rojo', kilometers: 45100 }),
  crv: car('carmen', 'Honda', 'CR-V', 2016, 'LPD-65-32', { vehicleSubtype: 11, alias: 'La camioneta' }),
  fiesta: car('carmen', 'Ford', 'Fiesta', 2011, 'HGT-29-81', { deleted: true }),
  ibiza: car('elena', 'Seat', 'Ibiza', 2015, 'KSM-74-06', { vehicleSubtype: 14 }),
  mazda: car('debtor', 'Mazda', '3', 2018, 'RKV-77-90', { color: 'Rojo', kilometers: 84600 }),
  yaris: car('gabriela', 'Toyota', 'Yaris', 2021, 'PSN-21-58', { vehicleSubtype: 14, kilometers: 33900 }),
  classic: car('laura', 'Datsun', 'Sedán 1600', 1972, 'AUT-19-72', { transmission: 'Manual', color: 'Crema' }),
  rio: vehicle('miguel', 'Kia', 'Rio', 2024, { vehicleSubtype: 1, plates: '', hasNoPlates: true, color: 'Negro' }),
  pickup: car('fleet', 'Nissan', 'NP300', 2020, 'PXA-20-17', { vehicleSubtype: 12, alias: 'Unidad 7' }),
  van: car('fleet', 'Nissan', 'Urvan', 2019, 'PXA-20-13', { vehicleSubtype: 13, alias: 'Unidad 12' }),
  truck: vehicle('fleet', 'Hino', 'Serie 500', 2017, {
    vehicleType: 3,
    vehicleSubtype: 31,
    plates: '45-CD-6E',
    alias: 'Unidad 20',
    kilometers: 312000,
  }),
  cargo: vehicle('javier', 'Isuzu', 'ELF 300', 2018, { vehicleType: 3, vehicleSubtype: 33, plates: '12-AB-3C' }),
  motorcycle: vehicle('hector', 'Yamaha', 'FZ25', 2022, {
    vehicleType: 2,
    vehicleSubtype: 21,
    plates: 'K4T2P',
    displacement: '250 cc',
    team: 'Ruta 95',
    kilometers: 14800,
  }),
  boat: vehicle('isabel', 'Sea Ray', 'SPX 190', 2018, { vehicleType: 4, vehicleSubtype: 4, alias: 'Marejada' }),
}
type VehicleName = keyof typeof vehicles
/** The vehicles that belong to a branch of their fleet. */
const stores: [VehicleName, string][] = [
  ['pickup', 'Base Norte'],
  ['van', 'Base Sur'],
]

/**
 * Two inspections of one motorcycle, before and after its new battery. `bool` is not limited to a
 * few codes: for `voltaje_bateria` it is 0 in the first and the reading 12.6 in the second.
 */
const inspections = ({ day }: Books): Vehicle['inspections'] => [
  {
    createdAt: day(-40, '11:30'),
    notes: 'Llegó en grúa, sin batería',
    inspector: 'Luis Herrera',
    moto_enciende: { bool: 2, observaciones: 'No enciende' },
    voltaje_bateria: { bool: 0 },
    tension_cadena: { bool: 1 },
  },
  {
    createdAt: day(-12, '12:10'),
    notes: 'Revisión después de instalar la batería',
    inspector: 'Luis Herrera',
    oil_level: 'Correcto',
    wheels_pressure: '32 psi',
    moto_enciende: { bool: 0 },
    voltaje_bateria: { bool: 12.6, percentage: 80, resultClass: 'bg-success lt' },
    visual_frenos_del: { bool: 1, observaciones: 'Cambiar en el próximo servicio' },
    visual_llanta_tras: { bool: 0 },
  },
]

/** Two people with the customers' app; the workshop has found one of them by her code. */
function seedApp({ world, add }: Books, customerId: number) {
  const user = { code: '123456', fullName: 'Gabriela Núñez', email: 'gabriela@example.com' }
  const { id: customerAppId } = world.insert('CustomerApp', user)
  world.insert('CustomerApp', { code: '654321', fullName: 'Ricardo Solís', email: 'ricardo@example.com' })
  // Only the first app user gets this link; the second stays without a customer.
  add('CustomersApps', { customerId, customerAppId })
}

/** A customer, with the link by which an account finds it among its own. */
export function addCustomer({ add }: Books, customer: Partial<Customer>) {
  const made = add('Customer', customer)
  // Needs the id that the line above has just given. Seeds that create customers should come
  // through here, as the daily work does, so that the link is not forgotten.
  add('CompaniesCustomers', { customerId: made.id })
  return made
}

export function seedCustomers(books: Books) {
  const { world, add, change, name } = books
  const people = mapValues(customers, (customer) => addCustomer(books, customer))
  // Swaps the owner's key for the id of the stored customer and keeps `of` out of the record. An
  // owner missing from the customers' table does not compile.
  const cars = mapValues<VehicleName, Owned, Vehicle>(vehicles, ({ of, ...fields }) =>
    add('Vehicle', { customerId: people[of].id, ...fields }),
  )
  for (const [key, store] of stores) {
    const { customerId } = cars[key]
    // The store takes its customer from the vehicle itself, so a branch cannot end up with a
    // different owner than the vehicle assigned to it.
    change('Vehicle', cars[key], { storeId: world.insert('CustomerStore', { name: store, customerId }).id })
  }
  change('Vehicle', cars.motorcycle, { inspections: inspections(books) })
  seedApp(books, people.gabriela.id)

  const { ana, debtor, fleet } = people
  const { anaCar, motorcycle, boat } = cars
  // The keys of this object are the names handed over, so renaming one of these variables also
  // changes the name under which its record is known.
  name({ ana, debtor, fleet, anaCar, motorcycle, boat })
  return { people, cars }
}
