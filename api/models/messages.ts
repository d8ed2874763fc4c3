import { ResourceFactory, type Moment, type Related } from '../resource'

declare module '../resource' {
  interface Models {
    Note: Note
    Appointment: Appointment
    Reminder: Reminder
    Alert: Alert
    Email: Email
  }
}

export interface NoteFile {
  /** The name it is stored under. */
  name: string
  /** The name it had on the sender's device. */
  fileName: string
  /** Media type. */
  type: string
}

/** A message about an order. */
export interface Note extends Related<'Note'> {
  id: number
  companyId: number
  serviceId: number
  customerId?: number | null
  text: string
  /** For the workshop's eyes only. */
  isInternal?: boolean
  /** Written by the customer. */
  isCustomer?: boolean
  files?: NoteFile[]
  createdAt: Moment
}

type Checkbox =
  | 'llamada_vuelta'
  | 'mantenimiento'
  | 'reparacion'
  | 'trabajos_adicionales'
  | 'trabajos_pendientes'
  | 'pintura'
  | 'campana'
  | 'promociones'
  | 'refacciones_reemplazadas'
  | 'diagnostico_express'
  | 'ultima_visita_taller'
  | 'unidad'
  | 'personal'
  | 'otro'
  | 'asesoria_servicio_vehiculo'
  | 'asesoria_servicio'
  | 'diagnostico'
  | 'prueba_carretera'
  | 'servicio_nocturno'
  | 'servicio_recoleccion'
  | 'informar_documentos'
  | 'resumen_autorizacion'
  | 'limite_credito'
  | 'corroborada_disponibilidad'
  | 'verificado_campanas_pendientes'
  | 'fecha_venta'
  | 'trabajos_adicionales_kilometro'
  | 'cobertura_garantia'
  | 'numero_preorden'
  | 'verificado_disponibilidad_refacciones'
  | 'verificado_incidencia_reparaciones'
  | 'llamada_recordatoria'
  | 'si'
  | 'no'

/** What the partner edition asks when it books an appointment. Choices are kept by their number. */
export interface AppointmentForm extends Partial<Record<Checkbox, boolean>> {
  no_crm?: string
  client_type?: number
  address?: string
  service_type?: number
  descripcion_cliente?: string
  modalidad_pago?: number
  movilidad?: number
  entrega_fecha?: string
  entrega_hora?: string
  horario_consulta_factura?: string
  asesor_servicio_asignado?: string
  realizo_cita?: string
}

export interface Appointment extends Related<'Appointment'> {
  id: number
  companyId: number
  customerId?: number | null
  vehicleId?: number | null
  /** The order it was made for; the order it led to names it in `appointmentId`. */
  serviceId?: number | null
  customerAppId?: number | null
  name: string
  date: Moment
  /** 0 to be confirmed, 1 confirmed, 2 rejected. */
  status: number
  phone?: string
  email?: string
  /** The workshop's notes on the visit. */
  problem?: string
  toDo?: { description: string }[]
  vehicleName?: string
  attended?: boolean
  extraData?: AppointmentForm
  withReminder?: boolean
  deleted: boolean
  createdAt: Moment
}

export interface Reminder extends Related<'Reminder'> {
  id: number
  companyId: number
  serviceId?: number | null
  customerId?: number | null
  appointmentId?: number | null
  concept: string
  dueDate: Moment
  solved: boolean
  /** `email` and `sms`: how the customer is reminded too. */
  email?: boolean
  sms?: boolean
  /** Some reminders span so many days from `date`. */
  durationDays?: number
  date?: Moment
  createdAt: Moment
}

export interface Alert extends Related<'Alert'> {
  id: number
}

export interface Email extends Related<'Email'> {
  id: number
}

export const Note = ResourceFactory('Note')({})
