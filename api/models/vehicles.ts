import { ResourceFactory, type Moment, type Related } from '../resource'

declare module '../resource' {
  interface Models {
    Vehicle: Vehicle
    Brand: Brand
    Subbrand: Subbrand
    VehicleInspection: VehicleInspection
  }
}

export interface InspectionAnswer {
  /** Code of the chosen answer; the voltage of the battery. */
  bool?: number
  observaciones?: string
  percentage?: number
  resultClass?: string
}
export type InspectionItem =
  | 'moto_enciende'
  | 'presenta_ruidos'
  | 'prueba_dinamica'
  | 'humo'
  | 'voltaje_bateria'
  | 'tension_cadena'
  | 'visual_frenos_del'
  | 'visual_frenos_tras'
  | 'sensibilidad_freno_del'
  | 'sensibilidad_freno_tras'
  | 'visual_susp_del'
  | 'visual_susp_tras'
  | 'visual_llanta_del'
  | 'visual_llanta_tras'
  | 'check_engine'
  | 'abs'
  | 'traccion_control'
/** An inspection of a motorcycle: an answer for each item looked at. */
export interface Inspection extends Partial<Record<InspectionItem, InspectionAnswer>> {
  createdAt: Moment
  notes?: string
  antifreeze?: string
  wheels_pressure?: string
  oil_level?: string
  front_suspension?: string
  inspector?: string
}

export interface Vehicle extends Related<'Vehicle'> {
  id: number
  companyId: number
  customerId: number
  /** The fleet's branch. */
  storeId?: number | null
  deleted?: boolean
  vehicleType: number
  vehicleSubtype?: number | null
  /** Make and model: names of the catalogue or typed freely. */
  brand: string
  subbrand?: string
  year?: number | null
  plates?: string
  hasNoPlates?: boolean
  vin?: string
  alias?: string
  color?: string
  color2?: string
  kilometers?: number | null
  motorNumber?: string
  motorBrand?: string
  transmission?: 'Automática' | 'Manual' | ''
  /** Colour of the emissions sticker, in the language of whoever chose it. */
  engomado?: string
  displacement?: string
  team?: string
  /** Oldest first. */
  inspections?: Inspection[]
}

export interface Brand extends Related<'Brand'> {
  id: number
  name: string
  vehicleType: number
}

export interface Subbrand extends Related<'Subbrand'> {
  id: number
  name: string
}

export interface VehicleInspection extends Related<'VehicleInspection'> {
  id: number
  companyId: number
  vehicleId: number
}

export const Vehicle = ResourceFactory('Vehicle')({})
export const Brand = ResourceFactory('Brand')({})
