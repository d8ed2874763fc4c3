import type { Part } from '../../api/models/inventory'
import type { LabourLine, PartLine, Repair } from '../../api/models/services'

/** The tax authority's keys. */
export const satKeys = {
  part: { ClaveProdServ: '25174000', ClaveUnidad: 'H87', Unidad: 'Pieza' },
  labour: { ClaveProdServ: '78181500', ClaveUnidad: 'E48', Unidad: 'Unidad de servicio' },
}

/** A part from the shelf. */
export const stocked = (part: Part, quantity = 1): PartLine => ({
  partId: part.id,
  name: part.name,
  sku: part.sku,
  measure: part.measure,
  providerId: part.providerId,
  price: part.price,
  cost: part.cost,
  guarantee: part.guarantee,
  stock: part.stock,
  quantity,
  subtotal: part.price! * quantity,
  tags: [
    part.stock < quantity
      ? { id: 'order', name: 'Se necesita ordenar', color: 'salmon', isSaved: true }
      : { id: 'install', name: 'En espera de instalación', color: 'sandybrown', isSaved: true },
  ],
})

/** A part bought for one order, that the inventory does not know. */
export const bought = (name: string, cost: number, price: number, quantity = 1): PartLine => ({
  name,
  cost,
  price,
  quantity,
  subtotal: price * quantity,
  measure: 'Pza',
})

/** `cost` is what the employee earns with it. */
export const labour = (description: string, price: number, cost = 0, employee?: { id: number }): LabourLine => ({
  description,
  price,
  cost,
  quantity: 1,
  subtotal: price,
  ...(employee && { employeeId: employee.id }),
})

/** A repair as its editor hands it over. */
export type Draft = Pick<Repair, 'name' | 'description' | 'parts' | 'masters' | 'price' | 'images'>

const isLabour = (line: PartLine | LabourLine): line is LabourLine => 'description' in line

export const repair = (name: string, ...lines: (PartLine | LabourLine)[]): Draft => ({
  name,
  parts: lines.filter((line): line is PartLine => !isLabour(line)),
  masters: lines.filter(isLabour),
  price: lines.reduce((sum, line) => sum + line.subtotal!, 0),
})
