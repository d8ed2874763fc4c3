import { Company } from '@api/models/accounts'
import { TokenStore } from '@api/session'
import { currentUser } from './session'

interface Options {
  /** Whose records; the login's own unless given, for parts the main account's. */
  account?: number | null
  /** Relations that come along with customers and vehicles. */
  include?: string[]
  /** Only parts that are in stock. */
  stockOnly?: boolean
}

/** The server takes the words of all but labour for patterns. */
const escape = (word: unknown) => String(word).replace(/[-[\]/{}()*+?.\\^$|]/g, '\\$&')

export const searchService = {
  /** The records in which every word occurs. */
  async search<T extends 'customer' | 'vehicle' | 'part' | 'master'>(
    type: T,
    words: string[],
    { account, include, stockOnly }: Options = {},
  ) {
    const { results } = await Company.findByString({
      id: (account || (type === 'part' ? currentUser.masterCompanyId : TokenStore.currentUserId)) ?? 0,
      type,
      filter: type === 'master' ? words : words.map(escape),
      include,
      searchIn: stockOnly ? 'stockOnly' : undefined,
    })
    return results
  },
}
