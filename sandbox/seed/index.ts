import type { Files } from '../files'
import type { World } from '../world'
import { PASSWORD, seedAccounts } from './accounts'
import { ago, booksOf, Diary } from './books'
import { seedCustomers } from './customers'
import { seedParts } from './inventory'
import { seedMoney, seedStaff } from './money'
import { seedOrders } from './orders'
import { seedSettings } from './settings'
import { seedShared } from './shared'
import { workshop } from './work'

export { PASSWORD }

/** The main workshop, with two months of work behind it. */
function seedOwner(diary: Diary) {
  const { world } = diary
  const books = booksOf(diary, 'owner')
  const shop = world.at(ago(world, 55), () => {
    seedSettings(books)
    return { books, ...seedCustomers(books), ...seedParts(books), ...seedStaff(books) }
  })
  const orders = seedOrders(shop, workshop(books, { bank: shop.bank, firstNumber: 12 }))
  seedMoney(books, shop)
  diary.play()
  void orders
}

/** The demo workshops, as of today. Answers the names that tests use instead of ids. */
export function seed(world: World, files: Files) {
  // Nobody is told of what happened before he came.
  const { emit } = world
  world.emit = () => {}
  seedShared(world)
  seedAccounts(world)
  seedOwner(new Diary(world, files))
  world.emit = emit
  world.outbox = []

  const accounts = Object.entries(world.accounts).map(([name, id]) => {
    const { email } = world.get('Company', id)!
    return [name, { id, email, password: PASSWORD, token: world.newToken(id) }] as const
  })
  return { accounts: Object.fromEntries(accounts), records: world.records }
}
