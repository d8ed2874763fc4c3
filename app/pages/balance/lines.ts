import type { PayableLine, ReceivableLine } from '@api/models/platform'
import { t } from '@/core/text/language'

type Line = ReceivableLine | PayableLine

interface DueStatus {
  text: string
  tone: 'plain' | 'busy' | 'good' | 'bad'
}

/** How a debt stands: paid, or how far its last day is. */
export function dueStatus({ covered, expired, diffDays }: Line): DueStatus | undefined {
  if (covered) return { text: 'BALANCE.COVERED', tone: 'good' }
  if (!diffDays) return expired ? undefined : { text: 'fecha límite', tone: 'busy' }
  const text = `${diffDays} ${t('Common.DAYS')} ${t(expired ? 'BALANCE.EXPIRED' : 'BALANCE.REMAINING_TIME')}`
  return { text: text.toLowerCase(), tone: expired ? 'bad' : 'plain' }
}

/** What the server calls a credit memo. */
export const CREDIT_MEMO = 'Credit Memo'

/** The screen that shows what a debt is for. */
export function documentOf(line: Line) {
  if ('serviceType' in line) {
    const name = line.serviceType === 'Common.SERVICE' ? 'services.show' : 'sales.show'
    return { name, params: { id: line.serviceId } }
  }
  const name = line.type === CREDIT_MEMO ? 'credit-memos.details' : 'inventory.invoices.show'
  return { name, params: { id: line.invoiceId } }
}
