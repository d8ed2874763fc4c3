import type { Company } from '@api/models/accounts'
import { loadScript } from './script'
import { ANALYTICS_SCRIPT } from './settings'

/** What the script of the usage analytics brings. */
interface Client {
  identify(id: string, profile: object): void
  track(event: string, properties?: object): void
}
const client = async () => {
  await loadScript(ANALYTICS_SCRIPT)
  return (globalThis as { analytics?: Client }).analytics
}

type Person = Pick<Company, 'id' | 'name' | 'email' | 'created' | 'tnvrole'>
export async function identify({ id, name, email, created, tnvrole }: Person): Promise<void> {
  const profile = { name, email, created, lastLogin: new Date(), host: location.hostname }
  ;(await client())?.identify(String(id), { ...profile, role: tnvrole?.name ?? 'Principal' })
}

/** Reports what a person did, and from which place. */
export async function track(event: string, referrer?: string): Promise<void> {
  if (location.hostname === 'localhost') return
  ;(await client())?.track(event, referrer ? { $referrer: referrer } : undefined)
}
