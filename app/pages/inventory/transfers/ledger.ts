import type { Kardex, TransferItems } from '@api/models/inventory'

/** The kinds of movement that a transfer leaves in the ledger: out of one stock, into the other. */
export const OUT = 3
export const IN = 5

const isOf = (line: TransferItems, { quantity, partId, part }: Kardex) =>
  Number(quantity) === Number(line.quantity) &&
  // The receiver keeps the part as one of its own: the SKU names both, else the name does.
  (partId === line.partId || (line.sku ? part?.sku === line.sku : part?.name === line.name))

/** The lines whose goods have not moved yet, by the movements that the server has written. */
export function unmoved(lines: TransferItems[], movements: Kardex[]): TransferItems[] {
  const left = [...movements]
  return lines.filter((line) => {
    const place = left.findIndex((movement) => isOf(line, movement))
    if (place >= 0) left.splice(place, 1)
    return place < 0
  })
}
