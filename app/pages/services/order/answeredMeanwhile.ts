import { Company } from '@api/models/accounts'
import type { Service } from '@api/models/services'
import { authorizedToStr } from '@/core/text/labels'
import { choose } from '@/core/screen/questions'
import { isHalfDone } from './changeOrder'

/**
 * Whether somebody has answered a quote since it was read. He has answered it as it was, so his answer holds: it is
 * told, and the screen reads the quote anew. Gives the button pressed then.
 */
export async function answeredMeanwhile(
  { id, authorized: known }: Service,
  buttons: Record<string, string> = { ok: 'Common.ACCEPT' },
): Promise<string | undefined> {
  // Perhaps it was answered here, by a change that is still to be finished.
  if (known || isHalfDone(id)) return undefined
  const { authorized } = await Company.services.findById({ fk: id, filter: { fields: { authorized: true } } })
  if (authorized === known) return undefined
  const text = authorizedToStr(authorized)
  return (await choose({ title: 'ServiceSurvey.CUSTOMER_ANSWERED', text, icon: 'info', buttons })) ?? 'none'
}
