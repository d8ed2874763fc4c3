import { expect, test } from 'vitest'
import { nextStatus, passes, whyNotPayable, type Task, type TaskFilter } from './tasks'

const task = (fields: object = {}, order = 3) =>
  ({
    status: 4,
    employeeId: 7,
    cost: 120,
    createdAt: '2026-01-20T15:00:00Z',
    service: { status: order },
    ...fields,
  }) as Task

test('a rejected task begins anew', () => {
  expect([1, 2, 5].map(nextStatus)).toEqual([2, 3, 1])
})

test.each([
  [task(), undefined, undefined],
  [task({}, 4), 7, undefined],
  [task({ status: 1 }, 2), undefined, 'ALERTS.SERVICE_FINISHED'],
  [task({ service: { status: 3, deleted: true } }), undefined, 'ALERTS.SERVICE_FINISHED'],
  [task({ status: 3, employeeId: null }), undefined, 'ALERTS.TASK_MUST_BE_APPROVED'],
  [task({ employeeId: null }), 7, 'ALERTS.TASK_MUST_BE_ASSIGNED'],
  [task({ cost: 0 }), 8, 'ALERTS.TASKS_OF_SAME_EMPLOYEE'],
  [task({ cost: 0 }), 7, 'ALERTS.TASK_MUST_HAVE_COST'],
])('the first rule that a task breaks says why it cannot be paid: %#', (subject, payee, reason) => {
  expect(whyNotPayable(subject, payee)).toBe(reason)
})

const all: TaskFilter = { statuses: [0, 1, 2, 3, 4, 5] }
test.each<[string, Task, Partial<TaskFilter>, boolean]>([
  ['of a quote at first', task({}, -1), {}, true],
  ['of a quote once orders were chosen', task({}, -1), { orders: ['received', 'inProcess', 'finished'] }, false],
  ['of an order in a status of the workshop’s own', task({}, 8), { orders: ['inProcess'] }, true],
  ['of a delivered order', task({}, 4), { orders: ['inProcess'] }, false],
  ['of a deleted order', task({ service: { status: 3, deleted: true } }), {}, false],
  ['of somebody who has left', task({ employeeId: 99 }), {}, true],
  ['unassigned', task({ employeeId: null }), { employees: [0] }, true],
  ['unassigned, with somebody chosen', task({ employeeId: null }), { employees: [7] }, false],
  ['in another status', task({ status: 4 }), { statuses: [0, 1] }, false],
  [
    'of another day',
    task(),
    { range: { startDate: new Date('2026-01-21T00:00:00Z'), endDate: new Date('2026-01-22T00:00:00Z') } },
    false,
  ],
])('the board shows a task %s: %#', (_, subject, filter, shown) => {
  expect(passes(subject, { ...all, ...filter })).toBe(shown)
})
