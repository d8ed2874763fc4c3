import { expect, test, vi } from 'vitest'
import { statuses, statusName } from './statusList'

const { status } = vi.hoisted(() => ({
  status: (id: number, description: string, show = true) => ({ id, description, show, order: id }),
}))
vi.mock('@/core/text/language', () => ({ t: (key: string) => `<${key}>` }))
vi.mock('./session', () => ({
  currentUser: {
    statusList: [
      {
        statusList: [
          status(0, 'Recibido'),
          status(1, 'Autorizado'),
          status(7, 'Common.CLOSE'),
          status(2, 'Proceso'),
          status(3, 'Terminado', false),
          status(4, 'Lista para recoger'),
        ],
      },
      { statusList: [status(6, 'Pagado')] },
    ],
  },
}))

test('offers the shown statuses in the order of the workshop, without the authorised one', () => {
  expect(statuses().map(({ id }) => id)).toEqual([0, 7, 2, 4])
})

test.each([
  [-1, '<Common.QUOTATION>'],
  [2, '<ServiceStatus.IN_PROGRESS>'],
  ['2', '<ServiceStatus.IN_PROGRESS>'],
  [4, 'Lista para recoger'],
  [7, 'Common.CLOSE'],
  [3, '<ServiceStatus.FINISHED>'],
  [6, 'no status'],
])('status %j is called "%s"', (code, name) => expect(statusName(code)).toBe(name))
