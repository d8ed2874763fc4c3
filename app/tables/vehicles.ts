export interface VehicleSubtype {
  title: string
  type: number
  /** The views on which damage is marked. */
  img: string
}
export interface VehicleType {
  title: string
  type: number
  subtypes: VehicleSubtype[]
}
/** Names by type or subtype. */
type Names = Readonly<Record<number, string>>
export interface Make {
  name: string
  vehicleType: number
  subbrands: { name: string }[]
}

export const VEHICLE_TYPES: readonly VehicleType[] = [
  {
    title: 'Autos',
    type: 1,
    subtypes: [
      { title: 'Sedan', type: 1, img: 'assets/images/vehicle_views/1.jpg' },
      { title: 'Suv / Camioneta', type: 11, img: 'assets/images/vehicle_views/11.jpg' },
      { title: 'Pickup', type: 12, img: 'assets/images/vehicle_views/12.jpg' },
      { title: 'Van', type: 13, img: 'assets/images/vehicle_views/13.jpg' },
      { title: 'Hatchback', type: 14, img: 'assets/images/vehicle_views/14.jpg' },
      { title: 'Convertible', type: 15, img: 'assets/images/vehicle_views/15.jpg' },
    ],
  },
  {
    title: 'Motos',
    type: 2,
    subtypes: [
      { title: 'Cruiser', type: 2, img: 'assets/images/vehicle_views/2.jpg' },
      { title: 'Naked', type: 21, img: 'assets/images/vehicle_views/21.jpg' },
      { title: 'Touring', type: 22, img: 'assets/images/vehicle_views/22.jpg' },
      { title: 'Scooter / Vespa', type: 23, img: 'assets/images/vehicle_views/23.jpg' },
      { title: 'Deportiva', type: 24, img: 'assets/images/vehicle_views/24.jpg' },
    ],
  },
  {
    title: 'Vehículos de carga',
    type: 3,
    subtypes: [
      { title: 'Tractocamión', type: 3, img: 'assets/images/vehicle_views/3.jpg' },
      { title: 'Torton', type: 31, img: 'assets/images/vehicle_views/31.jpg' },
      { title: 'Autobus', type: 32, img: 'assets/images/vehicle_views/32.jpg' },
      { title: 'Furgón', type: 33, img: 'assets/images/vehicle_views/33.jpg' },
    ],
  },
]

export const VEHICLES_TYPE_LIST: Names = { 1: 'Auto', 2: 'Moto', 3: 'Vehículo de carga', 4: 'Náutica' }

export const VEHICLE_SUBTYPES: Names = {
  1: 'Sedan',
  2: 'Cruiser',
  3: 'Tractocamión',
  4: 'Náutica',
  11: 'Suv / Camioneta',
  12: 'Pickup',
  13: 'Van',
  14: 'Hatchback',
  15: 'Convertible',
  21: 'Naked',
  22: 'Touring',
  23: 'Scooter / Vespa',
  24: 'Deportiva',
  31: 'Torton',
  32: 'Autobus',
  33: 'Furgón',
}

export const VENDRA_VEHICLE_TYPES: readonly VehicleType[] = [
  {
    title: 'Camiones',
    type: 4,
    subtypes: [
      { title: 'Tractocamion', type: 4, img: 'assets/images/vehicle_views/4.jpg' },
      { title: 'Carga', type: 41, img: 'assets/images/vehicle_views/41.jpg' },
    ],
  },
  {
    title: 'Buses',
    type: 5,
    subtypes: [
      { title: 'Urbano', type: 5, img: 'assets/images/vehicle_views/5.jpg' },
      { title: 'Foraneo', type: 51, img: 'assets/images/vehicle_views/51.jpg' },
    ],
  },
]

export const VENDRA_VEHICLES_TYPE_LIST: Names = { 4: 'Camión', 5: 'Bus' }

export const VENDRA_VEHICLE_SUBTYPES: Names = { 4: 'Tractocamion', 41: 'Carga', 5: 'Urbano', 51: 'Foraneo' }

export const CUSTOM_BRANDS: readonly Make[] = [
  {
    name: 'Freightliner',
    vehicleType: 4,
    subbrands: [
      { name: 'Nuevo Cascadia' },
      { name: 'Cascadia' },
      { name: 'M2 25K' },
      { name: 'M2 33K' },
      { name: 'M2 35K' },
      { name: 'M2 52K' },
      { name: 'FL 360' },
    ],
  },
  {
    name: 'Mercedes-Benz',
    vehicleType: 5,
    subbrands: [
      { name: 'Boxer' },
      { name: 'Boxer OF' },
      { name: 'Torino' },
      { name: 'Gran Viale CNG' },
      { name: 'Gran Viale LE' },
      { name: 'Gran Viale RF' },
      { name: 'Aliado' },
      { name: 'Paradiso' },
      { name: 'Paradiso 1800' },
      { name: 'Viaggio' },
    ],
  },
]

/** Damage marks: each stands for assets/images/vendra/vdr_NAME.png. */
export const RECEPTION_MARK_ICONS = ['icn_1', 'icn_2', 'icn_3', 'icn_4', 'icn_5', 'icn_6', 'icn_7', 'icn_8']
