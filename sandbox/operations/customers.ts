/*
 * Sends customers links to their orders, quotes and surveys, and works out the balance they hold
 * with the workshop. Sending only puts a message into the world's outbox, and the balance is added
 * up from refunds and payments at each call, not stored.
 */
import { reach } from '../access'
import { sum } from '../rules/money'
import type { Message, World } from '../world'
import { pageOf } from './accounts'
import type { Context, Operations } from './index'

/** An order, a quote record or an appointment: ids never repeat, so one look finds which. */
function subject(context: Context) {
  const { world, body } = context
  // What is neither a budget nor an appointment is taken for an order, and `reach` then decides
  // whether the caller may use it.
  const model = (['Budget', 'Appointment'] as const).find((one) => world.get(one, body.id)) ?? 'Service'
  const { customerId } = reach(context, model, body.id)
  // An appointment has neither code, so its message goes out without a link.
  const code = world.get('Budget', body.id)?.code ?? world.get('Service', body.id)?.filesPrefix
  return { code, customer: world.get('Customer', customerId) }
}

/** Payments from a customer's balance lower it, refunds to it raise it. */
function balance(world: World, customerId: number): number {
  const fromBalance = (record: { paymentMethod?: number }) => record.paymentMethod === 4
  // Refunds hang on credit memos as expenses, so they are found in two steps. Refunds of 300 and
  // payments of 120 with method 4 leave 180.
  const refunds = world
    .having('CreditMemo', 'customerId', customerId)
    .filter((memo) => !memo.deleted)
    .flatMap((memo) => world.having('Expense', 'parentExpenseId', memo.id))
    .filter((expense) => !expense.deleted && expense.discriminator === 'CreditMemo' && fromBalance(expense))
  const payments = world
    .having('Service', 'customerId', customerId)
    .flatMap((order) => world.having('Spayment', 'serviceId', order.id))
    .filter(fromBalance)
  return sum([...refunds.map(({ amount }) => amount), ...payments.map(({ amount }) => -amount)])
}

export const customers: Operations = {
  'Customer.sendServiceOrBudget': {
    run: (context) => {
      const { world, body, reply } = context
      const { code, customer } = subject(context)
      const { email, sms } = body.types ?? {}
      const kind = body.type as Message['kind']
      // The code stands before the survey's page but after "seguimiento"; the order of the two
      // parts is not the same.
      const path = kind === 'survey' ? `${code}/serviceSurvey` : `seguimiento/${code}`
      // A phone number sent with the request goes before the customer's own. Channels that were
      // not asked for leave false or undefined, which filter(Boolean) removes.
      world.outbox.push({
        kind,
        to: [email && customer?.email, sms && (body.phone ?? customer?.cellphone)].filter(Boolean).join(', '),
        channels: [email && 'email', sms && 'sms'].filter(Boolean),
        link: code && `${pageOf(reply)}/${path}`,
        at: world.now().toISOString(),
      })
      world.onChange()
    },
  },
  'Customer.getCustomerBalance': {
    // `reach` runs first, so the sums are made only for a customer that the caller may see.
    run: (context) => ({ balance: balance(context.world, reach(context, 'Customer', context.params.id).id) }),
  },
}
