/*
 * Adapts an account's settings: extra order statuses, a reception checklist of its own and the
 * public profile. The checklist is built once at load, from some of the standard items and two
 * made here, and seedSettings stores it. The status list and the profile are changed, not added,
 * so both must exist for the company beforehand.
 */
import type { ChecklistItem } from '../../api/models/services'
import { GENERAL_RECEPTION_VALUES } from '../../app/tables/receptionChecklists'
import type { Books } from './books'

/**
 * `at` is the index that map passes; it keeps the hash values apart, ending in -0 and -1.
 */
const ownItem = (name: string, at: number): ChecklistItem => ({
  label: name,
  langString: name,
  hashValue: `1735689600000-${at}`,
  vehicleTypeShow: [1, 3],
  values: {
    type: 'multiple',
    options: [
      { value: 0, label: 'Bien', classBtn: 'btn-success' },
      { value: 1, label: 'Dañado', classBtn: 'btn-danger' },
      { value: 2, label: 'No tiene', classBtn: 'btn-warning' },
    ],
  },
})
/**
 * Matched against hashValue. The checklist follows the order of the standard items, not of this
 * list, and a value that isn't among them drops out silently.
 */
const quickItems = ['luces', 'cristales', 'espejos_laterales', 'llanta_refaccion', 'gato']

/** A reception checklist of the workshop's own. */
export const quickChecklist = {
  id: '3f0f6f6e-7a44-4c57-9d0e-5f1d6f0c2b11',
  name: 'Recepción rápida',
  options: [
    ...GENERAL_RECEPTION_VALUES.filter(({ hashValue }) => quickItems.includes(hashValue)).map((item) => ({
      ...item,
      selected: true,
    })),
    ...['Tarjeta de circulación', 'Objetos de valor'].map(ownItem),
  ],
}

export function seedSettings({ world, id, add, change }: Books) {
  // The `!` checks nothing at run time: without a list of type 0, reading statusList below throws.
  const list = world.having('Status', 'companyId', id).find(({ type }) => type === 0)!
  const added = [
    { id: 6, description: 'Lavado', show: true, order: 6 },
    { id: 7, description: 'En espera del seguro', show: false, order: 7 },
  ]
  // The field gets a whole new array, so the existing statuses are spread in first to keep them.
  change('Status', list, { statusList: [...list.statusList, ...added] })

  add('ConfigData', { configType: 'RECEPTION_VALUES_TEMPLATES', data: [quickChecklist] })

  change('PublicProfile', world.having('PublicProfile', 'companyId', id)[0]!, {
    email: 'taller@example.com',
    companyName: 'Taller Mendoza',
    cellphone: '(555)123-4000',
    phone: '(555)123-4001',
    zip: '06700',
    country: 'México',
    web: 'https://taller-mendoza.example.com',
    address: 'Av. Chapultepec 214, Roma Norte, Ciudad de México',
    shortDescription: 'Mecánica general para autos y camionetas',
    description: 'Más de veinte años de afinaciones, frenos y suspensiones, con presupuesto antes de empezar.',
    specializations: ['Afinación', 'Frenos', 'Suspensión'],
    images: ['taller-fachada', 'taller-patio'],
    available: true,
  })
}
