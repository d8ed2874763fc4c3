const KEY = 'data'

export interface Flags {
  /** The first slides of the phone app were seen. */
  hasSeenTutorial?: boolean
}

const flags = JSON.parse(localStorage.getItem(KEY) ?? '{}') as Flags

/** Small marks kept on the device. */
export const LocalStorageService = {
  getData: (): Readonly<Flags> => flags,

  setItem<K extends keyof Flags>(name: K, value: Flags[K]) {
    flags[name] = value
    localStorage.setItem(KEY, JSON.stringify(flags))
  },
}
