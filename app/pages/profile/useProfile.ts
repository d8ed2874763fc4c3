import { inject, provide, type InjectionKey } from 'vue'
import { Company } from '@api/models/accounts'
import { currentUser, currentUserService } from '@/core/account/session'
import { useLoad } from '@/core/screen/load'

/** What every save of the profile sends. */
const fields = [
  'username',
  'email',
  'name',
  'cellphone',
  'phone',
  'companyName',
  'companyShortName',
  'street',
  'localidad',
  'delegacion',
  'zip',
  'city',
  'state',
  'country',
  'configEmails',
  'ordersPrefix',
  'companyType',
] as const
type Changes = { [F in (typeof fields)[number]]?: Company[F] | null }

const readProfile = () => Company.getCurrent({ filter: { include: ['publicProfile', 'statusList'] } })

/** The account of this login as it is stored: that of a staff user is not its workshop's. */
function createProfile() {
  const load = useLoad(readProfile)

  /** Takes what a save has answered. What the answer leaves out stays. */
  const take = (answer: Partial<Company>) => (load.data = { ...load.data!, ...answer })

  /** What a tab does not change goes out as it stands on the server at this moment. */
  async function save(change: (stored: Company) => Changes): Promise<void> {
    const stored = await Company.getCurrent()
    const wanted: Changes = { ...stored, ...change(stored) }
    const companyType = Number(wanted.companyType) || undefined
    const body = Object.fromEntries(fields.map((field) => [field, wanted[field]]))
    take(await Company.updateAttributes({ id: stored.id }, { ...body, companyType }))
    // An ended login is renewed with the address. The other settings reach the other screens with the next read.
    currentUserService.setCurrentUser({ email: wanted.email!, ...(currentUser.role === 0 && { companyType }) })
  }
  return { load, take, save }
}

const key: InjectionKey<ReturnType<typeof createProfile>> = Symbol('profile')

export function provideProfile() {
  const profile = createProfile()
  provide(key, profile)
  return profile
}

/** For the tabs, which show only once the account is there. */
export const useProfile = () => inject(key)!
