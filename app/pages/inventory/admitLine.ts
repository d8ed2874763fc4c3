import { Company } from '@api/models/accounts'
import type { Stockentry } from '@api/models/inventory'

/** A purchased part has arrived. The server adds it to the stock, once however often this is sent. */
export const admitLine = ({ id }: Pick<Stockentry, 'id'>) =>
  Company.stockentries.updateById({ fk: id }, { isInTransit: false })
