/*
 * Seeds the money side of a sample workshop: staff and bank account, wages, running costs, refunds
 * to customers, and payments entered and then undone. seedStaff comes first, because its result
 * becomes part of the Shop that seedMoney and its helpers receive. The dated records are written
 * in callbacks handed to past with a number of days ago and a time of day. Those callbacks reach
 * orders and sales through functions such as orders.owed(), so the records are looked up when the
 * callback runs.
 */
import type { Employee, Expense } from '../../api/models/finance'
import type { CreditMemo } from '../../api/models/sales'
import { remove } from '../records'
import { owePay } from '../rules/money'
import { mapValues, type Books } from './books'
import type { Orders, Shop } from './orders'
import type { Sales } from './sales'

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
  // Each run pays at most one note per employee: find stops at the first note due more than 864e5
  // ms (one day) ago that is not in paid. At 08:00 on the 16th that means a note due before 08:00
  // on the 15th; a second overdue note waits for the next day's run.
  const payday = () => {
    for (const employee of Object.values(staff)) {
      // Called before the notes are read, so a note it adds can be found in the same run.
      owePay(world, employee)
      const notes = world.having('PromissoryNote', 'personId', employee.id)
      const due = notes.find(({ id, dueDate }) => +new Date(dueDate) < +world.now() - 864e5 && !paid.has(id))
      if (!due) continue
      // Nothing here marks the note itself as paid, so without this set the next day's run would
      // pay it again.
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
  // The keys match the group column of eventual, so family[group] finds the record; rows with an
  // undefined group get no family id.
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

  // Carries no date or account; the two payments below point back to it through regularExpenseId
  // and repeat its amount.
  const rent = add('Expense', { concept: 'Renta del local', amount: 9500 })
  add('Expense', { concept: 'Seguro del taller', amount: 1250 })
  for (const days of [50, 20])
    past(days, '12:00', () =>
      add('Expense', { regularExpenseId: rent.id, concept: 'Renta', amount: 9500, paymentMethod: 3 }),
    )
}

/** Credited to a customer: parts and work of a sale, and what was typed by hand. */
function seedMemos(shop: Shop, sales: Sales) {
  const { world, add, call, past, name } = shop.books
  const refund = (memo: CreditMemo, amount: number) =>
    add('Expense', {
      discriminator: 'CreditMemo',
      parentExpenseId: memo.id,
      amount,
      paymentMethod: 4,
      concept: 'Credit memo payment',
    })

  past(9, '13:30', () => {
    const { id: serviceId, customerId } = sales.sale4()
    // Only the first part line is credited, so the memo's price is that line's subtotal and not
    // the whole sale. A sale without parts would throw at the destructuring below.
    const [line] = world.having('Service_parts', 'serviceId', serviceId)
    const { partId, sku, price, quantity, subtotal } = line!
    const memo = add('CreditMemo', { serviceId, customerId: customerId!, price: subtotal })
    add('CreditMemoPart', { ...line, creditMemoId: memo.id })
    add('Kardex', {
      movementType: 9,
      creditMemoId: memo.id,
      partId: partId!,
      sku,
      price,
      quantity,
      createdBy: shop.books.id,
    })
    call('Part.updateStock', '', [{ ...line, returnToIventroy: true }])
    refund(memo, 200)
    name({ memo })
  })
  past(6, '13:30', () => {
    // No sale stands behind this one: serviceId is null, and one line typed by hand, 1 x 250,
    // explains the 250 that is refunded in full.
    const memo = add('CreditMemo', { serviceId: null, customerId: shop.people.carmen.id, price: 250 })
    const line = { name: 'Lavado que no se hizo', quantity: 1, price: 250, subtotal: 250 }
    add('CreditMemoMaster', { ...line, creditMemoId: memo.id })
    refund(memo, 250)
  })
}

/** Payments captured by mistake, and a bank brought in line with its statement. */
function seedCorrections({ books, staff, bank }: Shop, orders: Orders, sales: Sales) {
  const { world, by, add, change, call, past } = books
  const account = { amount: 150, paymentMethod: 0, bankId: bank.id, concept: 'Capturado por error' }
  const mistaken = (expense: Partial<Expense>) => {
    const made = add('Expense', { ...account, ...expense })
    if (expense.discriminator === 'invoice') change('Expense', made, { deleted: true })
    else remove(world, 'Expense', made, by)
  }
  past(2, '19:00', () => {
    // Read inside the callback: the company must have at least one Turn by then, and one Invoice
    // for the lookup further down, or reading the id throws.
    const turnId = world.having('Turn', 'companyId', books.id)[0]!.id
    for (const payment of [
      { serviceId: orders.owed().id },
      { serviceId: sales.sale3().id },
      { serviceId: sales.sale3().id, turnId },
    ])
      remove(world, 'Spayment', add('Spayment', { ...account, ...payment }), by)

    const invoice = world.having('Invoice', 'companyId', books.id)[0]!
    mistaken({ discriminator: 'employee', parentExpenseId: staff.luis.id, transactionType: 4 })
    mistaken({ discriminator: 'Service', parentExpenseId: orders.owed().id, transactionType: 5 })
    mistaken({ discriminator: 'invoice', parentExpenseId: invoice.id, transactionType: 6 })
    mistaken({ discriminator: 'Expense', transactionType: 7 })

    const statement = { bankId: bank.id, nameBank: bank.name }
    for (const difference of [-35, 12.5]) {
      // Read again on each pass, so the second correction starts from what bank.balance holds
      // after the first call. From 1000, the first asks for 965; if the bank then holds 965, the
      // second asks for 977.5.
      const previousBalance = bank.balance
      call('Company.updateBalanceAccount', '', {
        ...statement,
        previousBalance,
        newBalance: previousBalance + difference,
      })
    }
  })
}

export function seedMoney(shop: Shop, orders: Orders, sales: Sales) {
  seedPayroll(shop.books, shop)
  seedExpenses(shop.books, shop)
  seedMemos(shop, sales)
  seedCorrections(shop, orders, sales)
}
