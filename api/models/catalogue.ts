import { post, ResourceFactory, type Moment, type Related } from '../resource'
import type { PartData } from './inventory'
import type { LabourLine, PartLine, Repair } from './services'

declare module '../resource' {
  interface Models {
    Master: Master
    Package: Package
    DefaultPart: DefaultPart
    PackageMasters: PackageMasters
    PackageParts: PackageParts
    Satclaves: Satclaves
    Subclasesat: Subclasesat
    Cat_unidades: Cat_unidades
    Codigo: Codigo
  }
}

/** An entry of the labour catalogue. Those made from a line of a repair keep the line's other fields. */
export interface Master extends LabourLine, Related<'Master'> {
  id: number
  companyId: number
  name?: string
  /** Estimated hours. */
  flatRate?: number
  deleted: boolean
  createdAt: Moment
}

/** A repair kept for reuse. */
export interface Package extends Repair, Related<'Package'> {
  id: number
  companyId: number
  cost?: number
  /** Shown to customers, for `publicPrice`. */
  public?: boolean
  publicPrice?: number
  deleted: boolean
  createdAt: Moment
}

/** A package that every workshop can suggest at the reception. */
export interface BasePackage extends Repair {
  name: string
  /** Kilometres. */
  periodicity: number
  parts: PartLine[]
  masters: LabourLine[]
}

/** A part of the main catalogue, which names its brand and provider instead of pointing at records. */
export interface DefaultPart extends PartData, Related<'DefaultPart'> {
  provider?: string | null
  family?: string
  stock?: number
}

export interface PackageMasters extends Related<'PackageMasters'> {
  id: number
}

export interface PackageParts extends Related<'PackageParts'> {
  id: number
}

/** A class of the tax authority's products and services, with the group and division it belongs to. */
export interface Satclaves extends Related<'Satclaves'> {
  id: number
  Tipo: string
  cve_division: string
  Division: string
  cve_grupo: string
  Grupo: string
  /** Eight digits that end in "00". */
  cve_clase: string
  Clase: string
}

/** A key of the tax authority. It belongs to the class with the same first six digits. */
export interface Subclasesat extends Related<'Subclasesat'> {
  id: number
  c_ClaveProdServ: string
  descripcion: string
}

/** A unit of the tax authority. */
export interface Cat_unidades extends Related<'Cat_unidades'> {
  id: number
  c_claveUnidad: string
  nombre: string
}

/** A settlement of a Mexican postal code. */
export interface Codigo extends Related<'Codigo'> {
  id: number
  cp: string
  estado: string
  ciudad: string
  municipio: string
  asentamiento: string
}

export const Package = ResourceFactory('Package')({
  getBasePackages: post<void, BasePackage[]>('/getBasePackages'),
})

export const DefaultPart = ResourceFactory('DefaultPart')({
  getMainCatalog: post<void, { data: DefaultPart[] }>('/getMainCatalog'),
})

export const Satclaves = ResourceFactory('Satclaves')({})
export const Subclasesat = ResourceFactory('Subclasesat')({})
export const Cat_unidades = ResourceFactory('Cat_unidades')({})
export const Codigo = ResourceFactory('Codigo')({})
