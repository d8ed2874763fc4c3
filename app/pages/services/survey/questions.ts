import type { Survey } from '@api/models/services'

interface Question {
  field: keyof Survey
  title: string
  /** Answers to choose from; a scale of ten or a text have none. */
  answers?: { value: string; label: string }[]
  kind?: 'scale' | 'text' | 'comment'
  hint?: string
  needed?: boolean
}

const answers = (...labels: string[]) =>
  labels.map((label, place) => ({ value: String(place + 1), label: `ServiceSurvey.${label}` }))
const yesNo = [
  { value: 'si', label: 'Sí' },
  { value: 'no', label: 'No' },
]

export const SURVEY: Question[] = [
  { field: 'generalService', title: 'ServiceSurvey.Q1', answers: answers('A1', 'A2', 'A3'), needed: true },
  { field: 'personnel', title: 'ServiceSurvey.Q2', answers: answers('A4', 'A5', 'A6', 'A7', 'A8'), needed: true },
  { field: 'recommendation', title: 'ServiceSurvey.Q3', answers: answers('A9', 'A10', 'A11'), needed: true },
  {
    field: 'privateComment',
    title: 'ServiceSurvey.Q4',
    kind: 'comment',
    hint: 'ServiceSurvey.PLACEHOLDER1',
    needed: true,
  },
  {
    field: 'publicComment',
    title: 'ServiceSurvey.Q5',
    kind: 'comment',
    hint: 'ServiceSurvey.PLACEHOLDER2',
    needed: true,
  },
]

/** Of the partner edition, which speaks Spanish alone. */
export const EXIT_SURVEY: Question[] = [
  {
    field: 'generalService',
    title: '¿Cómo califica en general su experiencia de servicio en la distribuidora?',
    kind: 'scale',
    needed: true,
  },
  {
    field: 'personnel',
    title:
      '¿Cómo califica la explicación que le dio el asesor de servicio en referencia a los trabajos realizados a su unidad?',
    kind: 'scale',
    needed: true,
  },
  {
    field: 'deliveryDate',
    title: '¿Cómo califica el cumplimiento del día y hora acordado para la entrega de su unidad?',
    kind: 'scale',
    needed: true,
  },
  {
    field: 'serviceAttitude',
    title: '¿Cómo califica la amabilidad y actitud de servicio de la persona que lo Atendió?',
    kind: 'scale',
    needed: true,
  },
  { field: 'warranty', title: '¿Ha tramitado alguna garantía para su unidad?', answers: yesNo, needed: true },
  {
    field: 'returnParts',
    title: '¿Le entregaron las refacciones que fueron reemplazadas de su servicio?',
    answers: yesNo,
    needed: true,
  },
  {
    field: 'recommendation',
    title: '¿Qué tan dispuesto esta para recomendar a este distribuidor con algún Familiar, amigo o conocido?',
    kind: 'scale',
    needed: true,
  },
  { field: 'employeeAttended', title: 'Persona que lo atendió', kind: 'text' },
  { field: 'noOrder', title: 'No. De Orden de Servicio', kind: 'text' },
  { field: 'customerName', title: 'Nombre del cliente o empresa', kind: 'text' },
  { field: 'contactInfo', title: 'Teléfono / Correo', kind: 'text' },
  {
    field: 'useMyInfo',
    title: 'Consiento que mis datos personales se utilicen exclusivamente con fines de Publicidad y mercadotecnia.',
    answers: yesNo,
    needed: true,
  },
  { field: 'privateComment', title: 'Comentarios adicionales:', kind: 'comment' },
]
