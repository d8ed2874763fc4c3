/*
 * Describes a workshop's repair orders as a table of jobs, then plays them out. jobs builds the
 * table from the cars, parts and staff in Shop, and seedOrders hands each job to work, which gives
 * back a function that yields the order. Later steps (archiving, closing, billing, notes, a
 * survey) call that function inside a past callback, when the order has to exist. The map of those
 * functions, under the job names, is returned and also gives Orders and OrderName their types.
 */
import { mapValues, type Books } from './books'
import type { seedCustomers } from './customers'
import type { seedParts } from './inventory'
import { bought, labour, repair, stocked } from './lines'
import type { seedStaff } from './money'
import { quickChecklist } from './settings'
import type { Job, Workshop } from './work'

/** What orders, sales and purchases are made of. */
export interface Shop
  extends ReturnType<typeof seedCustomers>, ReturnType<typeof seedParts>, ReturnType<typeof seedStaff> {
  /**
   * The rest comes from what the seeders return, so a new member there shows up in Shop by itself.
   */
  books: Books
}

/** Answers to a reception checklist, all in good order but one. */
const answers = (items: { hashValue: string }[], damaged: string) =>
  Object.fromEntries(items.map(({ hashValue }) => [hashValue, { bool: hashValue === damaged ? 1 : 0 }]))

/**
 * The repairs declared first are shared: oilChange, for instance, is used by five jobs, so a
 * change of price or quantity here reaches all of them.
 */
function jobs({ cars, part, staff: { ana, luis } }: Shop) {
  const oilChange = repair(
    'Cambio de aceite',
    stocked(part.oil, 4),
    stocked(part.oilFilter),
    labour('Cambio de aceite y filtro', 250, 60, luis),
  )
  const frontBrakes = repair(
    'Frenos delanteros',
    stocked(part.frontPads),
    bought('Rectificado de discos', 90, 150, 2),
    labour('Cambio de balatas delanteras', 450, 100, ana),
    labour('Purga de frenos', 200, 50, ana),
  )
  const tuneUp = repair(
    'Afinación menor',
    stocked(part.sparkPlug, 4),
    stocked(part.airFilter),
    bought('Limpiador de inyectores', 60, 110),
    labour('Afinación y limpieza de inyectores', 650, 150, luis),
  )
  // The labour name is also a key under tasks in vanOrder and order6, so rename it in all three
  // places.
  const shocks = repair(
    'Amortiguadores traseros',
    stocked(part.rearShock, 2),
    labour('Cambio de amortiguadores', 500, 120, ana),
  )
  const lights = repair('Faros', stocked(part.headlight, 2), labour('Alineación de faros', 150, 40, luis))
  const battery = repair('Batería', stocked(part.battery), labour('Instalación de batería', 100, 30, luis))
  // 600 with VAT.
  const diagnosis = repair('Diagnóstico con escáner', labour('Diagnóstico con escáner', 600 / 1.16, 120, luis))

  // Days count back from today, so within a job the numbers fall as work advances: closed is
  // received at 40, authorized at 39, moved at 38 and 37 and paid at 37. In a payment, undefined
  // keeps the second place when no amount is given but a third value follows. The three payments
  // of invoiced, 100 + 200 + 300, make up the 600 of its diagnosis. warranty brings back the aveo
  // whose tune-up is in closed. The satisfies at the end keeps the job names as literal keys,
  // which OrderName depends on.
  return {
    ofDeletedCustomer: {
      vehicle: cars.ibiza,
      received: 52,
      repairs: [oilChange],
      authorized: 52,
      moves: { 3: 51, 4: 51 },
      payments: [[51, undefined, 0]],
    },
    archived: {
      vehicle: cars.motorcycle,
      received: 46,
      repairs: [repair('Servicio de motocicleta', stocked(part.oil20, 2), labour('Servicio general', 550, 130, luis))],
      authorized: 45,
      moves: { 3: 44, 4: 43 },
      payments: [[43, undefined, 2]],
    },
    closed: {
      vehicle: cars.aveo,
      received: 40,
      checkIn: { discount: { rate: 10 } },
      repairs: [tuneUp],
      refused: [lights],
      authorized: 39,
      moves: { 3: 38, 4: 37 },
      payments: [[37]],
    },
    billCancelled: {
      vehicle: cars.cargo,
      received: 35,
      repairs: [shocks],
      authorized: 34,
      moves: { 3: 33, 4: 32 },
      payments: [[32]],
    },
    invoiced: {
      vehicle: cars.anaCar,
      received: 31,
      repairs: [diagnosis],
      authorized: 31,
      moves: { 3: 30, 4: 30 },
      payments: [
        [29, 100, 0],
        [21, 200, 3],
        [13, 300, 2],
      ],
    },
    order5: {
      vehicle: cars.jetta,
      received: 26,
      repairs: [frontBrakes, oilChange],
      refused: [shocks],
      authorized: 25,
      moves: { 3: 24, 5: 23 },
      expenses: [['Grúa de regreso', 350]],
    },
    owed: {
      vehicle: cars.mazda,
      received: 24,
      repairs: [frontBrakes, tuneUp],
      authorized: 23,
      moves: { 3: 21, 4: 20 },
      payments: [[20, 500, 0]],
    },
    order4: {
      vehicle: cars.motorcycle,
      received: 15,
      repairs: [
        repair(
          'Frenos y batería',
          bought('Balatas de motocicleta', 180, 320),
          labour('Cambio de balatas', 300, 80, luis),
        ),
        battery,
      ],
      refused: [lights],
      authorized: 14,
      moves: { 2: 14, 3: 12, 4: 11 },
      expenses: [['Mensajería de refacciones', 120]],
      payments: [[11, 900, 2]],
    },
    full: {
      vehicle: cars.anaCar,
      received: 10,
      checkIn: {
        kilometers: 61200,
        gas: '3',
        receptionTemplateId: quickChecklist.id,
        receptionChecklist: answers(quickChecklist.options, 'espejos_laterales'),
        receptionComments: 'Rechinan los frenos al detenerse y vibra el volante.',
        receptionToDoComments: 'Revisar balatas y discos. Cambio de aceite pendiente.',
        images: ['foto-frente', 'foto-costado', 'foto-tablero'],
        receptionImage: 'dibujo-recepcion',
        receptionSignature: 'firma-ana',
        checklist: { check_engine: 0, nivel_aceite: 0, sistema_frenos: 1, sistema_frenos_desc: 'Balatas a 2 mm' },
      },
      repairs: [frontBrakes, oilChange],
      refused: [battery],
      authorized: 9,
      moves: { 2: 9, 3: 8, 4: 7 },
      expenses: [['Rectificado externo', 180]],
      payments: [[7]],
    },
    vanOrder: {
      vehicle: cars.van,
      received: 9,
      repairs: [shocks, oilChange],
      authorized: 8,
      moves: { 2: 7 },
      tasks: { 'Cambio de amortiguadores': 5, 'Cambio de aceite y filtro': 3 },
    },
    truckOrder: {
      vehicle: cars.truck,
      received: 8,
      repairs: [
        repair(
          'Fuga de aire',
          bought('Válvula de freno de aire', 1450, 2100),
          labour('Cambio de válvula', 800, 200, ana),
        ),
      ],
      authorized: 6,
      moves: { 2: 6 },
      tasks: { 'Cambio de válvula': 2 },
    },
    warranty: {
      vehicle: cars.aveo,
      received: 6,
      checkIn: { orderType: 2, receptionComments: 'Un faro parpadea desde la afinación.' },
      repairs: [lights],
      authorized: 6,
      moves: { 2: 5 },
    },
    order6: {
      vehicle: cars.crv,
      received: 5,
      repairs: [tuneUp, shocks],
      refused: [frontBrakes],
      authorized: 4,
      moves: { 2: 4, 3: 2, 6: 1 },
      tasks: { 'Cambio de amortiguadores': 3 },
      expenses: [['Lavado exterior', 90]],
    },
    order3: {
      vehicle: cars.classic,
      received: 3,
      repairs: [frontBrakes, tuneUp],
      refused: [battery],
      authorized: 3,
      moves: { 2: 2, 3: 1 },
      expenses: [['Refacciones de urgencia', 240]],
      payments: [[1, 800, 0]],
    },
    order2: {
      vehicle: cars.rio,
      received: 2,
      repairs: [
        repair(
          'Sistema de enfriamiento',
          stocked(part.waterPump),
          stocked(part.coolant, 4),
          labour('Cambio de bomba de agua', 700, 150, luis),
          labour('Prueba de presión', 150),
        ),
      ],
      authorized: 1,
      moves: { 2: 1 },
      tasks: { 'Cambio de bomba de agua': 2 },
    },
    suggested: {
      vehicle: cars.pickup,
      received: 1,
      checkIn: { kilometers: 143000, receptionComments: 'Servicio de mantenimiento.' },
    },
    order0: {
      vehicle: cars.yaris,
      received: 0,
      checkIn: { receptionComments: 'Servicio de los 35,000 km y un faro fundido.' },
      repairs: [oilChange, lights],
    },
  } satisfies Record<string, Job>
}

/** Notes on an order as its messages tab and its customer write them. */
const messages = [
  { text: 'Su vehículo ya está en el taller. Le avisamos en cuanto tengamos el diagnóstico.' },
  { text: '¿Me pueden mandar una foto de las balatas?', isCustomer: true },
  {
    text: 'Así se ven las balatas que retiramos junto a las nuevas.',
    files: [{ name: 'foto-balatas', fileName: 'balatas.svg', type: 'image/svg+xml' }],
  },
  { text: 'Cobrar el rectificado al costo: es cliente frecuente.', isInternal: true },
  {
    text: 'Le compartimos la póliza de garantía.',
    files: [{ name: 'poliza-garantia', fileName: 'garantia.pdf', type: 'application/pdf' }],
  },
  {
    text: 'Prueba de la rueda después del cambio.',
    files: [{ name: 'video-balatas', fileName: 'prueba.mp4', type: 'video/mp4' }],
  },
]

const survey = {
  generalService: 3,
  personnel: 5,
  recommendation: 3,
  publicComment: 'Me explicaron todo antes de empezar y entregaron a tiempo.',
  privateComment: 'Estaría bien poder pagar en línea.',
  qualification: 5,
}

export function seedOrders(shop: Shop, { work }: Workshop) {
  const { world, add, change, call, past, name } = shop.books
  const orders = mapValues(jobs(shop), (job: Job, key) => {
    // work runs once for each job here; the order itself is asked for later, in the callback, and
    // must exist by 09:30 on the day the job is received.
    const order = work(job)
    past(job.received, '09:30', () => name({ [key]: order() }))
    return order
  })

  // The job's last move and payment are also 43 days ago, so the evening hour matters: an earlier
  // one could put archiving ahead of them.
  past(43, '18:00', () => change('Service', orders.archived(), { archived: true }))
  // One day after the payment at 37. The clock is read inside the callback, so closedAt carries
  // the time at which the step runs.
  past(36, '18:00', () => change('Service', orders.closed(), { closed: true, closedAt: world.now().toISOString() }))

  // Gives back a callback, so the order is looked up only when the bill is made; void drops the
  // result of call.
  const bill = (order: keyof typeof orders) => () => void call('Service.createBill', orders[order]().id)
  past(32, '18:00', bill('billCancelled'))
  // Has to follow the bill of the evening before: sat_uuid is read here, in the callback, and the
  // ! takes for granted that billing has filled it in.
  past(31, '09:00', () => void call('Service.cancelBill', orders.billCancelled().sat_uuid!))
  past(30, '18:00', bill('invoiced'))

  const note = (at: number) => () => {
    const { id: serviceId, customerId } = orders.full()
    // The two false flags come before the spread, so a message that sets isCustomer or isInternal
    // overrides them.
    add('Note', { serviceId, customerId, isCustomer: false, isInternal: false, ...messages[at] })
  }
  // At most two messages a day: indexes 0 to 5 fall on days 10, 9, 9, 8, 8 and 7, at 10:30 to
  // 15:30. The first comes an hour after the order is named. The hour is built as 1 followed by
  // the index, so an eleventh message would give 110:30, which is no time of day.
  messages.forEach((_, at) => past(10 - Math.ceil(at / 2), `1${at}:30`, note(at)))
  // The survey is addressed by the order's filesPrefix, not by its id.
  past(6, '19:00', () => void call('Service.createSurvey', orders.full().filesPrefix, survey))
  return orders
}
export type Orders = ReturnType<typeof seedOrders>
/**
 * Follows from the keys of jobs: adding a job there adds its name here.
 */
export type OrderName = keyof Orders
