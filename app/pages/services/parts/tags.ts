import { t } from '@/core/text/language'

export const TAG_COLORS = ['salmon', 'cornflowerblue', 'lightseagreen', 'sandybrown', 'blueviolet', 'teal'] as const

const saved = [
  ['SERVICES_PARTS.NEED_ORDER', 'salmon'],
  ['SERVICES_PARTS.ORDER', 'cornflowerblue'],
  ['SERVICES_PARTS.PAID', 'lightseagreen'],
  ['SERVICES_PARTS.INSTALL', 'lightseagreen'],
  ['SERVICES_PARTS.WAITING', 'sandybrown'],
] as const

/** Tags that every workshop finds ready, named in the language in use. */
export const savedTags = () => saved.map(([key, color]) => ({ name: t(key), color }))
