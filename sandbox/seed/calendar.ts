/*
 * Seeds the appointments and reminders of the demo workshop, dated by their distance from today. A
 * table of visits, built from the shop's vehicles, is stored by a callback six days back, which
 * leaves the results in a variable that a callback three days back reads, so the first must have
 * run by then. The remaining reminders come from their own table and look up their orders inside
 * their callbacks.
 */
import type { Appointment, Reminder } from '../../api/models/messages'
import { mapValues } from './books'
import type { OrderName, Orders, Shop } from './orders'

interface Visit extends Partial<Appointment> {
  /** From today on. */
  in: number
  at: string
}

const visits = ({ cars }: Shop): Record<string, Visit> => {
  const of = ({ id: vehicleId, customerId }: { id: number; customerId: number }) => ({ vehicleId, customerId })
  return {
    past: { in: -3, at: '09:00', ...of(cars.classic), name: 'Cita de Laura Cárdenas', status: 1, attended: true },
    missed: { in: -2, at: '11:00', ...of(cars.mazda), name: 'Cita de Fernando Quiroz', status: 1 },
    toConfirm: {
      in: 0,
      at: '18:00',
      ...of(cars.yaris),
      name: 'Ruido en la suspensión',
      status: 0,
      phone: '(555)590-2473',
      vehicleName: 'Yaris',
      toDo: [{ description: 'Revisar amortiguadores' }, { description: 'Alineación' }],
    },
    today: {
      in: 0,
      at: '16:00',
      ...of(cars.anaCar),
      name: 'Cita de Ana López',
      status: 1,
      phone: '(555)123-4567',
      email: 'ana.lopez@example.com',
      problem: 'Revisión de frenos a los 500 km',
    },
    tomorrow: { in: 1, at: '10:00', ...of(cars.jetta), name: 'Cita de Bruno Castillo', status: 1 },
    rejected: { in: 1, at: '13:00', ...of(cars.crv), name: 'Cita de Carmen Villegas', status: 2 },
    stranger: { in: 2, at: '12:00', name: 'Cotizar hojalatería', status: 1, phone: '(555)811-0922' },
    nextWeek: { in: 7, at: '10:00', ...of(cars.pickup), name: 'Servicio de la unidad 7', status: 1 },
  }
}

/** Days from today, and the order to remember. */
const reminders: [days: number, order: OrderName, concept: string, rest?: Partial<Reminder>][] = [
  [-20, 'archived', 'Llamada de calidad', { solved: true }],
  [-4, 'closed', 'Ofrecer el servicio de los 50,000 km'],
  [-1, 'owed', 'Cobrar el saldo pendiente'],
  [0, 'full', 'Llamada de calidad'],
  [1, 'order2', 'Confirmar la llegada de la bomba de agua'],
  [4, 'order6', 'Revisar amortiguadores delanteros'],
  [12, 'order4', 'Comprobar la carga de la batería'],
]

export function seedCalendar(shop: Shop, orders: Orders) {
  const { add, change, day, past } = shop.books
  let made!: Record<string, Appointment>
  past(6, '12:00', () => {
    // Takes `in` and `at` out of the visit and turns them into `date`; the other fields are stored
    // as they stand.
    made = mapValues(visits(shop), ({ in: days, at, ...visit }) =>
      add('Appointment', { ...visit, date: day(days, at) }),
    )
    // Due today, one day ahead of the visit that lends it its concept and customer.
    const { id: appointmentId, name: concept, customerId } = made.tomorrow!
    add('Reminder', { appointmentId, customerId, concept, dueDate: day(0, '10:00'), email: true, sms: false })
  })
  past(3, '09:25', () => change('Service', orders.order3(), { appointmentId: made.past!.id }))
  // Each reminder is written at least two days back, and a day before it falls due if that is
  // earlier: -20 gives max(2, 21) = 21, while 12 gives max(2, -11) = 2.
  for (const [days, order, concept, rest] of reminders)
    past(Math.max(2, 1 - days), '18:30', () => {
      const { id: serviceId } = orders[order]()
      add('Reminder', { serviceId, concept, dueDate: day(days, '09:00'), ...rest })
    })
}
