import type { AppointmentForm } from '@api/models/messages'

type Key = keyof AppointmentForm
/** A heading, or a question with the way it is answered. */
export type Entry =
  | { title: string }
  | { key: Key; label: string; kind: 'text' | 'long' | 'check' }
  | { key: Key; label: string; options: string[] }

const title = (text: string) => ({ title: text })
const text = (key: Key, label: string) => ({ key, label, kind: 'text' }) as const
const check = (key: Key, label: string) => ({ key, label, kind: 'check' }) as const
const choice = (key: Key, label: string, ...options: string[]) => ({ key, label, options })

/** What the partner's workshops ask on the telephone, in their order. Choices are kept by their number. */
export const PARTNER_FORM: Entry[] = [
  text('no_crm', 'Appointments.CRM_APPOINTMENT_NUMBER'),
  choice('client_type', 'Tipo de cliente:', 'Hombre camión', 'Cliente flotillero', 'Cliente habitual', 'Cliente nuevo'),
  text('address', 'Dirección (clientes nuevo):'),
  choice('service_type', 'Tipo de servicio', 'Contratos', 'Contrato de servicio / Trevanta', 'Garantía extendida'),
  title('Volumen de la orden'),
  title('Requerimientos del cliente'),
  check('llamada_vuelta', 'Llamada de vuelta por Sr./Sra.'),
  check('mantenimiento', 'Mantenimiento'),
  check('reparacion', 'Reparación'),
  check('trabajos_adicionales', 'Trabajos adicionales (x km)'),
  check('trabajos_pendientes', 'Trabajos pendientes'),
  check('pintura', 'Pintura / Carrocería'),
  check('campana', 'Campaña'),
  check('promociones', 'Promociones'),
  check('refacciones_reemplazadas', 'Refacciones reemplazadas'),
  check('diagnostico_express', 'Diagnóstico Express'),
  title('Reclamación'),
  check('ultima_visita_taller', 'Última visita del taller'),
  check('unidad', 'Unidad (producto)'),
  check('personal', 'Personal (atención al cliente)'),
  check('otro', 'Otro'),
  title('Servicios requeridos'),
  check('asesoria_servicio_vehiculo', 'Asesoría de servicio en el vehículo (duración 20 min. Aprox)'),
  check('asesoria_servicio', 'Asesoría de servicio'),
  check('diagnostico', 'Diagnóstico'),
  check('prueba_carretera', 'Prueba de carretera'),
  check('servicio_nocturno', 'Servicio nocturno / inst. del cliente'),
  check('servicio_recoleccion', 'Servicio de recolección y entrega'),
  {
    key: 'descripcion_cliente',
    label: 'Descripción (en palabras del cliente) ¿Qué, cómo, cuándo, dónde?',
    kind: 'long',
  },
  choice('modalidad_pago', 'Modalidad de pago:', 'Contado', 'Cŕedito', 'Otro'),
  choice('movilidad', 'Movilidad:', 'Taxi', 'Otro'),
  title('Entrega de la unidad:'),
  text('entrega_fecha', 'Fecha:'),
  text('entrega_hora', 'Hora:'),
  check('informar_documentos', 'Informar al cliente sobre documentos necesarios:'),
  check('resumen_autorizacion', 'Resumen y autorización de la orden:'),
  text('horario_consulta_factura', 'Horario para consulta factura:'),
  text('asesor_servicio_asignado', 'Asesor y servicio asignado:'),
  text('realizo_cita', 'Realizó la cita:'),
  title('Llenar máximo 120 minutos después de colgar con el cliente'),
  check('limite_credito', 'Límite de crédito revisado'),
  check('corroborada_disponibilidad', 'Corroborada la disponibilidad del taller'),
  check('verificado_campanas_pendientes', 'Verificado si tiene campañas pendientes'),
  check('fecha_venta', 'Fecha de venta'),
  check('trabajos_adicionales_kilometro', 'Trabajos adicionales por kilometraje'),
  check('cobertura_garantia', 'Unidad dentro de cobertura por garantía (km y fecha de venta)'),
  check('numero_preorden', 'Número de preorden creado en el sistema'),
  check('verificado_disponibilidad_refacciones', 'Verificado disponibilidad de refacciones'),
  check('verificado_incidencia_reparaciones', 'Verificado incidencia en reparaciones'),
  check('llamada_recordatoria', 'Llamada recordataria (1 día antes de la recepción)'),
  check('si', 'SÍ'),
  check('no', 'NO'),
]
