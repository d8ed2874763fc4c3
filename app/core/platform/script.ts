const loading = new Map<string, Promise<void>>()

/** Loads the script of an outside service, once. When there is none or it cannot be had, the service just stays away. */
export function loadScript(address: string): Promise<void> {
  const known = loading.get(address)
  if (known || !address) return known ?? Promise.resolve()
  const script = document.createElement('script')
  const done = new Promise<void>((resolve) => (script.onload = script.onerror = () => resolve()))
  script.src = address
  document.head.append(script)
  loading.set(address, done)
  return done
}
