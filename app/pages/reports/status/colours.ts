interface Colours {
  color?: string
  fontColor?: string
}

/** By what stands in the name of a status; the first that fits holds. */
const known: [words: string[], color: string, fontColor: string][] = [
  [['en diagnóstico'], '#EFEFEF', '#333'],
  [['dificultad para diagnóstico', 'falta técnico'], '#ec3423', 'white'],
  [['cotización'], '#68349a', 'white'],
  [['falta autorización'], '#f29c4b', '#333'],
  [['falta de refacciones'], '#fcff55', '#333'],
  [['reparación', 'proceso'], '#16a085', 'white'],
  [['unidad reparada'], '#23a9e6', 'white'],
]

export function coloursOf(status = ''): Colours {
  if (!status) return {}
  const text = status.toLowerCase()
  const [, color, fontColor = '#333'] = known.find(([words]) => words.some((word) => text.includes(word))) ?? []
  return { color, fontColor }
}
