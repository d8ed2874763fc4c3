import { post, ResourceFactory, type Moment, type Related } from '../resource'
import type { Provider } from './inventory'
import type { InspectionAnswer, InspectionItem } from './vehicles'

declare module '../resource' {
  interface Models {
    Service: Service
    Service_parts: Service_parts
    Service_masters: Service_masters
    ServicePackage: ServicePackage
    ServiceTask: ServiceTask
    ServiceEntry: ServiceEntry
    CheckList: CheckList
    Diagnosis: Diagnosis
  }
}

export interface Discount {
  /** Percent. */
  rate: number
}

/** What an electronic invoice needs to know of a line or repair. */
export interface SatKeys {
  ClaveProdServ?: string
  ClaveUnidad?: string
  Unidad?: string
}

/** What the lines of orders, quotes and catalogue packages have in common. */
export interface Line extends SatKeys {
  id?: number
  companyId?: number
  serviceId?: number | null
  /** The repair that the line belongs to. */
  servicePackageId?: number | null
  quantity?: number
  /** Per unit. */
  price?: number
  /** `price` × `quantity` unless typed over. */
  subtotal?: number
  cost?: number
  createdAt?: Moment
  appearsInBill?: boolean
  /** Left out of every price. */
  substract?: boolean

  // Instructions to the server, never stored.
  toEdit?: boolean
  toDelete?: boolean
}

export interface Tag {
  id: string
  /** In the language of the person who set it. */
  name: string
  color: string
  isSaved?: boolean
  ordered?: boolean
}

/** `cost` is that of one unit. */
export interface PartLine extends Line {
  name?: string
  description?: string
  sku?: string
  measure?: string
  brand?: string
  /** Without it the line moves no stock. */
  partId?: number | null
  /** The entry of the main catalogue that the line was picked from. */
  defaultPartId?: number | null
  providerId?: number | null
  /** The name that goes with `providerId`. */
  provider?: string
  vendor?: Provider
  /** Days. */
  guarantee?: number
  deliveryDays?: number
  isNew?: boolean
  /** `stock`, `min` and `max` are the part's when it was picked. */
  stock?: number
  min?: number
  max?: number
  tags?: Tag[]
  /** The line of a purchase that is reserved for it. */
  stockentryId?: number | null

  // Instructions to the server, never stored.
  willDiscount?: boolean
  returnToInventory?: boolean
  isNewBudgetPart?: boolean
}

/** `cost` is the employee's pay for the whole line. */
export interface LabourLine extends Line {
  description?: string
  isPerHour?: boolean
  masterId?: number | null
  employeeId?: number | null
}

/** A repair of an order, a quote or the catalogue. */
export interface Repair extends SatKeys {
  id?: number
  companyId?: number
  name?: string
  description?: string
  price?: number
  /** Keeps the typed `price`. */
  manualPrice?: boolean
  discount?: Discount
  parts?: PartLine[]
  masters?: LabourLine[]
  /** The lines as records, once the order is authorised. */
  packageParts?: PartLine[]
  packageMasters?: LabourLine[]
  images?: string[]
  customerApproval?: boolean
  /** The catalogue package it was copied from. */
  packageId?: number | null
  /** Recommended every so many `measurementType`. */
  periodicity?: number | null
  measurementType?: string | null
  createdAt?: Moment

  // Instructions to the server, never stored.
  toEdit?: boolean
  toCancel?: boolean
  toDelete?: boolean
  isNewPackage?: boolean
}

export interface Service_parts extends PartLine, Related<'Service_parts'> {
  id: number
  vendor?: Provider
  invoiceId?: number | null
}

/** A labour line, and the task of the technician who does it. */
export interface Service_masters extends LabourLine, Related<'Service_masters'> {
  id: number
  createdAt: Moment
  name?: string
  /** 0 unassigned, 1 assigned, 2 in process, 3 completed, 4 approved, 5 rejected. */
  status: number
  workedMinutes?: number
  /** 1: `servicePart` tells what the quantity counts. */
  taskType?: number
  servicePart?: PartLine
  /** Only tasks with it let their employee be chosen in the dialog. */
  budgetMasterId?: number | null
  /** The payable that paid the task. */
  invoiceId?: number | null

  /** Asks the server to time the change of status; never stored. */
  updateStatusTime?: boolean
}

export interface ServicePackage extends Repair, Related<'ServicePackage'> {
  id: number
  serviceId: number
  packageParts?: Service_parts[]
  packageMasters?: Service_masters[]
  /** The invoice lists the lines instead of the repair. */
  billBreakDown?: boolean

  /** Spares the server its work on a changed repair; never stored. */
  doNotPerformAfterSave?: boolean
}

export interface ServiceTask extends Related<'ServiceTask'> {
  id: number
  companyId: number
  serviceId: number
}

export interface ServiceEntry extends Related<'ServiceEntry'> {
  id: number
  serviceId: number
}

export interface CheckList extends Related<'CheckList'> {
  id: number
  companyId: number
  serviceId: number
}

export interface Diagnosis extends Related<'Diagnosis'> {
  id: number
  serviceId: number
}

/** A question of a checklist with its choices. */
export interface ChecklistItem {
  /** The key of its answer. */
  hashValue: string
  /** Key of the dictionary, or the text itself. */
  label: string
  langString?: string
  vehicleTypeShow?: number[]
  values: { type: string; options: { value: number; label: string; classBtn: string }[] }
}

/** A reception checklist of the workshop's own. */
export interface ReceptionTemplate {
  id: string
  name: string
  /** Chosen standard items, then the workshop's own. */
  options: (ChecklistItem & { selected?: boolean })[]
}

export interface ChecklistAnswer {
  /** The chosen option's `value`. */
  bool?: number | string
}

type QualityPoint =
  | 'desgaste_frenos'
  | 'sistema_escape'
  | 'trans_dif_fugas'
  | 'aceite_motor'
  | 'flecha_cardan'
  | 'respiradero_diferencial'
  | 'terminales_direccion'
  | 'fugas_ejes'
  | 'anticongelante'
  | 'limpiaparabrisas'
  | 'bandas_motor'
  | 'liquido_direccion'
  | 'mangueras_fugas'
  | 'postenfriador_abrazaderas'
  | 'radiador_tolva'
  | 'baterias_cables'
  | 'amortiguadores_muelles'
  | 'bolsas_aire'
  | 'llantas_rines'
  | 'equipo_aerodinamico'

/** The partner edition's check before delivery. */
export interface QualitySheet extends Partial<Record<QualityPoint, 'optimo' | 'regular' | 'reemplazar'>> {
  recorrido_prueba?: boolean
  unidad_limpia?: boolean
  inspeccion_jefe?: boolean
  technical_solution?: string
  pending_jobs?: string
  workshop_manager?: string
}

/** Answers by the `hashValue` of their item; damage marks, true or false, by the name of their icon. */
export interface ReceptionChecklist {
  [key: string]: ChecklistAnswer | QualitySheet | boolean | undefined
  vehicleRepared?: boolean
  vehicleModified?: boolean
  qa?: QualitySheet
  /** Set by the server once the sheet is sent to the customer. */
  qaSaved?: boolean
}

/** The partner edition asks more, and on scales from 1 to 10. */
export interface Survey {
  generalService: number | string
  personnel: number | string
  recommendation: number | string
  privateComment?: string
  publicComment?: string
  /** Computed from the first three answers. */
  qualification: number
  deliveryDate?: number
  serviceAttitude?: number
  warranty?: 'si' | 'no'
  returnParts?: 'si' | 'no'
  useMyInfo?: 'si' | 'no'
  employeeAttended?: string
  noOrder?: string
  customerName?: string
  contactInfo?: string
}

/** The electronic invoice of an order or sale. */
export interface Sat {
  uuid: string
  serie?: string
  folio?: string | number
  invoice_uid?: string
  FechaTimbrado?: string
  cancelled?: boolean
}

/** A quote, an order or a counter sale. */
export interface Service extends Related<'Service'> {
  id: number
  companyId: number
  customerId?: number | null
  vehicleId?: number | null
  /** The technician in charge. */
  employeeId?: number | null
  /** The appointment that the order was started from. */
  appointmentId?: number | null
  /** The order that a quote is made for. */
  serviceId?: number | null
  masterBudgetId?: number | null
  /** 0 order or quote, 1 counter sale. */
  serviceType: number
  /** 1 service, 2 warranty, 3 return, 4 sale. */
  orderType?: number
  /** Of sales: 0 online, 4 over the counter. */
  salesChannel?: number
  /** The shift of the cash register that made the sale. */
  turnId?: number | null

  /** -1 quote, 0 received, 2 in process, 3 finished, 4 delivered, 5 cancelled, from 6 on the company's own. */
  status: number
  serviceStatus?: number
  /** null: unanswered. */
  authorized: boolean | null
  authorizedDate?: Moment
  authorizedBy?: number
  reasonForRejection?: number
  authorizationSignature?: string
  isBudget?: boolean
  hasBudget?: boolean
  budgetCreatedAt?: Moment
  /** 0 no quote, 1 quoted, 2 approved. */
  budgetStatus: number

  no_order?: string
  /** The code of the public pages. */
  filesPrefix: string
  statusHistory?: { id: number; date: Moment }[]
  /** Place in its column of the board. */
  orderList?: number

  price: number
  labour: number
  discount: Discount
  hasIVA: boolean
  /** Percent. */
  ivaRATE: number
  inAdvancePayment?: number
  /** 0 amount, 1 percent. */
  advancePaymentType?: number
  partsPrice?: number
  mastersPrice?: number
  packagesPrice?: number
  payed: number
  covered: boolean
  profit: number

  kilometers?: number
  measurementType?: string
  /** "0" to "4" quarters, "5" the gauge does not work. */
  gas?: string
  deliveryPerson?: string
  receptionComments?: string
  receptionToDoComments?: string
  receptionChecklist?: ReceptionChecklist
  /** The custom checklist that was used, if any. */
  receptionTemplateId?: string | null
  /** That checklist itself: only `findByCode` brings it. */
  receptionTemplate?: { options: ChecklistItem[] }
  receptionImage?: string
  receptionSignature?: string
  images?: string[]
  imagesProgress?: string[]
  imagesProducts?: string[]
  imagesFinish?: string[]
  pins?: number
  safetyPins?: number

  /** The diagnosis: answers by `hashValue`, notes by `hashDesc`. */
  checklist?: Record<string, number | string | null>
  /** Of a motorcycle. */
  inspection?: Partial<Record<InspectionItem, InspectionAnswer>>
  survey?: Survey | null

  sat?: Sat | null
  /** "enviada" or "cancelada". */
  sat_status?: string
  sat_uuid?: string
  sat_invoice_id?: string
  qbInvoiceId?: string
  qbData?: { DocNumber?: string }

  date: Moment
  createdAt: Moment
  serviceCreatedAt?: Moment
  durationDays?: number
  /** First arrival at status 3: the parts have left the stock. */
  finishedAt?: Moment | null
  closed: boolean
  closedAt?: Moment
  archived: boolean
  deleted: boolean

  // Instructions to the server, never stored.
  sendPush?: { type: number; message: string }
  packsAprroved?: number[]
  packsRejected?: number[]
}

export interface BillOptions {
  /** At once or in instalments. */
  metodo_pago: 'PUE' | 'PPD'
  cfdi_use: string
  forma_pago: string
  comments?: string
  num_order?: string | number
  sendEmail?: boolean
}

/** The invoice, or why the provider refused it. */
export interface Billed extends Partial<Sat> {
  isFacturapi: boolean
  error?: boolean
  errorMessage?: string | { message: string; messageDetail?: string }
}

interface CustomerAnswer {
  id: number
  authorized: boolean
  price: number
  /** Ids of the repairs. */
  packsAprroved: number[]
  packsRejected: number[]
  authorizationSignature?: string
}

export const Service = ResourceFactory('Service')({
  findByCode: post<{ code: string }, Service>('/findByCode'),
  updateStatus: post<CustomerAnswer, Partial<Service>>('/updateStatus'),
  updateStock: post<{ id: number; parts?: PartLine[]; servicePackages?: Repair[] }>('/:id/updateStock'),
  /** `code` is the order's `filesPrefix`. */
  createSurvey: post<Survey>('/:code/createSurvey'),
  createBill: post<{ id: number; params: BillOptions }, Billed>('/:id/createBill'),
  /** `id` is the UUID of the invoice. */
  cancelBill: post<{ id: string }, Sat>('/:id/cancelBill'),
  saveAndSendQA: post<Service>('/saveAndSendQA'),
})
