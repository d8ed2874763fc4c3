/** Lower case without accents, so that "maria" finds "María". */
export const fold = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase()

/** What was typed into a search, as single words. Each of them has to be found, wherever it stands. */
export const wordsOf = (search: string) => fold(search).split(/\s+/).filter(Boolean)

interface Part {
  text: string
  hit: boolean
}

/** Cuts a text where the words begin and end in it. */
export function marks(text: string, words: string[]): Part[] {
  if (!words.length) return [{ text, hit: false }]
  const shown = text.normalize('NFC')
  const folded = fold(shown)
  // A few letters of other scripts fold into two, and the places would no longer fit.
  if (folded.length !== shown.length) return [{ text, hit: false }]

  const hits = new Uint8Array(shown.length)
  for (const word of words)
    for (let at = folded.indexOf(word); at >= 0; at = folded.indexOf(word, at + 1)) hits.fill(1, at, at + word.length)

  const parts: Part[] = []
  for (let from = 0, to = 1; to <= shown.length; to++) {
    if (to < shown.length && hits[to] === hits[from]) continue
    parts.push({ text: shown.slice(from, to), hit: hits[from] === 1 })
    from = to
  }
  return parts
}
