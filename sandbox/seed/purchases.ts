/*
 * Seeds purchases from suppliers, each stopped at a different stage. A Purchase lists the days on
 * which it was ordered, billed, received and paid, and seedPurchases turns each day given into a
 * past callback that uses buy, owe, receive or pay. The callbacks of one purchase share its
 * invoice, which the order step creates and the later ones change. Two entries stand apart: a part
 * bought without an invoice, and a task of an order that is owed to an employee.
 */
import { addDays } from 'date-fns'
import type { Invoice, Part, Provider } from '../../api/models/inventory'
import type { Orders, Shop } from './orders'

interface Purchase {
  /** Days ago: ordered, billed, delivered. */
  ordered: number
  /**
   * Left out, the step has not happened; 0 would mean today, which is why the code compares with
   * undefined.
   */
  billed?: number
  received?: number
  provider: Provider
  invoiceNumber: string
  lines: [part: Part, quantity: number][]
  /** Without an amount, all that is left to pay. */
  payment?: [days: number, amount?: number]
}

const purchases = ({ part, provider: { hidalgo, central, lubricants } }: Shop) =>
  ({
    paid: {
      ordered: 44,
      billed: 44,
      received: 42,
      provider: lubricants,
      invoiceNumber: 'LC-2208',
      lines: [
        [part.oil, 24],
        [part.coolant, 10],
      ],
      payment: [30],
    },
    paidInPart: {
      ordered: 29,
      billed: 28,
      received: 27,
      provider: hidalgo,
      invoiceNumber: 'RH-7731',
      lines: [
        [part.oilFilter, 6],
        [part.sparkPlug, 16],
      ],
      payment: [14, 800],
    },
    received: {
      ordered: 16,
      billed: 16,
      received: 15,
      provider: central,
      invoiceNumber: 'AC-0954',
      lines: [
        [part.frontPads, 4],
        [part.rearShock, 2],
      ],
    },
    bill: {
      ordered: 5,
      billed: 4,
      provider: central,
      invoiceNumber: 'AC-0987',
      lines: [
        [part.rearPads, 6],
        [part.disc, 2],
      ],
    },
    purchase: {
      ordered: 1,
      provider: hidalgo,
      invoiceNumber: 'RH-7802',
      lines: [
        [part.waterPump, 2],
        [part.thermostat, 2],
      ],
    },
  }) satisfies Record<string, Purchase>

export function seedPurchases(shop: Shop, orders: Orders) {
  const { books, bank, part, staff, provider } = shop
  const { world, add, change, past, name } = books
  // Counts from the world's clock at the moment of the call, so it has to be called inside a
  // callback to match the step's date.
  const inDays = (days: number) => addDays(world.now(), days).toISOString()

  function buy({ provider: { id: providerId, creditDays }, invoiceNumber, lines }: Purchase) {
    // A creditDays of -1 stands for payment on delivery: the due date stays null until receive
    // fills it in. Without creditDays, the invoice is due the same day.
    const onDelivery = creditDays === -1
    const invoice = add('Invoice', {
      invoiceNumber,
      providerId,
      creditDays,
      date: world.now().toISOString(),
      dueDate: onDelivery ? null : inDays(creditDays ?? 0),
      hasBill: false,
      total: lines.reduce((sum, [{ cost }, quantity]) => sum + cost! * quantity, 0),
    })
    for (const [{ id: partId, cost }, quantity] of lines) {
      const about = { invoiceId: invoice.id, invoiceNumber, providerId, partId }
      add('Stockentry', { ...about, quantity, purchasePrice: cost, isInTransit: true })
    }
    return invoice
  }
  function owe({ id: documentId, providerId: personId, total: amount }: Invoice, days: number) {
    const about = { documentId, documentDiscriminator: 'Invoice', personId, personDiscriminator: 'Provider' } as const
    add('PromissoryNote', { ...about, percentage: 100, days, dueDate: inDays(days), amount })
  }
  function receive(invoice: Invoice) {
    for (const entry of world.having('Stockentry', 'invoiceId', invoice.id))
      change('Stockentry', entry, { isInTransit: false })
    // Credit invoices get their note when billed, those paid on delivery only here, so the two
    // cases do not overlap.
    if (invoice.creditDays === -1) owe(invoice, 0)
    change('Invoice', invoice, { received: true, dueDate: invoice.dueDate ?? world.now().toISOString() })
  }
  // An undefined amount takes the default, the full total. The invoice is marked payed only when
  // the amount equals the total; a smaller payment leaves it open.
  function pay(invoice: Invoice, amount = invoice.total) {
    // The note exists only after owe has run; if there is none, the expense is added without a
    // note id.
    const promissoryNoteId = world.having('PromissoryNote', 'documentId', invoice.id)[0]?.id
    const about = { discriminator: 'invoice', parentExpenseId: invoice.id, transactionType: 6 } as const
    const concept = `Pago de ${invoice.invoiceNumber}`
    add('Expense', { ...about, promissoryNoteId, concept, amount, paymentMethod: 3, bankId: bank.id })
    if (amount === invoice.total) change('Invoice', invoice, { payed: true })
  }

  for (const [key, purchase] of Object.entries<Purchase>(purchases(shop))) {
    const { ordered, billed, received, payment } = purchase
    // Declared inside the loop so that each purchase's callbacks share their own invoice. The !
    // holds only if the order step runs first; when steps fall on one day, the hours set the
    // order: 10:15, 14:00, 15:00, 15:30.
    let invoice!: Invoice
    past(ordered, '10:15', () => {
      invoice = buy(purchase)
      if (key === 'purchase' || key === 'bill') name({ [key]: invoice })
    })
    if (billed !== undefined)
      past(billed, '14:00', () => {
        change('Invoice', invoice, { hasBill: true })
        if (invoice.creditDays !== -1) owe(invoice, invoice.creditDays ?? 0)
      })
    if (received !== undefined) past(received, '15:00', () => receive(invoice))
    if (payment) past(payment[0], '15:30', () => pay(invoice, payment[1]))
  }

  // Bought in a hurry, without an invoice yet.
  const { id: providerId } = provider.hidalgo
  past(3, '10:30', () =>
    add('Stockentry', { partId: part.alternator.id, providerId, quantity: 1, purchasePrice: 1850, isInTransit: true }),
  )

  past(10, '19:00', () => {
    const task = world.having('Service_masters', 'serviceId', orders.order4().id)[0]!
    const date = world.now().toISOString()
    const invoiceNumber = `Empleado-${staff.luis.name}-${+world.now()}`
    const payable = { invoiceNumber, employeeId: staff.luis.id, total: task.cost, date, dueDate: date }
    // The inner add runs before change, so the task receives the id of the invoice just made.
    change('Service_masters', task, { invoiceId: add('Invoice', payable).id })
  })
}
