/*
 * Fills the lookup tables that don't belong to one account: vehicle makes and models, product and
 * service keys, units and postal codes. The data stands in compact nested constants, and
 * seedShared flattens each of them into rows with its own loop. Rows go straight into the world,
 * not through an account's books. The four loops don't depend on one another, but within the first
 * a make must be inserted before its models, which store its id.
 */
import type { World } from '../world'

/** Makes and their models by vehicle type: cars, motorcycles, cargo vehicles, boats, buses. */
const makes: Record<number, Record<string, string[]>> = {
  1: {
    Chevrolet: ['Aveo', 'Beat', 'Spark', 'Tornado', 'Trax'],
    Ford: ['EcoSport', 'Fiesta', 'Figo', 'Lobo', 'Ranger'],
    Honda: ['City', 'Civic', 'CR-V', 'Fit'],
    Kia: ['Forte', 'Rio', 'Seltos', 'Sportage'],
    Mazda: ['2', '3', 'CX-3', 'CX-5'],
    Nissan: ['March', 'NP300', 'Sentra', 'Urvan', 'Versa', 'X-Trail'],
    Seat: ['Arona', 'Ibiza', 'León'],
    Toyota: ['Avanza', 'Corolla', 'Hilux', 'RAV4', 'Yaris'],
    Volkswagen: ['Golf', 'Jetta', 'Saveiro', 'Tiguan', 'Vento'],
  },
  2: {
    Bajaj: ['Dominar 400', 'Pulsar NS200'],
    Honda: ['CB190R', 'Cargo 150', 'Navi'],
    Suzuki: ['GN125', 'Gixxer 150'],
    Yamaha: ['FZ25', 'MT-07', 'R3'],
  },
  3: {
    Freightliner: ['Cascadia', 'M2 106'],
    Hino: ['Serie 300', 'Serie 500'],
    International: ['LT', 'MV'],
    Isuzu: ['ELF 300', 'ELF 600'],
    Kenworth: ['T370', 'T680'],
  },
  4: {
    'Sea Ray': ['SPX 190', 'Sundancer 265'],
    Yamaha: ['AR190', 'VX Cruiser'],
  },
  5: {
    'Mercedes-Benz': ['Boxer', 'Torino'],
    Volvo: ['9700', '9800'],
  },
}

/** Keys of the tax authority: division, group, class, key. The last two digits of a class are zeros. */
const products = [
  {
    Tipo: 'Producto',
    cve_division: '15',
    Division: 'Materiales combustibles, aditivos para combustibles, lubricantes y anticorrosivos',
    groups: {
      '1512 Lubricantes, aceites, grasas y anticorrosivos': {
        '15121500 Preparados lubricantes': [
          '15121501 Aceite motor',
          '15121508 Aceite de transmisión',
          '15121509 Líquido para frenos',
        ],
        '15121800 Anticorrosivos': ['15121807 Anticongelante'],
        '15121900 Grasas': ['15121902 Grasa'],
      },
    },
  },
  {
    Tipo: 'Producto',
    cve_division: '25',
    Division: 'Vehículos comerciales, militares y particulares, accesorios y componentes',
    groups: {
      '2517 Componentes y sistemas de transporte': {
        '25171500 Limpiaparabrisas': ['25171502 Hojas de limpiaparabrisas'],
        '25171700 Sistemas de frenado y componentes': [
          '25171702 Frenos de disco',
          '25171708 Balatas',
          '25171712 Cilindros de freno',
        ],
        '25172500 Neumáticos y cámaras de neumáticos': ['25172504 Neumáticos para automóviles o camionetas'],
        '25174000 Sistema de refrigeración del motor': ['25174004 Radiadores', '25174006 Termostatos'],
      },
      '2520 Componentes de vehículos diversos': { '25202000 Sistemas de suspensión': ['25202005 Amortiguadores'] },
    },
  },
  {
    Tipo: 'Servicio',
    cve_division: '78',
    Division: 'Servicios de transporte, almacenaje y correo',
    groups: {
      '7818 Servicios de mantenimiento o reparaciones de transportes': {
        '78181500 Servicios de mantenimiento y reparación de vehículos': [
          '78181505 Inspección de vehículos',
          '78181507 Reparación y mantenimiento automotor y de camiones ligeros',
        ],
      },
    },
  },
]

/**
 * Each key becomes c_claveUnidad and each text nombre, one row per entry.
 */
const units = {
  ACT: 'Actividad',
  CMT: 'Centímetro',
  DAY: 'Día',
  E48: 'Unidad de servicio',
  E51: 'Trabajo',
  EA: 'Elemento',
  GLL: 'Galón',
  GRM: 'Gramo',
  H87: 'Pieza',
  HUR: 'Hora',
  KGM: 'Kilogramo',
  KT: 'Kit',
  LTR: 'Litro',
  MLT: 'Mililitro',
  MTR: 'Metro',
  PR: 'Par',
  SET: 'Conjunto',
  XBX: 'Caja',
  XPK: 'Paquete',
  XRO: 'Rollo',
}

/** State, city, municipality and settlements of a postal code. */
const postalCodes: Record<string, [string, string, string, ...string[]]> = {
  '03100': ['Ciudad de México', 'Ciudad de México', 'Benito Juárez', 'Del Valle Centro', 'Insurgentes San Borja'],
  '04000': ['Ciudad de México', 'Ciudad de México', 'Coyoacán', 'Villa Coyoacán'],
  '04310': ['Ciudad de México', 'Ciudad de México', 'Coyoacán', 'Romero de Terreros'],
  '06600': ['Ciudad de México', 'Ciudad de México', 'Cuauhtémoc', 'Juárez', 'Zona Rosa', 'Reforma'],
  '06700': ['Ciudad de México', 'Ciudad de México', 'Cuauhtémoc', 'Roma Norte'],
  '44100': ['Jalisco', 'Guadalajara', 'Guadalajara', 'Guadalajara Centro'],
  '64000': ['Nuevo León', 'Monterrey', 'Monterrey', 'Monterrey Centro'],
  '66600': ['Nuevo León', 'Ciudad Apodaca', 'Apodaca', 'Apodaca Centro'],
  '72000': ['Puebla', 'Heroica Puebla de Zaragoza', 'Puebla', 'Centro'],
  '76000': ['Querétaro', 'Santiago de Querétaro', 'Querétaro', 'Centro'],
}

/** Splits "2517 Componentes" into the key and the name. */
const keyAndName = (text: string) => [text.slice(0, text.indexOf(' ')), text.slice(text.indexOf(' ') + 1)] as const

/** What all accounts look up and nobody changes. */
export function seedShared(world: World) {
  // The vehicle type is an object key and so a string here; it is turned back into a number for
  // the row.
  for (const [vehicleType, brands] of Object.entries(makes))
    for (const [name, models] of Object.entries(brands)) {
      // A make is inserted once for each vehicle type it appears under. Honda, listed under 1 and
      // 2, gets two rows with ids of their own, and so does Yamaha under 2 and 4.
      const make = { brandId: world.insert('Brand', { name, vehicleType: Number(vehicleType) }).id }
      // Models hang on the make's row for that vehicle type: Civic gets the id of the Honda of
      // type 1, Navi that of type 2.
      for (const model of models) world.insert('Subbrand', { name: model, ...make })
    }

  // `groups` is taken out so that `division` holds just the plain fields, which are then repeated
  // in each row of the division.
  for (const { groups, ...division } of products)
    for (const [group, classes] of Object.entries(groups))
      for (const [name, keys] of Object.entries<string[]>(classes)) {
        // The split is at the first space, so "2517 Componentes y sistemas de transporte" gives
        // "2517" and the rest with its spaces intact. A text without a space would lose its last
        // character in the key, so each entry needs one.
        const [cve_grupo, Grupo] = keyAndName(group)
        const [cve_clase, Clase] = keyAndName(name)
        // One row per class, not per group: group 1512 gives three rows, which differ in cve_clase
        // and Clase.
        world.insert('Satclaves', { ...division, cve_grupo, Grupo, cve_clase, Clase })
        // The class itself is put before its keys, so it can be found among them. "15121500
        // Preparados lubricantes" gives four rows: 15121500, 15121501, 15121508 and 15121509.
        for (const [c_ClaveProdServ, descripcion] of [name, ...keys].map(keyAndName))
          world.insert('Subclasesat', { c_ClaveProdServ, descripcion })
      }

  for (const [c_claveUnidad, nombre] of Object.entries(units)) world.insert('Cat_unidades', { c_claveUnidad, nombre })

  // One row per settlement: 06600 has three and gives three rows with the same state, city and
  // municipality. The codes must stay strings, or the leading zero is lost. Codes without a
  // leading zero count as integer keys and are inserted first, so 44100 comes before 03100.
  for (const [cp, [estado, ciudad, municipio, ...settlements]] of Object.entries(postalCodes))
    for (const asentamiento of settlements) world.insert('Codigo', { cp, estado, ciudad, municipio, asentamiento })
}
