import { Company } from '@api/models/accounts'
import type { Service } from '@api/models/services'
import { choose } from '@/core/screen/questions'
import { authorizedToStr } from '@/core/text/labels'
import { isBegun } from './changeOrder'

/**
 * Whether somebody has answered a quote since it was read. He has answered it as it was, so his answer holds: it is
 * told, and the screen reads the quote anew. `change` names what the screen is about to do.
 */
export async function answeredMeanwhile(
  { id, authorized: known }: Service,
  change?: string,
): Promise<string | undefined> {
  // Perhaps it was answered by the change that is now to be finished.
  if (known || (change && isBegun(id, change))) return undefined
  const fields = { authorized: true, authorizedBy: true }
  const { authorized, authorizedBy } = await Company.services.findById({ fk: id, filter: { fields } })
  return authorized === known ? undefined : tellAnswer(authorized, !!authorizedBy, { ok: 'Common.ACCEPT' })
}

/** Tells who has answered a quote, and how. */
export async function tellAnswer(
  authorized: Service['authorized'],
  byStaff: boolean,
  buttons: Record<string, string>,
): Promise<string> {
  const title = byStaff ? 'App.Order.ANSWERED_BY_STAFF' : 'ServiceSurvey.CUSTOMER_ANSWERED'
  return (await choose({ title, text: authorizedToStr(authorized), icon: 'info', buttons })) ?? 'none'
}
