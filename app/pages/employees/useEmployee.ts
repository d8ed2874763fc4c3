import { endOfMonth, startOfMonth } from 'date-fns'
import { Company } from '@api/models/accounts'
import type { PromissoryNote } from '@api/models/finance'
import type { Where } from '@api/resource'
import { param } from '@/core/screen/navigation'
import { useRecord } from '@/core/screen/record'

const live = { where: { deleted: false } }
const payments = { relation: 'expenses', scope: live } as const
const services = {
  relation: 'services',
  scope: {
    ...live,
    fields: { id: true, price: true, payed: true, covered: true, status: true, date: true },
  },
} as const

/** The employee of the address, with the orders in their charge and the periods that are unpaid or of this month. */
export function useEmployee() {
  return useRecord('employees.list', () => {
    const now = new Date()
    const where: Where<PromissoryNote> = {
      or: [{ covered: false }, { and: [{ dueDate: { gt: startOfMonth(now) } }, { dueDate: { lt: endOfMonth(now) } }] }],
    }
    const notes = { relation: 'promissoryNotes', scope: { where, include: payments } } as const
    return Company.employees.findById({
      fk: param('id'),
      filter: { include: [services, { relation: 'payments', scope: live }, notes] },
    })
  })
}
