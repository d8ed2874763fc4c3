import type { Employee } from '../../api/models/finance'
import { owePay } from '../rules/money'
import { mapValues, type Books } from './books'

const employees = {
  ana: {
    name: 'Ana',
    lastname: 'Ruiz',
    role: 'Mecánica de frenos',
    rfc: 'RUAN900101AA1',
    salary: 4800,
    paymentPeriod: 2,
  },
  luis: { name: 'Luis', lastname: 'Herrera', role: 'Técnico', rfc: 'HELU920101AA1', salary: 2300, paymentPeriod: 1 },
  paula: { name: 'Paula', lastname: 'Sandoval', role: 'Administración', salary: 11500, paymentPeriod: 3 },
  accountant: { name: 'Despacho contable', type: 2, salary: 1800, paymentPeriod: 3 },
} satisfies Record<string, Partial<Employee>>

/** Who is paid, and the account from which. */
export function seedStaff({ world, add, change, name }: Books) {
  const staff = mapValues<keyof typeof employees, Partial<Employee>, Employee>(employees, (one) => add('Employee', one))
  const bank = add('Bank', { name: 'Cuenta principal', balance: 160000 })
  change('Company', world.get('Company', world.accounts.technician)!, { employeeId: staff.luis.id })
  name({ luis: staff.luis, bank })
  return { staff, bank }
}

type Staff = ReturnType<typeof seedStaff>

/** Everybody is paid on the day after the period ends. */
function seedPayroll({ world, add, past }: Books, { staff, bank }: Staff) {
  const payday = () => {
    for (const employee of Object.values(staff)) {
      owePay(world, employee)
      const notes = world.having('PromissoryNote', 'personId', employee.id)
      const due = notes.find(({ id, dueDate }) => +new Date(dueDate) < +world.now() - 864e5 && !paid.has(id))
      if (!due) continue
      paid.add(due.id)
      const about = { discriminator: 'employee', parentExpenseId: employee.id, transactionType: 4 } as const
      const pay = { concept: 'Pago del periodo', amount: due.amount, paymentMethod: 3, promissoryNoteId: due.id }
      add('Expense', { ...about, ...pay, bankId: bank.id })
    }
  }
  const paid = new Set<number>()
  for (let days = 54; days >= 0; days--) past(days, '08:00', payday)
}

/** Days ago, concept, amount and family. */
const eventual: [number, string, number, 'office' | 'services' | undefined][] = [
  [47, 'Papelería', 420, 'office'],
  [33, 'Recibo de luz', 2350, 'services'],
  [19, 'Agua embotellada', 180, 'office'],
  [8, 'Propina del camión de basura', 100, undefined],
  [3, 'Internet', 699, 'services'],
  [0, 'Franelas y detergente', 260, undefined],
]

function seedExpenses({ add, past }: Books, { bank }: Staff) {
  const family = mapValues({ office: 'Oficina', services: 'Servicios' }, (name) => add('ExpensesFamily', { name }))
  for (const [days, concept, amount, group] of eventual)
    past(days, '13:00', () =>
      add('Expense', {
        discriminator: 'Expense',
        transactionType: 7,
        concept,
        amount,
        paymentMethod: 0,
        expensesFamilyId: group && family[group].id,
        bankId: bank.id,
      }),
    )

  const rent = add('Expense', { concept: 'Renta del local', amount: 9500 })
  add('Expense', { concept: 'Seguro del taller', amount: 1250 })
  for (const days of [50, 20])
    past(days, '12:00', () =>
      add('Expense', { regularExpenseId: rent.id, concept: 'Renta', amount: 9500, paymentMethod: 3 }),
    )
}

export function seedMoney(books: Books, staff: Staff) {
  seedPayroll(books, staff)
  seedExpenses(books, staff)
}
