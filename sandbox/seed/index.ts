import type { World } from '../world'
import { PASSWORD, seedAccounts } from './accounts'

export { PASSWORD }

/** The demo workshops, as of today. Answers the names that tests use instead of ids. */
export function seed(world: World) {
  seedAccounts(world)
  const accounts = Object.entries(world.accounts).map(([name, id]) => {
    const { email } = world.get('Company', id)!
    return [name, { id, email, password: PASSWORD, token: world.newToken(id) }] as const
  })
  return { accounts: Object.fromEntries(accounts), records: world.records }
}
