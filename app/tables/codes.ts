/**
 * What the codes of records mean: a key of the dictionary or, where every language shows the same, the text itself.
 * `label` in core/labels.ts reads them.
 */
export type Codes = Readonly<Record<number, string>>

/**
 * Code 1 has no entry, so looking it up gives undefined.
 */
export const SERVICE_STATUS: Codes = {
  0: 'ServiceStatus.RECEIVED',
  2: 'ServiceStatus.IN_PROGRESS',
  3: 'ServiceStatus.FINISHED',
  4: 'ServiceStatus.DELIVERED',
  5: 'ServiceStatus.CANCELLED',
}

/**
 * Repeats the codes and labels of `SERVICE_STATUS` as an ordered list. The two are not derived
 * from each other, so a new status has to be entered in both.
 */
export const SERVICE_STATUS_SELECT = [
  { id: 0, title: 'ServiceStatus.RECEIVED' },
  { id: 2, title: 'ServiceStatus.IN_PROGRESS' },
  { id: 3, title: 'ServiceStatus.FINISHED' },
  { id: 4, title: 'ServiceStatus.DELIVERED' },
  { id: 5, title: 'ServiceStatus.CANCELLED' },
]

/**
 * Leaves out 5, the cancelled status, so a cancelled order finds no text here.
 */
export const SERVICE_STATUS_BAR: Codes = {
  0: 'SERVICE_STATUS_BAR.Recibido',
  2: 'SERVICE_STATUS_BAR.Procesando',
  3: 'SERVICE_STATUS_BAR.Terminado',
  4: 'SERVICE_STATUS_BAR.Entregado',
}

/**
 * Same codes as `SERVICE_STATUS` under other keys. The space in 'SALE_STATUS.En Proceso' belongs
 * to the key and has to match the dictionary.
 */
export const SALE_STATUS: Codes = {
  0: 'SALE_STATUS.Pendiente',
  2: 'SALE_STATUS.En Proceso',
  3: 'SALE_STATUS.Concluida',
  4: 'SALE_STATUS.Entregada',
  5: 'SALE_STATUS.Cancelado',
}

/**
 * Not interchangeable with `BUDGET_STATUS`: 2 means approved here but rejected there, where 1 is
 * the authorised answer.
 */
export const SERVICE_BUDGET_STATUS: Codes = {
  0: 'NO_QUOTE',
  1: 'QUOTED',
  2: 'APPROVED',
}

/**
 * Code 0 stands for no answer yet, so a test for truthiness cannot tell it from a missing value.
 */
export const BUDGET_STATUS: Codes = {
  0: 'BUDGET_STATUS.NO_ANSWER',
  1: 'BUDGET_STATUS.AUTHORIZED',
  2: 'BUDGET_STATUS.REJECTED',
}

/**
 * These are texts rather than dictionary keys, so they stay Spanish in every language.
 */
export const REJECTION_MOTIVE: Codes = {
  0: 'Cotización Anulada',
  1: 'Falta de material',
}

/**
 * Counts from 1, so 0 has no entry.
 */
export const ORDER_TYPES: Codes = {
  1: 'Common.SERVICE',
  2: 'Common.GUARANTY',
  3: 'Common.RETURN_1',
  4: 'Common.SALE',
}

/**
 * Numbers start again at 1 for each question while the keys run on, so an answer needs its
 * question: 2 is A2 for generalService, A5 for personnel and A10 for recommendation.
 */
export const SURVEY_VALUES: Record<'generalService' | 'personnel' | 'recommendation', Codes> = {
  generalService: { 1: 'ServiceSurvey.A1', 2: 'ServiceSurvey.A2', 3: 'ServiceSurvey.A3' },
  personnel: {
    1: 'ServiceSurvey.A4',
    2: 'ServiceSurvey.A5',
    3: 'ServiceSurvey.A6',
    4: 'ServiceSurvey.A7',
    5: 'ServiceSurvey.A8',
  },
  recommendation: { 1: 'ServiceSurvey.A9', 2: 'ServiceSurvey.A10', 3: 'ServiceSurvey.A11' },
}

/**
 * Uses code 1, unlike the order statuses, and its 5 is a rejected task, not a cancelled one.
 */
export const TASKS_STATUSES: Codes = {
  0: 'Sin Asignar',
  1: 'Asignada',
  2: 'En proceso',
  3: 'Completada',
  4: 'Aprobada',
  5: 'Rechazada',
}

/**
 * Carries no codes: a title has only its position, which shifts for all later titles when one is
 * inserted.
 */
export const TASK_TITLES: readonly string[] = [
  'Revisión',
  'Motor',
  'Chasis',
  'Rines',
  'Electrico',
  'Luces',
  'Servicio',
  'Frenos',
  'Inyección',
  'Carburación',
  'Estética',
  'Pintura',
]

export const CUSTOMER_TYPE: Codes = {
  0: 'Cliente',
  1: 'Flotilla',
}

/**
 * Numbered apart from `BILLING_PAYMENT_METHODS`: a card is 2 here but '04' or '28' there, and a
 * cheque is 1 here but '02' there. Going from one to the other takes a mapping, not a conversion
 * of the number.
 */
export const PAYMENT_METHODS: Codes = {
  0: 'paymentMethods.CASH',
  1: 'paymentMethods.CHECK',
  2: 'paymentMethods.CARD',
  3: 'paymentMethods.WIRE_TRANSFER',
  4: 'paymentMethods.CUSTOMER_BALANCE',
}

/**
 * The codes are strings because the leading zero counts: '01' turned into a number and back would
 * be '1'. They are not consecutive either, going from '17' to '28' and '99'.
 */
export const BILLING_PAYMENT_METHODS = [
  { value: '01', name: 'Efectivo' },
  { value: '02', name: 'Cheque' },
  { value: '03', name: 'Transferencia' },
  { value: '04', name: 'Tarjeta de crédito' },
  { value: '05', name: 'Monederos electrónicos' },
  { value: '06', name: 'Dinero Electrónico' },
  { value: '07', name: 'Tarjetas digitales' },
  { value: '08', name: 'Vales de despensa' },
  { value: '09', name: 'Bienes' },
  { value: '10', name: 'Servicio' },
  { value: '11', name: 'Por cuenta de Tercero' },
  { value: '12', name: 'Dación en pago' },
  { value: '13', name: 'Pago por subrogación' },
  { value: '14', name: 'Pago por consignación' },
  { value: '15', name: 'Condonación' },
  { value: '16', name: 'Cancelación' },
  { value: '17', name: 'Compensación' },
  { value: '28', name: 'Tarjeta de débito' },
  { value: '99', name: 'Otros' },
]

export const BILLING_PROVIDERS: Codes = {
  1: 'facturacom',
  2: 'facturapi',
}

/**
 * The DELETE_ types follow no fixed offset from the types they are named after: 1 goes with 8, 2
 * with 10, but 7 with 9. Pair them by name, never by adding to the code.
 */
export const TRANSACTION_TYPES: Codes = {
  1: 'TRANSACTION.ENTRY_SERVICE',
  2: 'TRANSACTION.ENTRY_SALE',
  3: 'TRANSACTION.ENTRY_POS',
  4: 'TRANSACTION.EXIT_EMPLOYEE',
  5: 'TRANSACTION.EXIT_SERVICE',
  6: 'TRANSACTION.EXIT_INVOICE',
  7: 'TRANSACTION.EXIT_EXPENSE',
  8: 'TRANSACTION.DELETE_ENTRY_SERVICE',
  9: 'TRANSACTION.DELETE_EXPENSE',
  10: 'TRANSACTION.DELETE_ENTRY_SALE',
  11: 'TRANSACTION.DELETE_ENTRY_POS',
  12: 'TRANSACTION.DELETE_EXIT_EMPLOYEE',
  13: 'TRANSACTION.DELETE_EXIT_SERVICE',
  14: 'TRANSACTION.DELETE_EXIT_INVOICE',
  15: 'TRANSACTION.UPDATE_BALANCE_BANK_ENTRY',
  16: 'TRANSACTION.UPDATE_BALANCE_BANK_EXIT',
}

export const EXPENSE_TYPES: Codes = {
  1: 'Empleado',
  2: 'Gasto',
}

/**
 * Ascending, with one negative entry, so code that reads it cannot take every value as zero or
 * more.
 */
export const CREDIT_DAYS: readonly number[] = [-1, 0, 10, 15, 20, 30, 45, 60, 75, 90, 120, 150]

export const PAYMENT_PERIOD: Codes = {
  1: 'Common.WEEKLY',
  2: 'Common.FORTNIGHT',
  3: 'Common.MONTHLY',
}

export const PART_MEASURES: readonly string[] = [
  'PART_MEASURES.PCS',
  'PART_MEASURES.L',
  'PART_MEASURES.ML',
  'PART_MEASURES.GALLON',
  'PART_MEASURES.METER',
  'PART_MEASURES.BOX',
  'PART_MEASURES.BOTTLE',
]

/**
 * Runs from best to worst, so a lower position means a better quality.
 */
export const PART_QUALITIES: readonly string[] = [
  'PART_QUALITIES.EXCELLENT',
  'PART_QUALITIES.GOOD',
  'PART_QUALITIES.REGULAR',
  'PART_QUALITIES.BAD',
  'PART_QUALITIES.THE_WORST',
]

export const GUARANTEE_DAYS: readonly number[] = [0, 15, 30, 60, 90, 180, 365]

/**
 * The direction of a movement does not follow from the size of its code: 1, 2, 3 and 8 are exits,
 * 4 to 7 are entries.
 */
export const KARDEX_MOVEMENT_TYPES: Codes = {
  1: 'KARDEX.SERVICE_EXIT',
  2: 'KARDEX.SALE_EXIT',
  3: 'KARDEX.TRANSFER_OUT',
  4: 'KARDEX.PURCHASE_ENTRY',
  5: 'KARDEX.TRANSFER_ENTRY',
  6: 'KARDEX.RETURN_ENTRY',
  7: 'KARDEX.ENTRY_BY_ADJUSTMENT',
  8: 'KARDEX.ADJUSTMENT_EXIT',
}

/**
 * Only 0 and 4 have a text; the codes between them give undefined.
 */
export const SALES_CHANNEL: Codes = {
  0: 'Common.ONLINE',
  4: 'Common.POS',
}

/**
 * Agrees with `SALE_STATUS` on the codes it has, but knows no 3: a transfer goes from in process
 * to delivered.
 */
export const TRANSFER_STATUS: Codes = {
  0: 'TRANSFER_STATUS.Pendiente',
  2: 'TRANSFER_STATUS.En Proceso',
  4: 'TRANSFER_STATUS.Entregada',
  5: 'TRANSFER_STATUS.Cancelado',
}

/**
 * Has its own numbering, unlike the service and sale statuses: 4 is paid rather than delivered, 5
 * is in transit rather than cancelled, and cancelled is 30.
 */
export const ORDER_STATUS: Codes = {
  0: 'creada',
  1: 'revisando por supplier',
  2: 'cotizada',
  3: 'aceptada por el taller',
  4: 'pagada',
  5: 'en tránsito',
  6: 'entregada',
  30: 'cancelada',
}

/**
 * An open turn is 0 and therefore falsy, so test for the number and not for truthiness.
 */
export const TURN_STATUS: Codes = {
  0: 'TURNS.OPEN',
  1: 'TURNS.CLOSE',
}

/**
 * The two slices differ only in the field of their rows, Technical or Company. Both sum Service,
 * Price and Cost.
 */
export const DYNAMIC_REPORT_SLICES = {
  employees: {
    rows: [{ uniqueName: 'Technical' }],
    columns: [{ uniqueName: 'Measures' }],
    measures: [
      { uniqueName: 'Service', aggregation: 'sum' },
      { uniqueName: 'Price', aggregation: 'sum' },
      { uniqueName: 'Cost', aggregation: 'sum' },
    ],
  },
  stores: {
    rows: [{ uniqueName: 'Company' }],
    columns: [{ uniqueName: 'Measures' }],
    measures: [
      { uniqueName: 'Service', aggregation: 'sum' },
      { uniqueName: 'Price', aggregation: 'sum' },
      { uniqueName: 'Cost', aggregation: 'sum' },
    ],
  },
}
