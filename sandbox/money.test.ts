// @vitest-environment node
import { format } from 'date-fns'
import { expect, test } from 'vitest'
import { demo } from './testing'

test('three payments of 33.30 cover an order of 99.90, and the bank follows every payment and its removal', async () => {
  const { as, accounts } = await demo()
  const owner = as('owner')
  const company = `/Companies/${accounts.owner!.id}`
  // The sent payed of 5000 must have no effect: the order still reads as not covered below and
  // ends with 99.9 payed, the sum of its payments.
  const { body: order } = await owner('POST', `${company}/services`, { price: 99.9, payed: 5000 })
  const { body: bank } = await owner('POST', `${company}/banks`, { name: 'Banco del Valle', balance: 100 })
  const read = async () => (await owner('GET', `${company}/services/${order.id}`)).body

  const payments = []
  for (const amount of [33.3, 33.3, 33.3]) {
    // Read before each payment, so the order must stay open at 0, 33.3 and 66.6 and close only
    // with the third.
    expect(await read()).toMatchObject({ covered: false })
    const payment = { serviceId: order.id, amount, paymentMethod: 3, bankId: bank.id }
    payments.push((await owner('POST', `${company}/spayments`, payment)).body)
  }
  expect(await read()).toMatchObject({ payed: 99.9, covered: true })

  await owner('DELETE', `${company}/spayments/${payments[0].id}`)
  expect(await read()).toMatchObject({ payed: 66.6, covered: false })
  // The bank goes from 100 to 199.9 with the three payments and back to 166.6 when one is deleted.
  // The removal shows as a fourth movement of type 8, and the three entries of type 1 stay in the
  // history.
  const { body: after } = await owner('GET', `${company}/banks/${bank.id}?filter={"include":"financialTransactions"}`)
  expect(after.balance).toBe(166.6)
  expect(after.financialTransactions.map((one: { transactionType: number }) => one.transactionType)).toEqual([
    1, 1, 1, 8,
  ])
})

test('a deleted expense gives its money back once, and a recurring one never touches the bank', async () => {
  const { as, accounts } = await demo()
  const owner = as('owner')
  const company = `/Companies/${accounts.owner!.id}`
  const { body: bank } = await owner('POST', `${company}/banks`, { name: 'Banco del Valle', balance: 500 })
  const balance = async () => (await owner('GET', `${company}/banks/${bank.id}`)).body.balance

  const eventual = { amount: 120, bankId: bank.id, discriminator: 'Expense', transactionType: 7 }
  const { body: expense } = await owner('POST', `${company}/expenses`, eventual)
  // Sent without a discriminator, unlike the one above. The balance must therefore drop from 500
  // by 120 to 380, with the 90 left out.
  await owner('POST', `${company}/expenses`, { amount: 90, bankId: bank.id, concept: 'Renta' })
  expect(await balance()).toBe(380)
  await owner('PUT', `${company}/expenses/${expense.id}`, { deleted: true })
  // Deleting is repeated by flag and then by DELETE. The 120 may come back only once: a second
  // return would leave 620 instead of 500.
  await owner('PUT', `${company}/expenses/${expense.id}`, { deleted: true })
  await owner('DELETE', `${company}/expenses/${expense.id}`)
  expect(await balance()).toBe(500)
})

// Each row holds the period's name, the paymentPeriod sent, the days expected on a note, the date
// to which the clock moves, and the due dates expected by then.
test.each([
  ['weekly', 1, 7, '2026-03-11', ['03-07', '03-14']],
  ['fortnightly', 2, 15, '2026-03-16', ['03-15', '03-31']],
  ['monthly', 3, 30, '2026-04-01', ['03-31', '04-30']],
])('an employee paid %s is owed one salary a period', async (_, paymentPeriod, days, later, due) => {
  const { as, accounts, world } = await demo()
  const owner = as('owner')
  const company = `/Companies/${accounts.owner!.id}`
  // The clock is set before the employee is created, because the due dates are counted from that
  // day: 4 March gives a first weekly note on the 7th and a first monthly one on the 31st.
  world.setNow(new Date('2026-03-04T12:00'))
  const { body: employee } = await owner('POST', `${company}/employees`, { name: 'Eva', salary: 2500, paymentPeriod })
  // An unrelated change of the employee must not add another note; the match on two notes below
  // would fail.
  await owner('PUT', `${company}/employees/${employee.id}`, { role: 'Mecánica' })
  world.setNow(new Date(`${later}T12:00`))
  const filter = JSON.stringify({ where: { personId: employee.id } })
  const { body: notes } = await owner('GET', `${company}/promissoryNotes?filter=${filter}`)
  // toMatchObject also compares the length of an array, so exactly two notes must exist once the
  // clock has passed the first due date.
  expect(notes).toMatchObject([{ amount: 2500, days, personDiscriminator: 'Employee', covered: false }, { days }])
  expect(notes.map(({ dueDate }: { dueDate: string }) => format(dueDate, 'MM-dd'))).toEqual(due)
})

test('money that is none is refused, and so is a payment for the order of another workshop', async () => {
  const { as, accounts, records } = await demo()
  const owner = as('owner')
  const company = `/Companies/${accounts.owner!.id}`
  const payment = { serviceId: records.order2, bankId: records.bank, paymentMethod: 0 }
  for (const amount of ['$250.00', -5, null])
    expect(await owner('POST', `${company}/spayments`, { ...payment, amount })).toMatchObject({ status: 400 })
  // The same rule holds for changes: a price typed with a thousands separator is refused, not read
  // as 1 or 1200.
  expect((await owner('PUT', `${company}/services/${records.order2}`, { price: '1,200' })).status).toBe(400)
  const stranger = `/Companies/${accounts.inventory!.id}/spayments`
  // The amount is valid here, so the refusal comes from the order's owner. The answer is 404, as
  // if the order did not exist.
  expect((await as('inventory')('POST', stranger, { ...payment, amount: 100 })).status).toBe(404)
})

test('an invoice is issued once, and customers never see what the workshop earns', async () => {
  const { as, accounts, records } = await demo()
  const owner = as('owner')
  const bill = async () => (await owner('POST', `/Services/${records.full}/createBill`, {})).body.uuid
  // Both calls must give the same uuid, so a repeated request returns the first invoice.
  expect(await bill()).toBe(await bill())
  const { body: order } = await owner('GET', `/Companies/${accounts.owner!.id}/services/${records.full}`)
  // Called without an account, as a customer who only has the code of the order.
  const { body: seen } = await as()('POST', '/Services/findByCode', { code: order.filesPrefix })
  // Shows that the parts did arrive with their prices; otherwise the check below would also pass
  // on an empty answer.
  expect(seen.servicePackages[0].parts[0]).toMatchObject({ price: expect.any(Number) })
  // Searching the serialised text finds these keys at whatever depth they are nested.
  expect(JSON.stringify(seen)).not.toMatch(/"(cost|profit|providerId|employeeId)"/)
})
