import type { CurrentUser } from '@/core/account/session'

export type Account = Pick<CurrentUser, 'role' | 'kyc' | 'isConfirmed'>

/** The screen that an account must see before the dashboard, if any. */
export function onboarding({ role, kyc, isConfirmed }: Account) {
  const answered = kyc ? kyc.servicesTypes?.length && kyc.vehiclesTypes?.length : role !== 0
  if (!answered) return 'pages.kyc'
  return role === 0 && !isConfirmed ? 'pages.confirmAccount' : undefined
}
