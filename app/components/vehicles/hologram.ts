/** The colours of the emissions sticker, stored in Spanish; older records may hold them in another language. */
export const HOLOGRAMS = [
  { title: 'COLORS.YELLOW', value: 'Amarillo', others: ['Yellow', 'Amarelo'] },
  { title: 'COLORS.PINK', value: 'Rosa', others: ['Pink'] },
  { title: 'COLORS.RED', value: 'Rojo', others: ['Red', 'Vermelho'] },
  { title: 'COLORS.GREEN', value: 'Verde', others: ['Green'] },
  { title: 'COLORS.BLUE', value: 'Azul', others: ['Blue'] },
]

export const findHologram = (stored = '') =>
  HOLOGRAMS.find(({ value, others }) => [value, ...others].some((name) => name.toLowerCase() === stored.toLowerCase()))
