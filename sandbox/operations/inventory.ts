import type { RecordOf } from '../../api/resource'
import { view } from '../query'
import { change, create } from '../records'
import type { Caller } from '../rules'
import { adjustStock } from '../rules/inventory'
import { moveStock, returnLine } from '../rules/stock'
import { Refusal, type Row, type World } from '../world'
import type { Operations } from './index'

type Part = RecordOf<'Part'>
type Transfer = RecordOf<'Transfer'>
/** Kept by the server alone: the line has left the sender, and has reached the receiver. */
type TransferLine = RecordOf<'TransferItems'> & { _sent?: boolean; _arrived?: boolean }

function find<T>(found: T | undefined, what: string): T {
  if (!found) throw new Refusal(404, `No such ${what}`)
  return found
}
const transfer = (world: World, by: Caller | undefined, id: unknown) => {
  const found = find(world.get('Transfer', id), 'transfer')
  if (by && ![found.workshopSendId, found.workshopReceiveId, found.companyId].some((one) => by.group.has(one)))
    throw new Refusal(403, 'This transfer belongs to others')
  return found
}
const answer = (world: World, found: Transfer, include?: string) =>
  view(world, 'Transfer', found as unknown as Row, { include })

/** The receiver's part with the same SKU, else a copy of the sender's without any stock. */
function receiversPart(world: World, by: Caller | undefined, line: TransferLine, companyId: number): Part {
  const sent = world.get('Part', line.partId)
  const sku = line.sku || sent?.sku
  const known = world.having('Part', 'companyId', companyId).find((part) => !part.deleted && sku && part.sku === sku)
  const { stock: _, partbrandId: __, providerId: ___, ...fields } = sent ?? { stock: 0, name: line.name, sku }
  return known ?? create(world, 'Part', fields, by, { companyId })
}

export const inventory: Operations = {
  'Part.checkStock': {
    run: ({ world, body }) => ({
      data: [body.partsId].flat().map((id) => ({ inStock: Number(world.get('Part', id)?.stock ?? 0) > 0 })),
    }),
  },
  'Part.updateBySKU': {
    run: ({ world, by, body }) => {
      const line = find(world.get('TransferItems', body.data?.id) as TransferLine | undefined, 'line')
      const { workshopReceiveId, filesPrefix, id } = transfer(world, by, line.transferId)
      if (line._arrived) return
      world.set('TransferItems', line, { _arrived: true } as Partial<TransferLine>)
      const part = receiversPart(world, by, line, workshopReceiveId)
      moveStock(world, {
        part,
        quantity: Number(line.quantity),
        movementType: 5,
        document: { id },
        folio: filesPrefix,
        by,
      })
    },
  },
  'Part.updateStock': {
    run: ({ world, by, body }) => {
      for (const { id, partId, quantity } of body as { id: number; partId?: number; quantity: number }[]) {
        const part = world.get('Part', id)
        // The credit memo writes its own rows of the kardex.
        if (part) world.set('Part', part, { stock: Number(part.stock ?? 0) + Number(quantity) })
        else if (partId) returnLine(world, id, Number(quantity), by)
      }
    },
  },
  'Stockentry.createAndLink': {
    run: ({ world, by, body }) =>
      (body.data as (RecordOf<'Stockentry'> & { service_parts_ids?: number[] })[]).map((sent) => {
        const { service_parts_ids = [], ...fields } = sent
        const companyId = world.get('Invoice', sent.invoiceId)?.companyId ?? by!.dataAccount
        const entry =
          world
            .having('Stockentry', 'invoiceId', sent.invoiceId)
            .find((one) => one.partId === Number(sent.partId) && !one.deleted) ??
          create(world, 'Stockentry', fields, by, { companyId })
        for (const id of service_parts_ids) {
          const line = world.get('Service_parts', id)
          if (line) world.set('Service_parts', line, { stockentryId: entry.id, invoiceId: entry.invoiceId })
        }
        return view(world, 'Stockentry', entry as unknown as Row, { include: 'service_parts' })
      }),
  },
  'Transfer.findByCode': {
    run: ({ world, by, body }) => {
      const found = world.all('Transfer').find((one) => one.filesPrefix === body.code && !one.deleted)
      return answer(world, transfer(world, by, found?.id), 'transferItems')
    },
  },
  'Transfer.updateTransfer': {
    run: ({ world, by, body }) => {
      const found = transfer(world, by, body.id)
      return answer(world, change(world, 'Transfer', found, body.transferParams ?? {}, by))
    },
  },
  'Transfer.updateStock': {
    run: ({ world, by, params }) => {
      const { id, filesPrefix } = transfer(world, by, params.id)
      for (const line of world.having('TransferItems', 'transferId', id) as TransferLine[]) {
        const part = world.get('Part', line.partId)
        if (!part || line._sent) continue
        world.set('TransferItems', line, { _sent: true } as Partial<TransferLine>)
        moveStock(world, {
          part,
          quantity: Number(line.quantity),
          movementType: 3,
          document: { id },
          folio: filesPrefix,
          by,
        })
      }
    },
  },
  'Transfer.createShippingOrder': {
    run: ({ world, by, body }) => {
      const { transferId, companyId, customerId: receiverId, serviceMasters = [], ...order } = body.data
      const found = transfer(world, by, transferId)
      if (found.saleId) return { saleId: found.saleId, invoiceId: found.invoiceId }
      const [sender, receiver] = [companyId, receiverId].map((id) => find(world.get('Company', id), 'account'))
      const name = receiver!.companyName || receiver!.email
      const customers = world.having('CompaniesCustomers', 'companyId', sender!.id)
      const known = customers.map((link) => world.get('Customer', link.customerId)).find((one) => one?.name === name)
      const customer = known ?? create(world, 'Customer', { name }, by, { companyId: sender!.id })
      if (!known) create(world, 'CompaniesCustomers', {}, by, { companyId: sender!.id, customerId: customer.id })
      const sale = create(world, 'Service', { ...order, serviceType: 1 }, by, {
        companyId: sender!.id,
        customerId: customer.id,
      })
      for (const line of serviceMasters)
        create(world, 'Service_masters', line, by, { companyId: sender!.id, serviceId: sale.id })
      const bill = {
        invoiceNumber: sale.filesPrefix,
        date: world.now().toISOString(),
        total: sale.price,
        hasBill: true,
      }
      const invoice = create(world, 'Invoice', bill, by, { companyId: receiver!.id })
      world.set('Transfer', found, { saleId: sale.id, invoiceId: invoice.id })
      return { saleId: sale.id, invoiceId: invoice.id }
    },
  },
  'ProductCount.adjustInventory': {
    run: ({ world, by, params, body }) => {
      const lines = world.having('ProductCountItem', 'productCountId', Number(params.id))
      for (const line of lines) {
        if (line.adjustment || (body.partId && line.id !== Number(body.partId))) continue
        const part = world.get('Part', line.partId)
        if (part) adjustStock(world, part, Number(line.quantity), by)
        world.set('ProductCountItem', line, { adjustment: true })
      }
    },
  },
}
