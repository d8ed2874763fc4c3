import { t } from '@/core/text/language'

/** The colours of tags, with their names. */
export const TAG_COLORS = {
  salmon: 'COLORS.SALMON',
  cornflowerblue: 'COLORS.BLUE',
  lightseagreen: 'COLORS.TURQUOISE',
  sandybrown: 'COLORS.ORANGE',
  blueviolet: 'COLORS.VIOLET',
  teal: 'COLORS.TEAL',
}

const saved = [
  ['SERVICES_PARTS.NEED_ORDER', 'salmon'],
  ['SERVICES_PARTS.ORDER', 'cornflowerblue'],
  ['SERVICES_PARTS.PAID', 'lightseagreen'],
  ['SERVICES_PARTS.INSTALL', 'lightseagreen'],
  ['SERVICES_PARTS.WAITING', 'sandybrown'],
] as const

/** Tags that every workshop finds ready, named in the language in use. */
export const savedTags = () => saved.map(([key, color]) => ({ name: t(key), color }))
