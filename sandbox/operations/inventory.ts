/*
 * Moves parts between workshops and keeps their stock in step with transfers, returns, purchases
 * and counts. A transfer takes stock from the sender and adds it to the receiver in separate
 * operations, and a shipping order turns it into a sale on one side and an invoice on the other.
 * Several steps may be asked for twice, so flags on the lines and ids on the transfer record what
 * has been done. Records are mostly looked up through `reach` or checked against the caller's
 * group before they are changed.
 */
import type { RecordOf } from '../../api/resource'
import { reach } from '../access'
import { view } from '../query'
import { change, create } from '../records'
import type { Caller } from '../rules'
import { adjustStock } from '../rules/inventory'
import { moveStock, returnLine } from '../rules/stock'
import type { World } from '../world'
import type { Operations } from './index'

type Part = RecordOf<'Part'>
type Transfer = RecordOf<'Transfer'>
/** Kept by the server alone: the line has left the sender, and has reached the receiver. */
type TransferLine = RecordOf<'TransferItems'> & { _sent?: boolean; _arrived?: boolean }

const answer = (world: World, found: Transfer, include?: string) => view(world, 'Transfer', found, { include })

/** The receiver's part with the same SKU, else a copy of the sender's without any stock. */
function receiversPart(world: World, by: Caller | undefined, line: TransferLine, companyId: number): Part {
  const sent = world.get('Part', line.partId)
  const sku = line.sku || sent?.sku
  // Without a SKU nothing matches, and the receiver gets a new part.
  const known = world.having('Part', 'companyId', companyId).find((part) => !part.deleted && sku && part.sku === sku)
  if (known) return known
  // Brands, providers, families and discounts are the sender's own.
  const own = { stock: 0, partbrandId: null, providerId: null, partFamilyId: null, posDiscountId: null }
  // Order matters: the sender's fields replace the line's name and SKU, which serve when the
  // sender's part is gone, and `own` comes last so that the sender's stock and links are not
  // copied.
  return create(world, 'Part', { name: line.name, sku, ...sent, ...own }, by, { companyId })
}

export const inventory: Operations = {
  'Part.checkStock': {
    // Accepts one id or a list, thanks to `flat`. An unknown part counts as out of stock.
    run: ({ world, body }) => ({
      data: [body.partsId].flat().map((id) => ({ inStock: Number(world.get('Part', id)?.stock ?? 0) > 0 })),
    }),
  },
  'Part.updateBySKU': {
    run: (context) => {
      const { world, by, body } = context
      const line: TransferLine = reach(context, 'TransferItems', body.data?.id)
      const { workshopReceiveId, filesPrefix, id } = reach(context, 'Transfer', line.transferId)
      // A line arrives once. The flag is set before the stock moves, so a repeated request adds
      // nothing.
      if (line._arrived) return
      world.set('TransferItems', line, { _arrived: true } as Partial<TransferLine>)
      // The receiving workshop is read from the transfer, not from the request.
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
      // `id` has two meanings. If it names a part of the caller's group, the quantity is added to
      // its stock, so 3 and 2 give 5. Otherwise, when a partId came along, it is the id of an
      // order's line and returnLine handles it.
      for (const { id, partId, quantity } of body as { id: number; partId?: number; quantity: number }[]) {
        const part = world.get('Part', id)
        // The credit memo writes its own rows of the kardex.
        if (part && by!.group.has(part.companyId))
          world.set('Part', part, { stock: Number(part.stock ?? 0) + Number(quantity) })
        else if (partId) returnLine(world, id, Number(quantity), by)
      }
    },
  },
  'Stockentry.createAndLink': {
    run: ({ world, by, body }) => {
      for (const sent of body.data as (RecordOf<'Stockentry'> & { service_parts_ids?: number[] })[]) {
        // The ids of the order lines are taken out, so that they are not stored with the entry.
        const { service_parts_ids = [], ...fields } = sent
        const companyId = world.get('Invoice', sent.invoiceId)?.companyId ?? by!.dataAccount
        // An invoice has one entry per part: a second request finds the first entry and keeps its
        // fields as they are, and only the links below are renewed.
        const entry =
          world
            .having('Stockentry', 'invoiceId', sent.invoiceId)
            .find((one) => one.partId === Number(sent.partId) && !one.deleted) ??
          create(world, 'Stockentry', fields, by, { companyId })
        for (const id of service_parts_ids) {
          const line = world.get('Service_parts', id)
          // Lines that are missing or belong to another group are skipped without an error.
          if (line && by!.group.has(line.companyId!))
            world.set('Service_parts', line, { stockentryId: entry.id, invoiceId: entry.invoiceId })
        }
      }
    },
  },
  'Transfer.findByCode': {
    run: (context) => {
      const { world, body } = context
      const found = world.having('Transfer', 'filesPrefix', body.code).find((one) => !one.deleted)
      // When no transfer has the code, `reach` is given undefined, so that case is left to it as
      // well.
      return answer(world, reach(context, 'Transfer', found?.id), 'transferItems')
    },
  },
  'Transfer.updateTransfer': {
    run: (context) => {
      const { world, by, body } = context
      const found = reach(context, 'Transfer', body.id)
      return answer(world, change(world, 'Transfer', found, body.transferParams ?? {}, by))
    },
  },
  'Transfer.updateStock': {
    run: (context) => {
      const { world, by, params } = context
      const { id, filesPrefix } = reach(context, 'Transfer', params.id)
      for (const line of world.having('TransferItems', 'transferId', id) as TransferLine[]) {
        const part = world.get('Part', line.partId)
        // Lines already sent are passed over, so the operation can be repeated after new lines
        // were added. A line whose part is missing is skipped without being marked.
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
    run: (context) => {
      const { world, by, body } = context
      const { transferId, companyId, customerId: receiverId, serviceMasters = [], ...order } = body.data
      const found = reach(context, 'Transfer', transferId)
      // A saleId means that the sale and the invoice exist already; the same ids are returned and
      // nothing is created.
      if (found.saleId) return { saleId: found.saleId, invoiceId: found.invoiceId }
      // Both workshops are looked up before the first record is created, so a refusal leaves
      // nothing behind.
      const [sender, receiver] = [companyId, receiverId].map((id) => reach(context, 'Company', id))
      const name = receiver!.companyName || receiver!.email
      const customers = world.having('CompaniesCustomers', 'companyId', sender!.id)
      // The receiver is known to the sender as a customer, matched by exact name. Only when there
      // is none is one created, together with its link.
      const known = customers.map((link) => world.get('Customer', link.customerId)).find((one) => one?.name === name)
      const customer = known ?? create(world, 'Customer', { name }, by, { companyId: sender!.id })
      if (!known) create(world, 'CompaniesCustomers', {}, by, { companyId: sender!.id, customerId: customer.id })
      // orderType is a default that the request may replace, while serviceType stands after the
      // spread so that the result is a sale whatever was sent.
      const sale = create(world, 'Service', { orderType: 4, ...order, serviceType: 1 }, by, {
        companyId: sender!.id,
        customerId: customer.id,
      })
      for (const line of serviceMasters)
        create(world, 'Service_masters', line, by, { companyId: sender!.id, serviceId: sale.id })
      // The receiver's bill repeats the number and price of the sender's sale. With hasBill it
      // shows up among the payables of the balance report.
      const bill = {
        invoiceNumber: sale.filesPrefix,
        date: world.now().toISOString(),
        total: sale.price,
        hasBill: true,
      }
      const invoice = create(world, 'Invoice', bill, by, { companyId: receiver!.id })
      // Storing both ids is what makes the next call stop at the check above.
      world.set('Transfer', found, { saleId: sale.id, invoiceId: invoice.id })
      return { saleId: sale.id, invoiceId: invoice.id }
    },
  },
  'ProductCount.adjustInventory': {
    run: (context) => {
      const { world, by, params, body } = context
      const { id } = reach(context, 'ProductCount', params.id)
      const lines = world.having('ProductCountItem', 'productCountId', id)
      for (const line of lines) {
        // Lines already adjusted are left alone. body.partId is compared with the id of the
        // count's line, not with its part; without it, every open line is adjusted.
        if (line.adjustment || (body.partId && line.id !== Number(body.partId))) continue
        const part = world.get('Part', line.partId)
        if (part) adjustStock(world, part, Number(line.quantity), by)
        // Marked even when the part no longer exists, so the line is not tried again.
        world.set('ProductCountItem', line, { adjustment: true })
      }
    },
  },
}
