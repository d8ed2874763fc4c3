import { expect, test } from 'vitest'
import { groupOf } from './group'

test.each([
  [{ discriminator: 'Service', expensesFamily: { name: 'Oficina' } }, 'Oficina'],
  [{ discriminator: 'Service' }, 'Gasto de servicio'],
  [{ discriminator: 'invoice' }, 'Pago a compra'],
  [{ discriminator: 'employee' }, 'Sin grupo'],
  [{}, 'Sin grupo'],
] as const)('%j is listed under "%s"', (expense, group) => expect(groupOf(expense)).toBe(group))
