import { t } from '@/core/text/language'

/** A sticker's colour may be stored in any of the languages. */
const colours = [
  { title: 'COLORS.YELLOW', names: ['amarillo', 'yellow', 'amarelo'] },
  { title: 'COLORS.PINK', names: ['rosa', 'pink'] },
  { title: 'COLORS.RED', names: ['rojo', 'red', 'vermelho'] },
  { title: 'COLORS.GREEN', names: ['verde', 'green'] },
  { title: 'COLORS.BLUE', names: ['azul', 'blue'] },
]

/** In the language in use. */
export const hologramText = (stored = '') =>
  t(colours.find(({ names }) => names.includes(stored.toLowerCase()))?.title ?? stored)
