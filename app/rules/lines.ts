import type { Master } from '@api/models/catalogue'
import type { Part, Provider } from '@api/models/inventory'
import type { LabourLine, Line, PartLine } from '@api/models/services'
import { convertToNumber } from './money'
import { calSubtotal } from './repair'

/** Whether every amount typed into a line is one: what is no number would be lost when the line is saved. */
export const hasAmounts = ({ price, subtotal, cost }: Line) => ![price, subtotal, cost].some(Number.isNaN)

const withSubtotal = <L extends PartLine | LabourLine>(line: L): L => ({ ...line, subtotal: calSubtotal(line) })

/** A part line after a suggestion was picked: everything but the id, which only an inventory part gives to `partId`. */
export function pickPart(line: PartLine, { id, ...part }: Part, providers: Provider[]): PartLine {
  const vendor = providers.find((provider) => provider.id === part.providerId)
  return withSubtotal({
    ...line,
    ...(part as Partial<PartLine>),
    id: line.id,
    createdAt: line.createdAt,
    // Nothing at all would leave a stored line with its old part.
    partId: part.isDefault ? null : id,
    quantity: 1,
    price: convertToNumber(part.price),
    cost: convertToNumber(part.cost),
    measure: part.measure === 'Pz' ? 'Pza' : part.measure,
    // Not those of a part that was picked before.
    vendor,
    provider: vendor?.name ?? (part as Partial<PartLine>).provider ?? '',
  })
}

/** A labour line after an entry of the catalogue was picked: more than one estimated hour is charged by the hour. */
export function pickLabour(line: LabourLine, { id, price, cost, flatRate, description }: Master): LabourLine {
  const hours = Number(flatRate) > 1 ? Number(flatRate) : undefined
  return withSubtotal({
    ...line,
    description: description ?? line.description,
    masterId: id,
    quantity: hours ?? 1,
    price: convertToNumber(price) / (hours ?? 1),
    ...(cost ? { cost } : {}),
    ...(hours && { isPerHour: true }),
  })
}
