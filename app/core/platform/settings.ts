import { isPhone } from './phone'

/** What a build is told by its environment, with samples for development. */
const env = import.meta.env as Record<string, string | undefined>

export const APP_VERSION = '1.1.6'

/** Each build of the application is known by its product's web domain. */
export const BUILDS = {
  standard: env.VITE_STANDARD_NAME || 'tornavo.example',
  motorcycle: env.VITE_MOTORCYCLE_NAME || 'motornavo.example',
}
export const APP_NAME = env.VITE_APP_NAME || BUILDS.standard
export const FOR_MOTORCYCLES = APP_NAME === BUILDS.motorcycle
export const PRODUCT = env.VITE_PRODUCT || 'Tornavo'
/** What the motorcycle build calls itself. */
export const MOTORCYCLE_PRODUCT = env.VITE_MOTORCYCLE_PRODUCT || 'Motornavo'
export const PRODUCT_SITE = env.VITE_PRODUCT_SITE || `https://${APP_NAME}`

/** Links for customers are built on it, with the edition's subdomain in front. */
export const PUBLIC_DOMAIN = env.VITE_PUBLIC_DOMAIN || APP_NAME

export const SUPPORT_EMAIL = env.VITE_SUPPORT_EMAIL || `soporte@${APP_NAME}`

/** Opens a chat with a phone number: "/send?phone=…&text=…" follows it. */
export const CHAT_LINK = env.VITE_CHAT_LINK || 'https://chat.example'

/** The public directory of workshops, with one site for each build. */
export const DIRECTORY = env.VITE_DIRECTORY || `https://directorio.${APP_NAME}`

/** Where a call with an advisor is booked. */
export const BOOKING_PAGE = env.VITE_BOOKING_PAGE || `${PRODUCT_SITE}/agenda`

/** Ends in "/"; the name of each video follows it. */
export const VIDEOS = env.VITE_VIDEOS || `${PRODUCT_SITE}/videos/`

/** Ends in "/api". */
export const API_URL = env.VITE_API_URL || '/api'

/** Address of the live-chat script, with the widget's key. */
export const CHAT_SCRIPT = env.VITE_CHAT_SCRIPT || ''
/** Address of the usage-analytics script. */
export const ANALYTICS_SCRIPT = env.VITE_ANALYTICS_SCRIPT || ''

/** Host of the files of invoices that the provider "facturacom" has issued; a trial one serves development. */
export const INVOICE_FILES =
  location.hostname === 'localhost' && !isPhone
    ? env.VITE_TRIAL_INVOICE_FILES || 'https://pruebas.facturas.example'
    : env.VITE_INVOICE_FILES || 'https://facturas.example'
