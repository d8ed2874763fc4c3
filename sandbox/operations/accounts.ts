/*
 * Signs accounts in and out, resets passwords, and runs the tasks of a whole workshop: finding
 * accounts, listing the vehicles on the floor, importing CSV files, correcting a bank balance and
 * clearing demo records. Each operation takes what it needs from the context and reads or writes
 * the shared world. Open operations run without a caller, so they must not read `by`. Code that
 * writes straight to tokens, links or the outbox calls onChange itself afterwards, while records
 * go through create, change, remove or world.set.
 */
import { randomBytes } from 'node:crypto'
import type { FastifyReply } from 'fastify'
import { dataAccount, hasPassword, login, reach, setPassword } from '../access'
import { csvRows } from '../csv'
import { view } from '../query'
import { change, create, remove } from '../records'
import { moveMoney } from '../rules/money'
import { Refusal } from '../world'
import type { Context, Operations } from './index'
import { search } from './search'

/** The address of the page that asked, so that links in messages open the same application. */
export const pageOf = (reply: FastifyReply) => `${reply.request.headers.origin ?? ''}/#`

/** The link with which somebody sets a new password. */
function sendReset({ world, body, reply }: Context, model: 'Company' | 'CustomerApp', page: string) {
  // A missing address becomes an empty string, which the search below refuses to match, even
  // against an account whose email is empty.
  const email = String(body.email ?? '').toLowerCase()
  const found = (world.all(model) as { id: number; email?: string; deleted?: boolean }[]).find(
    (one) => email && one.email?.toLowerCase() === email && !one.deleted,
  )
  if (!found) return { exists: false }
  const token = randomBytes(20).toString('hex')
  // The token leads to the id alone, not to the model. The page in the link is what tells a
  // workshop's reset from a customer's.
  world.links[token] = found.id
  const link = `${pageOf(reply)}/${page}/${found.id}/${token}`
  world.outbox.push({ kind: 'reset', to: found.email, channels: ['email'], link, at: world.now().toISOString() })
  // Links and outbox were written directly, so the change is announced once, after both are in
  // place.
  world.onChange()
  return { exists: true }
}

/** The rows of the file that the caller's account names. */
async function imported({ files, by }: Context, name?: string) {
  // A missing name and a file that cannot be found end in the same refusal. A file that exists but
  // is empty passes, since a Buffer without bytes is still truthy.
  const content = name && (await files.read(name))
  if (!by || !content) throw new Refusal(400, 'There is no file to import')
  return csvRows(content.toString('utf8'))
}

/** People write 1,250.00 and $80. */
const number = (typed = '') => Number(typed.replace(/[$,\s]/g, ''))

export const accounts: Operations = {
  'Company.login': {
    open: true,
    run: ({ world, body }) => {
      const found = login(world, body)
      // Here `id` is the new token and `userId` the account; mixing them up would break the calls
      // that follow the login.
      return { id: world.newToken(found.id), userId: found.id, user: view(world, 'Company', found) }
    },
  },
  'Company.logout': {
    run: ({ world, by }) => {
      // Only the token of this request goes; other sessions of the same account keep theirs.
      delete world.tokens[by!.token]
      world.onChange()
    },
  },
  'Company.changePassword': {
    run: ({ world, by, body }) => {
      // The old password is checked before the new one is looked at, and nothing is stored until
      // both checks have passed.
      if (!hasPassword(world, by!.account.id, body.oldPassword)) throw new Refusal(400, 'Invalid current password')
      if (typeof body.newPassword !== 'string' || !body.newPassword)
        throw new Refusal(400, 'The new password is missing')
      setPassword(world, by!.account.id, body.newPassword)
    },
  },
  'Company.current': { run: ({ world, by }) => view(world, 'Company', by!.account) },
  'Company.forgotPassword': { open: true, run: (context) => sendReset(context, 'Company', 'resetPassword') },
  'CustomerApp.forgotPassword': {
    open: true,
    run: (context) => sendReset(context, 'CustomerApp', 'customerResetPassword'),
  },
  'Company.loginAs': {
    run: (context) => {
      const { world, by, params } = context
      const branch = reach(context, 'Company', params.id)
      // Being able to reach the account is not enough: it must name the caller's data account as
      // its master. The token issued below then belongs to the branch itself.
      if (branch.masterCompanyId !== dataAccount(by!.account)) throw new Refusal(403, 'Not a branch of this account')
      const accessToken = { id: world.newToken(branch.id), userId: branch.id }
      return { accessToken, user: view(world, 'Company', branch) }
    },
  },
  'Company.findByEmailUsername': {
    run: ({ world, body }) => {
      const wanted = String(body.field ?? '').toLowerCase()
      // An account without an email or username gives undefined here, which never equals the
      // wanted text.
      const same = (text?: string) => text?.toLowerCase() === wanted
      const companies = world
        .all('Company')
        .filter((one) => !one.deleted && (same(one.email) || same(one.username)))
        .map(({ id, email, username }) => ({ id, email, username }))
      return { companies }
    },
  },
  'Company.findByString': { run: (context) => search(context) },
  'Company.vehiclesOnFloor': {
    run: ({ world, params }) => {
      // Leaves out sales (serviceType 1), deleted orders and those with status -1, 4 or 5; what
      // remains counts as being on the floor.
      const onFloor = world
        .having('Service', 'companyId', Number(params.id))
        .filter((order) => order.serviceType !== 1 && !order.deleted && ![-1, 4, 5].includes(order.status))
      // The Set lists a vehicle once however many orders it has: orders for vehicles 7, 7 and 9
      // give two entries, the first with two services, oldest first. Returning an empty array from
      // flatMap drops a vehicle that is missing or deleted.
      return [...new Set(onFloor.map((order) => order.vehicleId))].flatMap((id) => {
        const vehicle = world.get('Vehicle', id)
        if (!vehicle || vehicle.deleted) return []
        const services = onFloor
          .filter((order) => order.vehicleId === id)
          .sort((a, b) => Date.parse(String(a.date)) - Date.parse(String(b.date)))
          .map((order) => view(world, 'Service', order))
        return [{ ...view(world, 'Vehicle', vehicle, { include: 'customer' }), services }]
      })
    },
  },
  'Company.editServiceStatus': { run: () => undefined },
  'Company.importMasters': {
    run: async (context) => {
      const { world, by, params } = context
      const file = by!.account.csvMastersFile
      const companyId = Number(params.id)
      // Columns are read by position, with price before cost. An empty or missing number becomes
      // 0, and "1,250.00" becomes 1250.
      for (const [description, price, cost, flatRate] of await imported(context, file?.uuid))
        create(
          world,
          'Master',
          { name: description, description, price: number(price), cost: number(cost), flatRate: number(flatRate) },
          by,
          { companyId },
        )
      // Marked as processed only after the last row, so an import that fails halfway does not look
      // finished. The file is surely there by now, because `imported` throws without a uuid.
      world.set('Company', by!.account, { csvMastersFile: { ...file!, processed: true } })
    },
  },
  'Company.importCustomers': {
    run: async (context) => {
      const { world, by, params } = context
      const companyId = Number(params.id)
      for (const [name, lastname, email, cellphone] of await imported(context, by!.account.csvCustomersFile)) {
        const customer = create(world, 'Customer', { name, lastname, email, cellphone }, by, { companyId })
        // The customer is tied to the workshop by this separate link, which needs the id of the
        // customer just created.
        create(world, 'CompaniesCustomers', {}, by, { companyId, customerId: customer.id })
      }
    },
  },
  'Company.importProducts': {
    run: async (context) => {
      const { world, by, params } = context
      const companyId = Number(params.id)
      // Here cost stands before price, the reverse of the masters file.
      for (const [name, sku, stock, cost, price] of await imported(context, by!.account.csvPartsFile)) {
        const fields = { name, sku, stock: number(stock), cost: number(cost), price: number(price), updateKardex: true }
        // A row updates the part of this workshop that has the same SKU. Without a SKU nothing can
        // match, so the row creates a new part.
        const known = world
          .having('Part', 'companyId', companyId)
          .find((part) => sku && part.sku === sku && !part.deleted)
        if (known) change(world, 'Part', known, fields, by)
        else create(world, 'Part', fields, by, { companyId })
      }
    },
  },
  'Company.updateBalanceAccount': {
    run: (context) => {
      const { world, by, body } = context
      const bank = reach(context, 'Bank', body.bankId)
      // The new balance is not written over the old one but booked as a movement of the
      // difference. From 500 to 380 the difference is -120, which gives type 16, `out` true and an
      // amount of 120.
      const difference = Number(body.newBalance) - Number(bank.balance ?? 0)
      // Checked before the bank is renamed, so a refused balance leaves the name as it was too.
      if (!Number.isFinite(difference)) throw new Refusal(400, 'The balance is not a number')
      if (body.nameBank) world.set('Bank', bank, { name: body.nameBank })
      // An unchanged balance needs no movement, yet the new name above has been saved.
      if (difference === 0) return
      const out = difference < 0
      const movement = { bankId: bank.id, transactionType: out ? 16 : 15, out, amount: Math.abs(difference) }
      moveMoney(world, movement, by)
    },
  },
  'Company.clearDemoData': {
    run: ({ world, by }) => {
      // Takes demo customers of the caller's group only. Their appointments, orders, vehicles and
      // links go first, since these are found through the customer's id.
      for (const customer of world.all('Customer').filter((one) => one.isDemo && by!.group.has(one.companyId))) {
        for (const model of ['Appointment', 'Service', 'Vehicle', 'CompaniesCustomers'] as const)
          for (const record of world.having(model, 'customerId', customer.id)) remove(world, model, record, by)
        remove(world, 'Customer', customer, by)
      }
    },
  },
}
