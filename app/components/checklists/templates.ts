import type { ChecklistItem, ReceptionTemplate } from '@api/models/services'
import { merge } from '@/core/screen/draft'
import { GENERAL_RECEPTION_VALUES } from '@/tables/receptionChecklists'

/** An item of the workshop's own, as the form shows it. */
export interface OwnItem {
  /** Orders keep their answers under it, so an item keeps its key for ever. */
  hashValue: string
  name: string
  fine: string
  damaged: string
  missing: string
  vehicleTypes: number[]
}

export interface TemplateForm {
  name: string
  /** Keys of the standard items asked. */
  standard: string[]
  own: OwnItem[]
}

const isStandard = ({ hashValue }: ChecklistItem) =>
  GENERAL_RECEPTION_VALUES.some((item) => item.hashValue === hashValue)

export function formOf({ name, options }: ReceptionTemplate): TemplateForm {
  const own = options
    .filter((item) => !isStandard(item))
    .map(({ hashValue, label, vehicleTypeShow = [], values }) => {
      const answer = (classBtn: string) => values.options.find((option) => option.classBtn === classBtn)?.label ?? ''
      return {
        hashValue,
        name: label,
        fine: answer('btn-success'),
        damaged: answer('btn-danger'),
        missing: answer('btn-warning'),
        vehicleTypes: [...vehicleTypeShow],
      }
    })
  return { name, standard: options.filter(isStandard).map(({ hashValue }) => hashValue), own }
}

const itemOf = ({ hashValue, name, fine, damaged, missing, vehicleTypes }: OwnItem): ChecklistItem => ({
  label: name,
  langString: name,
  hashValue,
  vehicleTypeShow: [...vehicleTypes].sort((a, b) => a - b),
  values: {
    type: 'multiple',
    options: [
      { value: 0, label: fine, classBtn: 'btn-success' },
      { value: 1, label: damaged, classBtn: 'btn-danger' },
      { value: 2, label: missing, classBtn: 'btn-warning' },
    ],
  },
})

export const templateOf = ({ name, standard, own }: TemplateForm, id: string): ReceptionTemplate => ({
  id,
  name,
  options: [
    ...GENERAL_RECEPTION_VALUES.filter(({ hashValue }) => standard.includes(hashValue)).map((item) => ({
      ...item,
      selected: true,
    })),
    ...own.map(itemOf),
  ],
})

/**
 * The list as stored, with the template in its place or, if it is new or was deleted meanwhile, at the end. `before` is
 * what its editing began with: the items that a colleague has added since stay.
 */
export function putTemplate(
  list: ReceptionTemplate[] = [],
  id: string,
  edited: TemplateForm,
  before: TemplateForm = edited,
): ReceptionTemplate[] {
  if (!list.some((entry) => entry.id === id)) return [...list, templateOf(edited, id)]
  return list.map((entry) => (entry.id === id ? templateOf(merge(before, edited, formOf(entry)), id) : entry))
}
