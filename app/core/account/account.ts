import { fileUrl } from '@api/files'
import type { Company, Facturacom, Organization } from '@api/models/accounts'
import { findCountry, type Country } from '@/tables/countries'

/** An account as the application keeps it. */
interface Account extends Omit<Company, 'facturacom' | 'company'> {
  /** Of the secret key we keep only whether there is one. */
  facturacom?: Omit<Facturacom, 'secret_key'> & { secret_key: boolean }
  company?: Account
}

/** The logged-in account as every screen reads it. */
export interface CurrentUser extends Account {
  /** The account whose records the screens show: a staff user's company, else the account itself. */
  companyId: number
  /** The main account of the group. */
  masterCompanyId: number
  modals: Record<string, boolean>
  /** Whether the workshop counts its stock to the piece. */
  inventoryStrict: boolean
  country_prefix?: Country
  /** Address of the workshop's logo. */
  logo: string
}

/** A staff user works with the settings of its company. */
const ofCompany = [
  'companyName',
  'companyType',
  'facturacom',
  'billingProvider',
  'progressCheckList',
  'statusList',
  'country',
  'ordersPrefix',
  'config',
  'businessTypes',
] as const

/** Of the invoicing organisation, which comes with all that its provider knows, the part that the screens show. */
const shownOf = ({ id, data }: Organization): Organization => ({
  id,
  data: data && { legal: data.legal, pending_steps: data.pending_steps },
})

/** Without the secrets of outside services and without the statuses that the workshop hides. */
const reduced = ({ facturacom, facturapi, company, statusList, ...account }: Company | Account): Account => ({
  ...account,
  facturacom: facturacom && { ...facturacom, secret_key: Boolean(facturacom.secret_key) },
  facturapi: facturapi && shownOf(facturapi),
  statusList: statusList?.map((list) => ({ ...list, statusList: list.statusList.filter(({ show }) => show) })),
  company: company && reduced(company),
})

/** Fills in what the screens rely on. An account that was prepared before comes out the same. */
export function prepare(answer: Company | CurrentUser): CurrentUser {
  const account = reduced(answer)
  const company = account.role === 1 ? account.company : undefined
  if (company) {
    const { config } = account
    Object.assign(account, Object.fromEntries(ofCompany.map((field) => [field, company[field]])))
    // A staff user's own dismissal of the getting-started page counts too.
    if (config?.dismissedWelcome) account.config = { ...account.config, dismissedWelcome: true }
  }
  const companyId = (account.role === 1 && account.companyId) || account.id
  return {
    ...account,
    companyId,
    masterCompanyId: (company ?? account).masterCompanyId || companyId,
    modals: account.modals ?? {},
    inventoryStrict: Boolean(account.businessTypes?.includes('inventory')),
    country_prefix: findCountry(account.country),
    logo: account.image ? fileUrl(account.image) : 'assets/images/logo_image.png',
  }
}

/** The screen that an account must see before the one it asked for, if any. */
export function firstScreen({ role, kyc, isConfirmed, config }: CurrentUser, fromLogin: boolean): string | undefined {
  if (role === 0) {
    const answered = kyc?.position || (kyc?.servicesTypes?.length && kyc.vehiclesTypes?.length)
    if (kyc && !answered) return 'pages.kyc'
    if (!isConfirmed) return 'pages.confirmAccount'
  }
  return fromLogin && config && !config.dismissedWelcome ? 'welcome' : undefined
}
