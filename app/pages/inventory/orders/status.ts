import { ORDER_STATUS } from '@/tables/codes'
import { label } from '@/core/text/labels'

const tones = { 2: 'busy', 3: 'info', 4: 'info', 5: 'busy', 6: 'good', 30: 'bad' } as const

/** An order's status as a chip. */
export const chipOf = (status: number) => ({
  text: label(ORDER_STATUS, status),
  tone: (tones as Partial<Record<number, (typeof tones)[keyof typeof tones]>>)[status],
})

/** From here on the supplier has said what it has. */
export const QUOTED = 2

interface Step {
  from: number
  to: number
  title: string
  question?: string
}
/** What the workshop does with an order; the rest is up to the supplier. */
export const steps: Step[] = [
  {
    from: QUOTED,
    to: 3,
    title: 'Aceptar orden',
    question: '¿Deseas confirmar los productos al cliente? Aún los debe aceptar él.',
  },
  { from: QUOTED, to: 30, title: 'Cancelar orden', question: '¿Deseas cancelar la orden?' },
  { from: 3, to: 4, title: 'Pagar Orden' },
  { from: 5, to: 6, title: 'Recibido' },
]
