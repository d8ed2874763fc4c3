/*
 * Searches customers, vehicles, parts or labour of an account by plain words. The account leads to
 * the owner of the records, the words are compared with a fixed set of fields per type, and
 * matches are shaped by view. For parts, the main company's default catalogue is added after the
 * own ones.
 */
import { checkQuery, related, view } from '../query'
import type { Row } from '../world'
import { Refusal } from '../world'
import type { Context } from './index'

const fields = {
  customer: ['name', 'lastname', 'alias', 'email', 'cellphone', 'companyName'],
  vehicle: ['brand', 'subbrand', 'plates', 'vin', 'alias'],
  part: ['name', 'sku', 'barCode'],
  master: ['name', 'description'],
}
const relations = { customer: 'customers', vehicle: 'vehicles', part: 'parts', master: 'masters' }

/** The live records in which every word occurs. */
export function search({ world, params }: Context): { results: unknown[] } {
  const type = params.type as keyof typeof fields
  const account = world.get('Company', params.id)
  // Object.hasOwn keeps inherited names such as 'constructor' from passing as a type.
  if (!account || !Object.hasOwn(fields, type)) throw new Refusal(400, 'Search what, and where?')
  const owner = world.get('Company', account.companyId) ?? account

  // All but labour comes escaped for a regular expression; here plain text is compared.
  const plain = (word: string) => (type === 'master' ? word : word.replaceAll('\\', '')).toLowerCase().trim()
  // Without words, every() below is true for each live record, so an empty search lists the first
  // ones.
  const words = [params.filter ?? []].flat().map(plain).filter(Boolean)
  // Words may match in different fields: 'ana ruiz' finds name Ana with lastname Ruiz.
  const found = (row: Row) =>
    !row.deleted &&
    words.every((word) =>
      fields[type].some((field) =>
        String(row[field] ?? '')
          .toLowerCase()
          .includes(word),
      ),
    )

  const { model, rows } = related(world, 'Company', owner, relations[type])
  const include = [params.include ?? []].flat().filter(Boolean)
  checkQuery(model, { include })
  const results = rows
    .filter(found)
    .slice(0, 50)
    .map((row) => view(world, model, row, { include }))
  if (type === 'part' && params.searchIn !== 'stockOnly') {
    const main = world.get('Company', owner.masterCompanyId) ?? owner
    const catalogue = related(world, 'Company', main, 'defaultParts').rows
    for (const row of catalogue.filter(found)) results.push({ ...view(world, 'DefaultPart', row), isDefault: true })
  }
  // The limit applies again to both lists together, so 50 own parts leave no room for the
  // catalogue.
  return { results: results.slice(0, 50) }
}
