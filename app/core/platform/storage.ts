/** A text kept on the device. */
export function stored(key: string): string | null {
  try {
    return localStorage.getItem(key)
  } catch {
    return null
  }
}

/** A record kept on the device as text; one that was damaged counts as none. */
export function parseRecord<T>(text: string | null | undefined): Partial<T> {
  try {
    const record: unknown = JSON.parse(text || '{}')
    if (typeof record === 'object' && record !== null && !Array.isArray(record)) return record
  } catch {
    // What it held comes back with the next answer of the server.
  }
  return {}
}

/** Changes what the device keeps. Where a browser lets nothing be kept, the application works on without. */
export function store(change: (storage: Storage) => void): void {
  try {
    change(localStorage)
  } catch (error) {
    console.error('Cannot keep this on the device:', error)
  }
}

const KEY = 'data'

export interface Flags {
  /** The first slides of the phone app were seen. */
  hasSeenTutorial?: boolean
  /** The page was loaded anew for a branch, which is still to be told. */
  branchEntered?: boolean
}
const flags = parseRecord<Flags>(stored(KEY))

export const LocalStorageService = {
  getData: (): Readonly<Flags> => flags,

  setItem<K extends keyof Flags>(name: K, value: Flags[K]) {
    flags[name] = value
    store((storage) => storage.setItem(KEY, JSON.stringify(flags)))
  },
}
