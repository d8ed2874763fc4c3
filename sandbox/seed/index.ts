import type { Files } from '../files'
import type { World } from '../world'
import { PASSWORD, seedAccounts } from './accounts'
import { ago, booksOf, Diary } from './books'
import { seedCalendar } from './calendar'
import { seedCatalogues } from './catalogues'
import { seedCustomers } from './customers'
import { seedDaily } from './daily'
import { seedParts } from './inventory'
import { seedMoney, seedStaff } from './money'
import { seedOrders, type Shop } from './orders'
import { seedAccounting, seedBranch, seedPartner, seedStrictInventory } from './others'
import { seedPurchases } from './purchases'
import { seedQuotes } from './quotes'
import { seedRegisters } from './registers'
import { seedSales } from './sales'
import { seedSettings } from './settings'
import { seedShared } from './shared'
import { seedSuppliers } from './suppliers'
import { seedCount, seedTransfers } from './transfers'
import { workshop } from './work'

export { PASSWORD }

/** The main workshop and its branch, with two months of work behind them. */
function seedOwner(diary: Diary) {
  const books = booksOf(diary, 'owner')
  seedSettings(books)
  const shop: Shop = { books, ...seedCustomers(books), ...seedParts(books), ...seedStaff(books) }
  const work = workshop(books, { bank: shop.bank, firstNumber: 15 })

  const orders = seedOrders(shop, work)
  seedDaily(shop, work)
  const sales = seedSales(shop, work)
  seedQuotes(shop, orders, work)
  seedCalendar(shop, orders)
  seedCatalogues(books, shop)
  seedPurchases(shop, orders)
  seedSuppliers(shop)
  seedRegisters(shop, work)
  seedMoney(shop, orders, sales)

  const branch = seedBranch(diary, shop)
  seedTransfers(shop, branch.books, branch.parts)
  seedCount(shop)
}

/** The demo workshops, as of today. Answers the names that tests use instead of ids. */
export function seed(world: World, files: Files) {
  const { emit } = world
  // Open screens are told of what happens now, not of this past.
  world.emit = () => {}
  world.at(world.now(), () => {
    seedShared(world)
    seedAccounts(world)
    const diary = new Diary(world, files)
    // They had all been here for some time before the first page of the diary.
    world.at(ago(diary.today, 55), () => {
      seedOwner(diary)
      seedStrictInventory(diary)
      seedPartner(diary)
      seedAccounting(diary)
    })
    diary.play()
  })
  world.outbox = []
  world.emit = emit

  const accounts = Object.entries(world.accounts).map(([name, id]) => {
    const { email } = world.get('Company', id)!
    return [name, { id, email, password: PASSWORD, token: world.newToken(id) }] as const
  })
  return { accounts: Object.fromEntries(accounts), records: world.records }
}
