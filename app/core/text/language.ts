import { ref, shallowRef } from 'vue'

type Dictionary = { [key: string]: string | Dictionary }

const files = import.meta.glob<string>('/assets/languages/*.json', { query: '?url', import: 'default', eager: true })
const STORED = 'language'

const texts = shallowRef(new Map<string, string>())
let shown = ''

/** Code of the language in use or, while its dictionary loads, of the next one. */
export const language = ref('es-mx')

function leaves(dictionary: Dictionary, path = ''): [string, string][] {
  return Object.entries(dictionary).flatMap(([key, value]) =>
    typeof value === 'string' ? [[path + key, value] as [string, string]] : leaves(value, `${path}${key}.`),
  )
}

/**
 * The text of a dotted key, with `{name}` replaced by the value of that name. Anything else comes back unchanged, so
 * that texts typed by people can pass through.
 */
export function t(key: string, values: Record<string, string | number> = {}): string {
  const text = texts.value.get(key)
  return text?.replace(/{(\w+)}/g, (mark, name: string) => String(values[name] ?? mark)) ?? key
}

let loading = Promise.resolve()
/** Waits for the texts that are on their way, for what does not repaint when they arrive. */
export const textsLoaded = () => loading

/** Shows a language without taking it for the user's choice. If it cannot be loaded, the one in use stays. */
export const setLanguage = (code: string): Promise<void> => (loading = load(code))

async function load(code: string): Promise<void> {
  const file = files[`/assets/languages/${code}.json`]
  if (!file) return
  language.value = code
  if (code === shown) return
  try {
    const answer = await fetch(file)
    if (!answer.ok) throw new Error(`${file}: ${answer.status}`)
    const dictionary = (await answer.json()) as Dictionary
    if (language.value !== code) return
    texts.value = new Map(leaves(dictionary))
    shown = code
    document.documentElement.lang = code === 'port' ? 'pt' : code
  } catch (error) {
    console.error('Cannot load the dictionary:', error)
    if (language.value === code) language.value = shown || code
  }
}

/** The language that the user chose on this device. It wins over the country's. */
export function chosenLanguage(): string | null {
  try {
    return localStorage.getItem(STORED)
  } catch {
    return null
  }
}

/** Shows a language and remembers it on the device. */
export function chooseLanguage(code: string): Promise<void> {
  try {
    if (`/assets/languages/${code}.json` in files) localStorage.setItem(STORED, code)
  } catch (error) {
    console.error('Cannot remember the language:', error)
  }
  return setLanguage(code)
}
