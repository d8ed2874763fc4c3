/*
 * Seeds the inventory: brands, families, providers and the parts that refer to them. The parts are
 * written as compact rows that name their brand, family and provider by key. Those three tables
 * are stored first, and the row's keys are then exchanged for the new ids. The stored parts go
 * back under the keys of their rows, and orders and packages build their lines from them.
 */
import type { Part, Provider } from '../../api/models/inventory'
import { mapValues, type Books } from './books'
import { satKeys } from './lines'

const brands = { fildex: 'Fildex', frenox: 'Frenox', lubrimax: 'Lubrimax', voltrex: 'Voltrex', rodamex: 'Rodamex' }
type BrandName = keyof typeof brands

const families = {
  filters: 'Filtros',
  brakes: 'Frenos',
  fluids: 'Aceites y líquidos',
  electric: 'Eléctrico',
  suspension: 'Suspensión',
  engine: 'Motor',
  accessories: 'Accesorios',
}
type FamilyName = keyof typeof families

/**
 * The `uuid` of a file is the name under which its content is stored, here one of the samples
 * written by `storeSamples`; the two must stay equal for the file to be found.
 */
const providers = {
  hidalgo: {
    name: 'Refaccionaria Hidalgo',
    category: 'Refacciones generales',
    phone: '(555)901-1200',
    address: 'Dr. Andrade 88, Doctores, Ciudad de México',
    email: 'ventas.hidalgo@example.com',
    bankAccount: 'Banco del Centro 0123',
    creditDays: 30,
    files: [{ name: 'lista-de-precios.pdf', uuid: 'lista-de-precios' }],
    contacts: [{ name: 'Rubén Hidalgo', charge: 'Ventas', email: 'ruben@example.com', phone: '(555)901-1201' }],
  },
  central: {
    name: 'Autopartes La Central',
    category: 'Frenos y suspensión',
    phone: '(555)902-3400',
    address: 'Calzada de Tlalpan 1510, Portales, Ciudad de México',
    creditDays: -1,
  },
  lubricants: { name: 'Lubricantes del Centro', category: 'Aceites', phone: '(555)903-5600', creditDays: 15 },
} satisfies Record<string, Partial<Provider>>
type ProviderName = keyof typeof providers

/**
 * Read by position, so a new column has to go in at the same place in every row and where the row
 * is taken apart. The keys are checked against the tables above, so a misspelt brand or provider
 * does not compile. Three parts start below their minimum: the rear pads, the brake fluid and the
 * water pump.
 */
type Row = [
  sku: string,
  name: string,
  brand: BrandName,
  family: FamilyName,
  provider: ProviderName,
  cost: number,
  /** On the shelf when the workshop began its inventory. */
  stock: number,
  min: number,
  rest?: Partial<Part>,
]
/**
 * Goes in as the last element of a row and replaces the default measure, 'Pza', for fluids sold by
 * volume.
 */
const litre = { measure: 'Lt' }

/** Everything sells at half as much again as it costs. */
const parts = {
  oilFilter: [
    'FIL-101',
    'Filtro de aceite',
    'fildex',
    'filters',
    'hidalgo',
    80,
    6,
    5,
    { images: ['filtro-aceite'], barCode: '7501234500111' },
  ],
  airFilter: [
    'FIL-102',
    'Filtro de aire',
    'fildex',
    'filters',
    'hidalgo',
    140,
    9,
    4,
    { barCode: '7501234500128', images: ['filtro-aceite'] },
  ],
  cabinFilter: ['FIL-103', 'Filtro de cabina', 'fildex', 'filters', 'hidalgo', 160, 6, 3],
  fuelFilter: ['FIL-104', 'Filtro de gasolina', 'fildex', 'filters', 'hidalgo', 190, 5, 3],
  frontPads: ['FRE-201', 'Balatas delanteras', 'frenox', 'brakes', 'central', 420, 8, 4, { images: ['foto-balatas'] }],
  rearPads: ['FRE-202', 'Balatas traseras', 'frenox', 'brakes', 'central', 380, 2, 4],
  disc: ['FRE-203', 'Disco de freno', 'frenox', 'brakes', 'central', 560, 6, 2],
  brakeHose: ['FRE-204', 'Manguera de freno', 'frenox', 'brakes', 'central', 150, 7, 2],
  caliperKit: ['FRE-205', 'Repuesto de cáliper', 'frenox', 'brakes', 'central', 90, 10, 2],
  oil: ['ACE-301', 'Aceite de motor 5W-30', 'lubrimax', 'fluids', 'lubricants', 100, 60, 20, litre],
  oil20: ['ACE-302', 'Aceite de motor 20W-50', 'lubrimax', 'fluids', 'lubricants', 80, 24, 10, litre],
  gearOil: ['ACE-303', 'Aceite de transmisión', 'lubrimax', 'fluids', 'lubricants', 130, 12, 6, litre],
  coolant: ['ACE-304', 'Anticongelante', 'lubrimax', 'fluids', 'lubricants', 70, 15, 8, litre],
  brakeFluid: ['ACE-305', 'Líquido de frenos', 'lubrimax', 'fluids', 'lubricants', 90, 3, 6],
  battery: ['ELE-401', 'Batería 12 V 45 Ah', 'voltrex', 'electric', 'hidalgo', 1400, 3, 2, { guarantee: 365 }],
  sparkPlug: ['ELE-402', 'Bujía', 'voltrex', 'electric', 'hidalgo', 60, 32, 12],
  headlight: ['ELE-403', 'Foco de faro H4', 'voltrex', 'electric', 'hidalgo', 70, 14, 6],
  fuse: ['ELE-404', 'Juego de fusibles', 'voltrex', 'electric', 'hidalgo', 40, 11, 4],
  alternator: ['ELE-405', 'Alternador reconstruido', 'voltrex', 'electric', 'hidalgo', 1900, 1, 1],
  coil: ['ELE-406', 'Bobina de encendido', 'voltrex', 'electric', 'hidalgo', 480, 4, 2],
  shock: ['SUS-501', 'Amortiguador delantero', 'rodamex', 'suspension', 'central', 780, 4, 2],
  rearShock: ['SUS-502', 'Amortiguador trasero', 'rodamex', 'suspension', 'central', 690, 4, 2],
  bearing: ['SUS-503', 'Balero de rueda', 'rodamex', 'suspension', 'central', 340, 5, 2],
  balljoint: ['SUS-504', 'Rótula', 'rodamex', 'suspension', 'central', 260, 6, 2],
  bushing: ['SUS-505', 'Buje de horquilla', 'rodamex', 'suspension', 'central', 110, 12, 4],
  belt: ['MOT-601', 'Banda de accesorios', 'rodamex', 'engine', 'hidalgo', 220, 5, 2],
  timingKit: ['MOT-602', 'Kit de distribución', 'rodamex', 'engine', 'hidalgo', 1250, 2, 1],
  waterPump: ['MOT-603', 'Bomba de agua', 'rodamex', 'engine', 'hidalgo', 640, 0, 1],
  thermostat: ['MOT-604', 'Termostato', 'rodamex', 'engine', 'hidalgo', 180, 4, 2],
  gasket: ['MOT-605', 'Junta de tapa de punterías', 'rodamex', 'engine', 'hidalgo', 150, 3, 1],
} satisfies Record<string, Row>
type PartName = keyof typeof parts

/** Brands, families and providers, and the parts as first counted. */
export function seedParts(books: Books) {
  // `name` is the function that hands over named records. The callbacks below have a parameter of
  // the same name, which hides it inside them, so it can be called only outside.
  const { add, name } = books
  const brand = mapValues(brands, (name) => add('Partbrand', { name }))
  const family = mapValues(families, (name) => add('PartFamily', { name }))
  const provider = mapValues(providers, (fields) => add('Provider', fields))

  // The types are given so that each entry counts as a `Row`; that lets `rest` be taken out even
  // where a row ends after its minimum.
  const part = mapValues<PartName, Row, Part>(parts, ([sku, name, madeBy, group, soldBy, cost, stock, min, rest]) => {
    const partFamilyId = family[group].id
    // Defaults come first and `rest` last, so a row can replace any of them, as the battery does
    // with its guarantee of 365. The bar code is built from the digits of the sku: FIL-104 gives
    // 75012345, 104 and 17, thirteen digits in all. `price` and `utilityPercentage` say the same
    // thing twice and have to change together: a cost of 80 with 50 percent gives 120. The maximum
    // is four times the minimum, so 5 gives 20.
    const made = add('Part', {
      ...satKeys.part,
      barCode: `75012345${sku.replace(/\D/g, '')}17`,
      sku,
      name,
      cost,
      stock,
      min,
      max: min * 4,
      aquisitionCost: cost,
      importationCost: 0,
      deliveryCost: 0,
      pickingCost: 0,
      utilityPercentage: 50,
      price: cost * 1.5,
      partbrandId: brand[madeBy].id,
      providerId: provider[soldBy].id,
      partFamilyId,
      measure: 'Pza',
      quality: 'Buena',
      guarantee: 30,
      original: true,
      warehouseLocation: `Anaquel ${sku.slice(0, 3)}`,
      updateKardex: true,
      ...rest,
    })
    // The family is kept both on the part and in this link, and both take the same id so that they
    // agree.
    add('PartPartFamily', { partId: made.id, partFamilyId })
    return made
  })
  // `emptyPart` must remain a part whose row starts with a stock of 0, which here is the water
  // pump alone.
  name({ part: part.oilFilter, emptyPart: part.waterPump })
  return { part, provider, brand, family }
}
