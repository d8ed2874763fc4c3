import { ApiError, quietly } from '@api/http'
import { Company } from '@api/models/accounts'
import { Transfer, TransferItems } from '@api/models/inventory'
import { isSame } from '@/core/screen/draft'
import { allOf, type Relation, type Steps } from '@/core/screen/steps'
import { movedOn, readPending } from './moves'
import type { Line } from './useGoods'

/** Who sends, and who receives. */
export interface Places {
  id?: number
  workshopSendId?: number
  workshopReceiveId?: number
}

/** Nothing if the answer that got lost was to a creation that never arrived. */
const find = (code: string) =>
  quietly(() => Transfer.findByCode({ code })).catch((error: unknown) => {
    if (error instanceof ApiError && error.status === 404) return undefined
    throw error
  })

/** What differs from the record as it stands. */
const changesOf = <T extends object>(fields: T, record: object): Partial<T> =>
  Object.fromEntries(
    Object.entries(fields).filter(([name, value]) => !isSame(value, record[name as keyof typeof record])),
  ) as Partial<T>

/**
 * Saves a transfer with its lines, as often as it takes. Of a stored one only what was changed here goes out, and only
 * as long as it waits for its sending.
 */
export function transferSaver(code: string, stored?: Transfer) {
  let id = stored?.id
  /** Whose stock the lines are from. */
  let sender = stored?.workshopSendId
  /** The lines of this transfer: they are read with it, and changed in the account that sends it. */
  const items: Relation<TransferItems> = Object.assign(
    async () => (await Transfer.findByCode({ code })).transferItems ?? [],
    {
      ...Company.transferItems,
      createMany: (lines: Partial<TransferItems>[]) =>
        stored ? Company.transferItems.createMany({ id: sender }, lines) : TransferItems.createMany(lines),
      updateById: ({ fk }: { fk: number }, changes: Partial<TransferItems>) =>
        Company.transferItems.updateById({ id: sender, fk }, changes),
      destroyById: ({ fk }: { fk: number }) => Company.transferItems.destroyById({ id: sender, fk }),
    },
  )

  return async function save(places: Places, lines: Line[], steps: Steps) {
    const head = { ...places, companyId: places.workshopSendId }
    const transfer =
      id === undefined
        ? await steps.once(
            'transfer',
            () => Transfer.create({ ...head, filesPrefix: code, serviceType: 2 }),
            () => find(code),
          )
        : await readPending(code)
    id = transfer.id
    sender = transfer.workshopSendId
    // The lines were picked from the stock of the one who sent it then.
    if (stored && !places.workshopSendId && sender !== stored.workshopSendId) throw movedOn()

    const there = new Map(transfer.transferItems?.map((item) => [item.id, item]))
    const inPlace = lines.filter((line) => line.id && there.has(line.id))
    const takenOut = inPlace.filter(({ toDelete }) => toDelete)
    await allOf(takenOut, (line) => items.destroyById({ fk: line.id! }))
    const moved = changesOf(places.workshopSendId ? head : places, transfer)
    if (Object.keys(moved).length) await Transfer.updateTransfer({ id, transferParams: moved })
    sender = places.workshopSendId ?? sender

    const fieldsOf = ({ id: _, toEdit: __, toDelete: ___, ...line }: Line) => ({
      ...line,
      transferId: id,
      companyId: sender,
    })
    const edited = inPlace.filter(({ toEdit, toDelete }) => toEdit && !toDelete)
    await allOf(edited, (line) => items.updateById({ fk: line.id! }, changesOf(fieldsOf(line), there.get(line.id!)!)))
    const added = lines.filter(
      (line) => line.name && !line.toDelete && (!line.id || (line.toEdit && !inPlace.includes(line))),
    )
    await steps.storeAll(items, added, fieldsOf)
  }
}
