import { post, ResourceFactory, type Moment, type Related } from '../resource'
import type { Contact } from './customers'
import type { SatKeys } from './services'

declare module '../resource' {
  interface Models {
    Part: Part
    Partbrand: Partbrand
    PartFamily: PartFamily
    PartPartFamily: PartPartFamily
    Provider: Provider
    Invoice: Invoice
    Stockentry: Stockentry
    Kardex: Kardex
    Transfer: Transfer
    TransferItems: TransferItems
    ProductCount: ProductCount
    ProductCountItem: ProductCountItem
    Supplier: Supplier
    Product: Product
    Order: Order
    OrderItem: OrderItem
    Company_supplier: Company_supplier
  }
}

/** What a part of the inventory and an entry of the main catalogue have in common. */
export interface PartData extends SatKeys {
  id: number
  companyId: number
  name: string
  sku?: string
  description?: string
  barCode?: string
  partbrandId?: number | null
  providerId?: number | null
  /** Name of the brand, where no record of it is chosen. */
  brand?: string | null
  measure?: string
  /** For the workshop alone: customers never see it. */
  quality?: string
  /** In days. */
  guarantee?: number
  original?: boolean
  min?: number
  max?: number
  warehouseLocation?: string
  aquisitionCost?: number
  importationCost?: number
  deliveryCost?: number
  pickingCost?: number
  /** Sum of the four costs above. */
  cost?: number
  /** In percent of `cost`. */
  utilityPercentage?: number
  price?: number
  images?: string[]
  deleted: boolean
  createdAt: Moment
  /** Set by the word search on entries of the main catalogue, whose `id` is no part's. */
  isDefault?: boolean

  /** Only sent: keep the kardex in step with this change. */
  updateKardex?: boolean
}

export interface Part extends PartData, Related<'Part'> {
  stock: number
  averageCost?: number
  /** Shown in lists only: the families chosen on the forms are `partFamilies`. */
  partFamilyId?: number | null
  posDiscountId?: number | null

  // Only sent: the main catalogue takes the part too; a brand and a provider are found or made by name.
  toMainCatalog?: boolean
  brandString?: string | null
  providerString?: string | null
}

export interface Partbrand extends Related<'Partbrand'> {
  id: number
  companyId: number
  name: string
  posDiscountId?: number | null
  deleted: boolean
  createdAt: Moment
}

export interface PartFamily extends Related<'PartFamily'> {
  id: number
  companyId: number
  name: string
  posDiscountId?: number | null
  deleted: boolean
  createdAt: Moment
}

export interface PartPartFamily extends Related<'PartPartFamily'> {
  id: number
  partId: number
  partFamilyId: number
}

/** A file attached to a record: the name it had, and the one it is stored under. */
export interface Attachment {
  name: string
  uuid: string
}

export interface Provider extends Related<'Provider'> {
  id: number
  companyId: number
  name: string
  category?: string
  phone?: string
  address?: string
  email?: string
  bankAccount?: string
  /** -1: payable on delivery. */
  creditDays?: number | null
  contacts?: Contact[]
  files?: Attachment[]
  /** The marketplace supplier that the provider stands for. */
  supplierId?: number | null
  deleted: boolean
  createdAt: Moment
}

/** A purchase from a provider, or what the workshop owes an employee for finished tasks. */
export interface Invoice extends Related<'Invoice'> {
  id: number
  companyId: number
  invoiceNumber: string
  providerId?: number | null
  employeeId?: number | null
  date: Moment
  /** -1: payable on delivery. */
  creditDays?: number | null
  dueDate?: Moment | null
  /** Without VAT. */
  total: number
  /** An order until the provider's bill arrives. */
  hasBill?: boolean
  received?: boolean
  payed?: boolean
  files?: Attachment[]
  deleted: boolean
  createdAt: Moment
}

export interface Stockentry extends Related<'Stockentry'> {
  id: number
  companyId: number
  invoiceId?: number | null
  invoiceNumber?: string
  partId: number
  providerId?: number | null
  quantity: number
  purchasePrice: number
  /** Not yet in the part's stock. */
  isInTransit?: boolean
  deleted: boolean
  createdAt: Moment
}

/** An entry bought for lines of open orders, which are linked to it. */
export interface LinkedEntry {
  invoiceId: number
  invoiceNumber: string
  partId: number
  providerId: number
  quantity: number
  purchasePrice: number
  isInTransit: boolean
  serviceId: number
  servicePartId: number
  service_parts_ids: number[]
}

/** A movement of stock. */
export interface Kardex extends Related<'Kardex'> {
  id: number
  companyId: number
  partId: number
  sku?: string
  movementType: number
  quantity: number
  price?: number
  cost?: number
  documentId?: number | null
  /** The code of the transfer, for its movements. */
  documentFolio?: string | null
  creditMemoId?: number | null
  createdBy?: number | null
  createdAt: Moment
}

/** Whatever is missing or empty restricts nothing. */
export interface KardexFilters {
  date?: { startDate: Moment; endDate: Moment }
  companyIds?: number[]
  zoneId?: number | null
  zone?: string | null
  movementTypes?: number[]
  salesChannel?: number[]
  orderType?: number[]
  partSku?: string | null
  partIds?: number[]
  userIds?: number[]
  familyIds?: number[]
  /** A name, for each branch has brands of its own. */
  brand?: string | null
  createdBy?: number | null
  providerId?: number | null
  provider?: string | null
  cashierId?: number | null
  turnId?: number | null
}

/** Parts on their way from one branch to another. */
export interface Transfer extends Related<'Transfer'> {
  id: number
  /** The sender, like `workshopSendId`. */
  companyId: number
  /** The code that names the transfer in addresses and in the kardex. */
  filesPrefix: string
  workshopSendId: number
  workshopReceiveId: number
  serviceType?: number
  status: number
  authorized?: boolean
  authorizedBy?: number
  authorizedDate?: Moment
  finishedAt?: Moment
  /** Somebody of the staff took the parts: not written here any more. */
  employeeId?: number | null
  saleId?: number | null
  invoiceId?: number | null
  date: Moment
  deleted: boolean
  createdAt: Moment
}

export interface TransferItems extends Related<'TransferItems'> {
  id: number
  companyId: number
  transferId: number
  partId: number
  providerId?: number | null
  name: string
  sku?: string
  quantity: number
  measure?: string
  price?: number
  cost?: number
  subtotal?: number
  guarantee?: number
  /** The sender's stock when the part was chosen. */
  stock?: number
  brand?: string
  deliveryDays?: number
  isNew?: boolean
  isDefault?: boolean

  // Marks of the edit screen, never stored.
  toEdit?: boolean
  toDelete?: boolean
}

/** The counter sale by which the sender charges the receiver for a transfer. */
export interface ShippingOrder {
  transferId: number
  companyId: number
  /** The receiving account. */
  customerId: number
  serviceType: 1
  hasIVA: boolean
  ivaRATE: number
  labour: number
  discount: { rate: number }
  serviceMasters: { description: string; price: number; quantity: number }[]
  price: number
}

export interface ProductCount extends Related<'ProductCount'> {
  id: number
  companyId: number
  folio: string
  /** The lines as first counted; `productCountItems` are the ones in force. */
  items?: Partial<ProductCountItem>[]
  deleted: boolean
  createdAt: Moment
}

export interface ProductCountItem extends Related<'ProductCountItem'> {
  id: number
  companyId: number
  productCountId: number
  partId: number
  name: string
  sku?: string
  barCode?: string
  quantity: number
  /** What the system held when the part was counted. */
  stock: number
  diff: number
  /** The part's stock has been set to `quantity`. */
  adjustment?: boolean

  /** Mark of the edit screen, never stored. */
  toDelete?: boolean
}

/** An account of the parts marketplace, outside any workshop. */
export interface Supplier extends Related<'Supplier'> {
  id: number
  name: string
  email?: string
  phone?: string
  image?: string
}

export interface Product extends Related<'Product'> {
  id: number
  supplierId: number
  sku?: string
  name: string
  description?: string
  measure?: string
  cost: number
  price: number
  original?: boolean
  guarantee?: number
  barCode?: string
}

/** An order of the workshop to a marketplace supplier. */
export interface Order extends Related<'Order'> {
  id: number
  companyId: number
  providerId: number
  supplierId: number
  status: number
  shipper?: string
  guideNumber?: string
  price?: number
  deleted: boolean
  createdAt: Moment
}

export interface OrderItem extends Related<'OrderItem'> {
  id: number
  companyId: number
  orderId: number
  productId: number
  supplierId: number
  concept: string
  unitPrice: number
  quantity: number
  guarantee?: number
  taxes: number
  total: number
  /** The supplier has it. */
  Selected?: boolean
}

export interface Company_supplier extends Related<'Company_supplier'> {
  id: number
}

/** A line of a credit memo: an order's line that names its part, or a part itself. */
export interface ReturnedLine {
  id: number
  partId?: number | null
  quantity: number
  returnToIventroy: true
}

export const Part = ResourceFactory('Part')({
  /** One answer for each id, in their order. */
  checkStock: post<{ partsId: number[] }, { data: { inStock: boolean }[] }>('/checkStock'),
  /** The receiver of a transfer takes in one of its lines. */
  updateBySKU: post<{ data: TransferItems & { code: string } }>('/updateBySKU'),
  updateStock: post<ReturnedLine[]>('/updateStock'),
})

export const PartPartFamily = ResourceFactory('PartPartFamily')({})

export const Stockentry = ResourceFactory('Stockentry')({
  createAndLink: post<{ data: LinkedEntry[] }>('/createAndLink'),
})

export const Kardex = ResourceFactory('Kardex')({
  getKardex: post<{ filters: KardexFilters }, { data: Kardex[] }>('/getKardex'),
})

export const Transfer = ResourceFactory('Transfer')({
  findByCode: post<{ code: string }, Transfer>('/findByCode'),
  updateTransfer: post<{ id: number; transferParams: Partial<Transfer> }, Transfer>('/updateTransfer'),
  updateStock: post<{ id: number; parts: (TransferItems & { willDiscount: true })[] }>('/:id/updateStock'),
  createShippingOrder: post<{ data: ShippingOrder }, { saleId: number; invoiceId: number }>('/createShippingOrder'),
})

export const TransferItems = ResourceFactory('TransferItems')({})

export const ProductCount = ResourceFactory('ProductCount')({
  /** `partId` is the id of one line of the count; without it all lines are adjusted. */
  adjustInventory: post<{ id: number; partId?: number }>('/:id/adjust'),
})

export const Supplier = ResourceFactory('Supplier')({})
