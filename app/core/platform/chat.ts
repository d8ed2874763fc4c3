import type { Company } from '@api/models/accounts'
import { isPhone } from './phone'
import { loadScript } from './script'
import { CHAT_SCRIPT } from './settings'

/** What the script of the live chat brings. */
interface Widget {
  setVisitor(visitor: object): void
}

type Visitor = Pick<Company, 'companyId' | 'name' | 'companyName' | 'email'>

/** Opens the live chat and tells the people behind it who asks. */
export async function openChat({ companyId, name, companyName, email }: Visitor): Promise<void> {
  await loadScript(CHAT_SCRIPT)
  if (location.hostname === 'localhost' && !isPhone) return
  const tags = isPhone ? ['registrado', 'mobile'] : ['registrado']
  const widget = (globalThis as { liveChat?: Widget }).liveChat
  widget?.setVisitor({ name: [companyId, name, companyName].join(' '), email, tags })
}
