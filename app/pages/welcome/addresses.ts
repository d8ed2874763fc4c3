import { PRODUCT_SITE } from '@/core/settings'

const env = import.meta.env as Record<string, string | undefined>

/** Where a call with an advisor is booked. */
export const BOOKING_PAGE = env.VITE_BOOKING_PAGE || `${PRODUCT_SITE}/agenda`

/** Ends in "/"; the name of each video follows it. */
export const TUTORIALS = env.VITE_TUTORIALS || `${PRODUCT_SITE}/videos/`
