/*
 * Seeds two kinds of quote: Service orders that carry isBudget, and Budget records with packages
 * of their own. Each seeder builds its records inside callbacks that past ties to a number of days
 * ago and a time, mostly through a local helper, and answers or names them in the same callback.
 * Packages are added after their parent because they store its id. Approving an order quote also
 * draws an order number and updates status and stock.
 */
import type { Budget } from '../../api/models/quotes'
import type { Service } from '../../api/models/services'
import type { BasePackage } from '../../api/models/catalogue'
import { bought, labour, repair, stocked, type Draft } from './lines'
import type { Orders, Shop } from './orders'
import { charged, sumOf, type Workshop } from './work'

/** Quotes as the new-quote screen makes them: orders with a status of their own. */
function seedOrderQuotes({ books, cars, part }: Shop, { number }: Workshop) {
  const { world, add, call, change, past, name } = books

  // Only `labour` and `discount` of the fields enter the price, but all of them are stored, and
  // being spread last they win over the defaults. Packages worth 200 with labour 150 and a rate of
  // 10 give 350, then 315, then 365.4 with tax.
  function quote(vehicle: { id: number; customerId: number }, repairs: Draft[], fields: Partial<Service> = {}) {
    const { labour = 0, discount = { rate: 0 } } = fields
    const packagesPrice = sumOf(repairs)
    const order = add('Service', {
      status: -1,
      isBudget: true,
      hasBudget: true,
      budgetCreatedAt: world.now().toISOString(),
      orderType: 1,
      measurementType: 'Kilómetros',
      customerId: vehicle.customerId,
      vehicleId: vehicle.id,
      packagesPrice,
      price: charged(packagesPrice + labour, { discount, hasIVA: true, ivaRATE: 16 }),
      ...fields,
    })
    for (const repair of repairs) add('ServicePackage', { serviceId: order.id, ...repair })
    return order
  }
  const battery = repair('Cambio de batería', stocked(part.battery), labour('Instalación de batería', 100, 30))

  past(17, '12:20', () => {
    const rejected = quote(cars.crv, [battery])
    change('Service', rejected, { authorized: false, reasonForRejection: 0 })
    name({ rejected })
  })
  past(4, '13:00', () => {
    const approved = quote(cars.anaCar, [battery, repair('Alineación', labour('Alineación y balanceo', 480, 120))])
    // The quote was added without a number; it takes the workshop's next one here, from the
    // counter that receptions and sales also use.
    const { id, price } = change('Service', approved, { no_order: number() })
    // Read back from the world because both calls below need the ids the packages got when they
    // were added.
    const repairs = world.having('ServicePackage', 'serviceId', id)
    call('Service.updateStatus', id, {
      id,
      authorized: true,
      price,
      packsAprroved: repairs.map((repair) => repair.id),
      packsRejected: [],
      authorizationSignature: 'firma-ana',
    })
    call('Service.updateStock', id, { servicePackages: repairs.map((repair) => ({ ...repair, toEdit: true })) })
    name({ approved })
  })
  past(1, '13:10', () => {
    const wipers = repair('Limpiaparabrisas', bought('Par de plumas', 60, 100))
    const lights = repair('Luces', labour('Ajuste de luces', 80, 20))
    const settings = { filesPrefix: 'a1b2c3d4', labour: 150, discount: { rate: 10 } }
    name({ quote: quote(cars.jetta, [wipers, lights], settings) })
  })
}

/** Quotes apart from any order. */
function seedQuoteRecords({ books, cars, part }: Shop, orders: Orders) {
  const { add, change, call, past, name } = books

  // The price is reckoned with no discount and 16 % tax, so repairs worth 1000 cost 1160. A
  // discount or tax rate in `fields` would be stored but would not change that sum.
  function record(fields: Partial<Budget>, repairs: (Partial<BasePackage> & { customerApproval?: boolean })[]) {
    const settings = { discount: { rate: 0 }, hasIVA: true, ivaRATE: 16 }
    const budget = add('Budget', { ...settings, price: charged(sumOf(repairs), settings), ...fields })
    for (const repair of repairs) add('BudgetPackage', { ...repair, budgetId: budget.id })
    return budget
  }
  // Renames the vehicle's id, so that spreading the result into a budget doesn't pass it off as
  // the budget's own.
  const of = ({ id: vehicleId, customerId }: { id: number; customerId: number }) => ({ vehicleId, customerId })
  const hoses = (price: number) => repair('Mangueras de freno', bought('Manguera', price / 2, price, 2))

  past(16, '11:00', () => record({ ...of(cars.mazda), validityDays: 15, status: 2 }, [hoses(450)]))
  past(9, '11:00', () => {
    const approved = { ...repair('Limpieza de frenos', labour('Limpieza de frenos', 100, 30)), customerApproval: true }
    const refused = { ...repair('Rotación', labour('Rotación de llantas', 50, 20)), customerApproval: false }
    // The price counts the refused repair too, since sumOf doesn't look at customerApproval.
    const answeredBudget = record(of(cars.anaCar), [approved, refused])
    change('Budget', answeredBudget, { status: 1, authorizationSignature: 'firma-ana' })
    name({ answeredBudget })
  })
  past(5, '11:00', () => {
    const timing = repair('Distribución', stocked(part.timingKit), labour('Cambio de kit de distribución', 2400, 600))
    const budget = record({ ...of(cars.aveo), validityDays: 10 }, [timing, hoses(225)])
    // Both alternatives hold the id of the first budget, which therefore has to be added before
    // them.
    const alternative = { ...of(cars.aveo), masterBudgetId: budget.id }
    record(alternative, [timing])
    record(alternative, [timing, hoses(150)])
    name({ budget })
  })
  past(1, '09:30', () => {
    const { id: serviceId, vehicleId, customerId } = orders.suggested()
    const repairs = (call('Package.getBasePackages', '') as BasePackage[]).slice(0, 2)
    // Added without record: the price is the bare sum of the packages, and no tax or discount
    // settings are stored.
    const budget = add('Budget', { serviceId, vehicleId, customerId, price: sumOf(repairs) })
    for (const repair of repairs) add('BudgetPackage', { ...repair, budgetId: budget.id })
  })
}

export function seedQuotes(shop: Shop, orders: Orders, work: Workshop) {
  seedOrderQuotes(shop, work)
  seedQuoteRecords(shop, orders)
}
