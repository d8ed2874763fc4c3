import type { ChecklistItem } from '@api/models/services'
import { choices } from './checklist'

const condition = {
  type: 'multiple',
  options: [
    { value: 0, label: 'Common.GOOD', classBtn: 'btn-success' },
    { value: 1, label: 'Common.DAMAGED', classBtn: 'btn-danger' },
    { value: 2, label: 'Common.DOESNT_HAVE', classBtn: 'btn-warning' },
  ],
}
const item = (hashValue: string, name: string, vehicleTypeShow: number[]): ChecklistItem => {
  const label = `GENERAL_RECEPTION_VALUES.${name}`
  return { hashValue, label, langString: label, vehicleTypeShow, values: condition }
}

export const GENERAL_RECEPTION_VALUES: readonly ChecklistItem[] = [
  item('instrumentos_tablero', 'BOARD_INSTRUMENTS', [1, 2, 3]),
  item('luces', 'LIGHTS', [1, 2, 3]),
  item('calefaccion', 'HEATING', [1, 3]),
  item('radio', 'RADIO', [1, 2, 3]),
  item('cenicero', 'ASH_TRAY', [1, 3]),
  item('encendedor', 'LIGHTER', [1, 3]),
  item('bocinas', 'SPEAKERS', [1, 2, 3]),
  item('botones_interiores', 'INTERIOR_BUTTONS', [1, 3]),
  item('manijas_interiores', 'INTERIOR_HANDLES', [1, 3]),
  item('claxon', 'HORN', [1, 2, 3]),
  item('limpiadores', 'WIPERS', [1, 3]),
  item('espejo_retrovisor', 'REAR_VIEW_MIRROR', [1, 3]),
  item('tapetes', 'MATS', [1, 3]),
  item('vestiduras', 'CLOTHING', [1, 3]),
  item('espejos_laterales', 'SIDE_MIRRORS', [1, 2, 3]),
  item('cristales', 'CRYSTALS', [1, 2, 3]),
  item('molduras', 'FULL_FRAMES', [1, 2, 3]),
  item('tapones_llantas', 'TIRE_CAPS', [1, 3]),
  item('antena', 'ANTENNA', [1, 2, 3]),
  item('tapon_gasolina', 'GAS_CAP', [1, 2, 3]),
  item('birlo_seguridad', 'SAFETY_PIN', [1, 3]),
  item('estuche_herramienta', 'TOOLBOX', [1, 2, 3]),
  item('llave_cruz', 'TIRE_IRON', [1, 3]),
  item('triangulos_seguridad', 'SAFETY_TRIANGLES', [1, 2, 3]),
  item('llanta_refaccion', 'SPARE_TIRE', [1, 3]),
  item('maneral_gato', 'HYDRAULIC_JACK_HANDLE', [1, 3]),
  item('gato', 'HYDRAULIC_JACK', [1, 3]),
  item('extintor', 'FIRE_EXTINGUISHER', [1, 2, 3]),
]

const yesNo = choices('Sí', 'No')
const vendraItem = (hashValue: string, label: string): ChecklistItem => ({
  hashValue,
  label,
  vehicleTypeShow: [4, 5, 6],
  values: yesNo,
})

/** Some keys stand in both lists and mean other answers there. */
export const VENDRA_GENERAL_RECEPTION_VALUES: readonly ChecklistItem[] = [
  vendraItem('tapetes', 'TAPETES'),
  vendraItem('cables', 'CABLES'),
  vendraItem('espejo', 'ESPEJO'),
  vendraItem('herramientas', 'HERRAMIENTAS'),
  vendraItem('radio', 'RADIO'),
  vendraItem('gato', 'GATO'),
  vendraItem('cdb_civil', 'C. D. B. CIVIL'),
  vendraItem('llanta_refaccion', 'LLANTA REFACCIÓN'),
  vendraItem('encendedor', 'ENCENDEDOR'),
  vendraItem('pintura_rayada', 'PINTURA RAYADA'),
  vendraItem('limpiadores', 'LIMPIADORES'),
  vendraItem('golpes', 'GOLPES'),
  vendraItem('antena', 'ANTENA'),
  vendraItem('manual_prop', 'MANUAL PROP.'),
  vendraItem('tapones', 'TAPONES'),
  vendraItem('tapon_gasolina', 'TAPÓN GASOLINA'),
  vendraItem('reflejantes', 'REFLEJANTES'),
  vendraItem('extinguidor', 'EXTINGUIDOR'),
]
