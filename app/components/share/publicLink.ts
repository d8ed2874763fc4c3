import { edition } from '@/core/platform/edition'
import { PUBLIC_DOMAIN } from '@/core/platform/settings'

export type ShareType = 'service' | 'budget' | 'survey'

/** An order, or a quote with its own code. */
export interface Shared {
  id: number
  code?: string
  filesPrefix?: string
}

/** The page that a customer opens without a login. */
export function publicLink(type: ShareType, { code, filesPrefix }: Omit<Shared, 'id'>): string {
  const paths = {
    service: `seguimiento/${filesPrefix}`,
    budget: `seguimiento/${code || filesPrefix}`,
    survey: `${filesPrefix}/serviceSurvey`,
  }
  return `https://${edition.subdomain}.${PUBLIC_DOMAIN}/#/${paths[type]}`
}
