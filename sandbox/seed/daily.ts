/*
 * Creates a steady run of everyday orders over the 54 days before today, and then what follows
 * from some of them: invoices, a payment supplement, surveys and notes. A running number, the
 * order's position in `made`, decides car, employee, job, discount and payment, so the data comes
 * out varied without chance. `work` answers an order that can be read only later, which is why the
 * follow-ups run in dated callbacks and call `order()` inside them.
 */
import { subDays } from 'date-fns'
import type { Service, Survey } from '../../api/models/services'
import type { Vehicle } from '../../api/models/vehicles'
import { bought, labour, repair, satKeys, type Draft } from './lines'
import { addCustomer, car, person, taxed } from './customers'
import type { Shop } from './orders'
import type { Job, Later, Workshop } from './work'

/** Who comes again and again, with the car they bring. */
const regulars = [
  ['Adriana', 'Solano', '(555)810-1101', 'Nissan', 'March', 2018, 'RMA-11-21'],
  ['Benito', 'Arce', '(555)810-1102', 'Chevrolet', 'Beat', 2021, 'RMB-12-32'],
  ['Cecilia', 'Montes', '(555)810-1103', 'Volkswagen', 'Vento', 2019, 'RMC-13-43'],
  ['Emilio', 'Zárate', '(555)810-1104', 'Toyota', 'Corolla', 2017, 'RMD-14-54'],
  ['Fabiola', 'Rentería', '(555)810-1105', 'Honda', 'City', 2020, 'RME-15-65'],
  ['Gerardo', 'Ibarra', '(555)810-1106', 'Mazda', 'CX-5', 2018, 'RMF-16-76'],
  ['Irma', 'Delgado', '(555)810-1107', 'Ford', 'Figo', 2019, 'RMG-17-87'],
  ['Jorge', 'Luna', '(555)810-1108', 'Hyundai', 'Accent', 2022, 'RMH-18-98'],
  ['Leticia', 'Campos', '(555)810-1109', 'Kia', 'Forte', 2020, 'RMJ-19-09'],
  ['Mario', 'Escobedo', '(555)810-1110', 'Renault', 'Duster', 2016, 'RMK-20-10'],
] as const

/**
 * In step with `jobs` below: both have five entries and are read with the same number, so the
 * complaint about cold starts goes with the battery. Adding to one list alone would mix them up.
 */
const observations = [
  ['Vibra el volante a más de 80 km/h.', 'Balancear y revisar la dirección.'],
  ['Tarda en arrancar por la mañana.', 'Medir la batería y la marcha.'],
  ['Servicio de mantenimiento.', 'Revisar niveles y filtros.'],
  ['Se oye un golpeteo al pasar topes.', 'Revisar bujes y amortiguadores.'],
  ['El aire acondicionado no enfría.', 'Buscar fugas y recargar gas.'],
] as const

/** By how the workshop did: from displeased to delighted. */
const answers: Partial<Survey>[] = [
  { generalService: '3', personnel: '5', recommendation: '3', qualification: 5, publicComment: 'Excelente trato.' },
  { generalService: '2', personnel: '4', recommendation: '3', qualification: 4, publicComment: 'Rápidos y amables.' },
  { generalService: '2', personnel: '3', recommendation: '2', qualification: 3, publicComment: 'Bien, algo caro.' },
  { generalService: '1', personnel: '2', recommendation: '1', qualification: 1, publicComment: 'Esperé dos horas.' },
]

/** The everyday work of two months: received in the morning, paid in the afternoon. */
export function seedDaily({ books, staff: { ana, luis } }: Shop, { work }: Workshop) {
  const { world, add, call, past, name } = books
  const cars = regulars.map(([first, last, phone, make, model, year, plates], at) => {
    // Regulars at odd positions get tax data; the invoices below rely on that.
    const customer = addCustomer(books, person(first, last, phone, at % 2 ? taxed(first, last, at) : {}))
    const vehicle = car('ana', make, model, year, plates, { kilometers: 30000 + at * 7000 })
    // `car` demands an owner from the customers' table, so 'ana' merely fills the place. It is
    // cleared here, and `customerId` names the real owner.
    return add('Vehicle', { ...vehicle, of: undefined, customerId: customer.id } as Partial<Vehicle>)
  })

  // Functions, because the employee is chosen for each order, and so that each order gets lines of
  // its own.
  const jobs: ((employee: { id: number }) => Draft)[] = [
    (one) => repair('Alineación y balanceo', labour('Alineación y balanceo', 480, 120, one)),
    (one) => repair('Batería', bought('Batería 12 V', 1150, 1690), labour('Cambio de batería', 120, 30, one)),
    (one) => repair('Servicio menor', bought('Kit de servicio', 420, 690), labour('Servicio menor', 350, 90, one)),
    (one) => repair('Suspensión', bought('Juego de bujes', 380, 620), labour('Cambio de bujes', 650, 160, one)),
    (one) => repair('Aire acondicionado', bought('Gas refrigerante', 210, 380), labour('Recarga de gas', 400, 90, one)),
  ]

  const made: { order: Later<Service>; days: number }[] = []
  const isSunday = (days: number) => subDays(world.now(), days).getDay() === 0
  // Depending on the weekday this makes 55, 57 or 58 orders, so the loops below go by
  // `made.length` and not by fixed positions.
  for (let days = 54; days > 0; days--) {
    // Before last month this is what was not thrown away.
    const count = isSunday(days) ? 0 : days <= 30 ? 2 : days % 4 ? 0 : 1
    for (let one = 0; one < count; one++) {
      const at = made.length
      const [employee, [complaint, todo]] = [at % 3 ? luis : ana, observations[at % observations.length]!]
      const job: Job = {
        vehicle: cars[at % cars.length]!,
        received: days,
        checkIn: {
          receptionComments: complaint,
          receptionToDoComments: todo,
          discount: { rate: at % 20 === 7 ? 5 : 0 },
        },
        repairs: [{ ...jobs[at % jobs.length]!(employee), ...satKeys.labour }],
        authorized: days,
        moves: { 3: days, 4: days },
        payments: [[days, undefined, at % 4]],
      }
      made.push({ order: work(job), days })
    }
  }

  // Every eighth order was invoiced on the spot, to those whose tax data is known.
  const later = (days: number, at: number, happen: (id: number, code: string) => void) =>
    past(days, '18:30', () => happen(made[at]!.order().id, made[at]!.order().filesPrefix))
  // Steps of 8 from 1 stay odd, and with ten regulars an odd order has an odd customer: order 17
  // belongs to regular 7, who has tax data. The last two orders are left out to keep `billable`
  // free of an invoice; with 58 orders, number 57 would otherwise be reached.
  for (let at = 1; at < made.length - 2; at += 8) later(made[at]!.days, at, (id) => void call('Service.createBill', id))
  // Order 1 is the first one invoiced above, and this is entered after that invoice for the same
  // day and time.
  later(made[1]!.days, 1, (id) => {
    const [payment] = world.having('Spayment', 'serviceId', id)
    call('Spayment.generatePaymentSupplement', '', { spaymentId: payment!.id })
  })
  for (let at = 4; at < made.length; at += 6)
    later(Math.max(made[at]!.days - 1, 0), at, (_, code) => {
      // `at` is even here, so the half is a whole number: orders 4, 10, 16 and 22 take answers 2,
      // 1, 0 and 3, and then the round repeats.
      const answer = answers[(at / 2) % answers.length]!
      void call('Service.createSurvey', code, { ...answer, privateComment: 'Sin comentarios.' })
    })
  for (let at = 2; at < made.length; at += 9)
    later(made[at]!.days, at, (serviceId) => {
      const { customerId } = world.get('Service', serviceId)!
      const note = { serviceId, customerId, isInternal: false }
      add('Note', { ...note, isCustomer: false, text: 'Su vehículo está listo. Puede pasar por él hasta las 19:00.' })
      add('Note', { ...note, isCustomer: true, text: 'Gracias, paso a las seis.' })
    })
  const last = made.length - 1
  // Picks the last order with an odd number, whose customer has tax data. The orders are at least
  // a day old, so this one can be read by this morning.
  past(0, '08:00', () => name({ billable: made[last % 2 ? last : last - 1]!.order() }))
}
