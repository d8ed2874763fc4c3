/*
 * Seeds the parts marketplace and the workshop's orders in it. Suppliers and their products go
 * into the world at once, while orders and their items belong to the workshop's books and are
 * written on their own days. Before the orders, one of the workshop's providers is linked to the
 * first supplier, and each order holds both ids.
 */
import type { Order } from '../../api/models/inventory'
import type { Shop } from './orders'

const catalogues = {
  'Distribuidora Pacífico': [
    ['DP-100', 'Filtro de aceite universal', 70, 95],
    ['DP-210', 'Balata cerámica delantera', 390, 520],
    ['DP-330', 'Banda dentada', 240, 330],
  ],
  'Mayoreo Automotriz del Bajío': [
    ['MB-014', 'Aceite sintético 5W-30, caja con 12', 1150, 1480],
    ['MB-027', 'Anticongelante, garrafa de 20 L', 980, 1260],
  ],
} satisfies Record<string, [sku: string, name: string, cost: number, price: number][]>

/** Days ago and status: one order in each. */
const orders: [days: number, status: number, rest?: Partial<Order>][] = [
  [48, 6, { shipper: 'Paquetería Norte', guideNumber: 'PN-448210' }],
  [36, 30],
  [9, 5, { shipper: 'Paquetería Norte', guideNumber: 'PN-451977' }],
  [7, 4],
  [5, 3],
  [3, 2],
  [2, 1],
  [0, 0],
]

/** The parts marketplace: suppliers with their products, and what the workshop has ordered there. */
export function seedSuppliers({ books, provider }: Shop) {
  const { world, add, change, past } = books
  // Both suppliers are made, but just the first is kept for the orders; putting another catalogue
  // first would change what they contain.
  const [supplier] = Object.entries(catalogues).map(([name, products], at) => {
    const made = world.insert('Supplier', { name, email: `pedidos${at + 1}@example.com`, phone: `(555)970-110${at}` })
    for (const [sku, name, cost, price] of products)
      world.insert('Product', {
        supplierId: made.id,
        sku,
        name,
        cost,
        price,
        description: name,
        measure: 'Pza',
        original: true,
        guarantee: 30,
      })
    return made
  })
  const { id: supplierId } = supplier!
  // The provider already exists, so it is changed; the record that comes back supplies the id for
  // the orders.
  const { id: providerId } = change('Provider', provider.hidalgo, { supplierId })

  for (const [days, status, rest] of orders)
    past(days, '16:00', () => {
      const products = world.having('Product', 'supplierId', supplierId).slice(0, 2)
      // Below status 2 the order has no price: spreading `false` adds no key at all. Its items are
      // then marked as not selected.
      const quoted = status >= 2
      const price = products.reduce((sum, product) => sum + product.cost * 4, 0)
      const { id: orderId } = add('Order', { providerId, supplierId, status, ...(quoted && { price }), ...rest })
      for (const { id: productId, name: concept, price: unitPrice, guarantee } of products) {
        const about = { orderId, productId, supplierId, concept, guarantee }
        add('OrderItem', { ...about, unitPrice, quantity: 4, taxes: 0, total: unitPrice * 4, Selected: quoted })
      }
    })
}
