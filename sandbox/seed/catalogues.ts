/*
 * Fills the catalogues of jobs and packages that the workshop can pick from. Packages are put
 * together with the same helpers as the repairs of an order, so their parts, labour lines and
 * price have the same shape. The records are added directly instead of through dated callbacks,
 * and they need the shop's parts to exist already, since each stocked line copies the part's id,
 * price and stock.
 */
import type { Master, Package } from '../../api/models/catalogue'
import type { Books } from './books'
import { bought, labour, repair, satKeys, stocked } from './lines'
import type { Shop } from './orders'

/**
 * The first entry is also the parent of the fleet's oil change, which finds it by position, so a
 * new job should not be put ahead of it.
 */
const work: Partial<Master>[] = [
  { description: 'Cambio de aceite y filtro', price: 250, cost: 60, flatRate: 1 },
  { description: 'Afinación y limpieza de inyectores', price: 650, cost: 150, flatRate: 2 },
  { description: 'Cambio de kit de distribución', price: 2400, cost: 600, flatRate: 3 },
  { description: 'Cambio de balatas delanteras', price: 450, cost: 100, flatRate: 1 },
  { description: 'Alineación y balanceo', price: 480, cost: 120, flatRate: 1 },
  { description: 'Diagnóstico con escáner', price: 350, cost: 80, flatRate: 1 },
  { description: 'Cambio de bomba de agua', price: 700, cost: 150, flatRate: 2 },
  { description: 'Cambio de amortiguadores', price: 500, cost: 120, flatRate: 2 },
  { description: 'Cambio de rótulas', price: 420, cost: 100, flatRate: 1 },
  { description: 'Lavado de cuerpo de aceleración', price: 380, cost: 90, flatRate: 1 },
  { description: 'Cambio de clutch', price: 2800, cost: 700, flatRate: 5 },
  { description: 'Recarga de gas refrigerante', price: 400, cost: 90, flatRate: 1 },
  { description: 'Rotación de llantas', price: 150, cost: 40, flatRate: 1 },
  { description: 'Purga de frenos', price: 200, cost: 50, flatRate: 1 },
]

/**
 * The price of a package is the sum of its lines, worked out by `repair`. For the front brakes
 * that is pads at 630, two discs at 150 and labour at 450, 1380 in all. `publicPrice` is set by
 * hand and does not follow it: the 10,000 km service adds up to 1180 and shows 1200.
 */
const packages = ({ part }: Shop): Partial<Package>[] => [
  {
    ...repair(
      'Servicio de 10,000 km',
      stocked(part.oil, 4),
      stocked(part.oilFilter),
      stocked(part.airFilter),
      labour('Cambio de aceite y filtro', 250, 60),
    ),
    description: 'Aceite, filtros y revisión de 20 puntos',
    periodicity: 10000,
    measurementType: 'Kilómetros',
    public: true,
    publicPrice: 1200,
  },
  {
    ...repair(
      'Frenos delanteros',
      stocked(part.frontPads),
      bought('Rectificado de discos', 90, 150, 2),
      labour('Cambio de balatas delanteras', 450, 100),
    ),
    description: 'Balatas nuevas y discos rectificados',
    images: ['foto-balatas'],
    periodicity: null,
    measurementType: null,
  },
  {
    ...repair('Afinación mayor', stocked(part.sparkPlug, 4), stocked(part.airFilter), labour('Afinación', 850, 200)),
    description: 'Bujías, filtros y limpieza de inyectores',
    periodicity: 20000,
    measurementType: 'Kilómetros',
  },
  {
    ...repair('Cambio de batería', stocked(part.battery), labour('Instalación de batería', 100, 30)),
    description: 'Con revisión del alternador',
  },
  {
    ...repair('Suspensión trasera', stocked(part.rearShock, 2), labour('Cambio de amortiguadores', 500, 120)),
    description: 'Dos amortiguadores y prueba de manejo',
  },
  {
    ...repair('Sistema de enfriamiento', stocked(part.coolant, 4), labour('Prueba de presión', 150, 40)),
    description: 'Anticongelante nuevo y prueba de presión',
    periodicity: 40000,
    measurementType: 'Kilómetros',
  },
]

/** What the workshop does again and again. */
export function seedCatalogues({ add }: Books, shop: Shop) {
  // The keys are spread first, so an entry could bring its own.
  const [oilChange] = work.map((entry) => add('Master', { ...satKeys.labour, ...entry }))
  add('Master', { description: 'Cambio de aceite de flotilla', price: 200, cost: 60, masterId: oilChange!.id })
  for (const entry of packages(shop)) add('Package', { ...satKeys.labour, ...entry })
}
