import type { Company } from '@api/models/accounts'
import type { Transfer } from '@api/models/inventory'

export interface Row extends Transfer {
  sender: string
  receiver: string
  /** What it brings, a line for each part. */
  goods: string
}

/** The transfers read and those that came with the accounts of the group, each once, with the names of both sides. */
export function rowsOf(transfers: Transfer[], accounts: Company[]): Row[] {
  const names = new Map(accounts.map(({ id, companyName }) => [id, companyName ?? '']))
  const all = [...transfers, ...accounts.flatMap((account) => account.transfers ?? [])]
  const each = new Map(all.map((transfer) => [transfer.id, transfer]))
  return [...each.values()]
    .filter(({ deleted }) => !deleted)
    .map((transfer) => ({
      ...transfer,
      sender: names.get(transfer.workshopSendId) ?? '',
      receiver: names.get(transfer.workshopReceiveId) ?? '',
      goods: (transfer.transferItems ?? [])
        .map(({ name, quantity, measure = '' }) => `${name}: ${quantity} ${measure}`.trim())
        .join('\n'),
    }))
}
