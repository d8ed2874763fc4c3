import { computed, reactive } from 'vue'
import { ApiError, quietly } from '@api/http'
import { Company } from '@api/models/accounts'
import { email, keeps, minLength, pattern, required, sameAs } from '@/components/fields/fieldRules'
import { useAction } from '@/core/screen/action'
import { chooseLanguage, setLanguage, t } from '@/core/text/language'
import { param } from '@/core/screen/navigation'
import { choose } from '@/core/screen/questions'
import { loginService } from '@/core/account/session'
import { toast } from '@/core/screen/toasts'
import { COUNTRY_PREFIXES, type Country } from '@/tables/countries'

/** An area code may stand in parentheses, but only as the first digits. */
export const phone = /^\+*\(?\d{1,4}\)?[-\s./\d]*$/

export function useSignup() {
  const company = reactive({
    active: true,
    companyType: '1',
    name: '',
    email: '',
    username: '',
    countryPrefix: '',
    country: '',
    cellphone: '',
    phone: '',
    companyName: '',
    password: '',
    newPasswordConfirmation: '',
  })
  const rules = computed(() => ({
    name: [required],
    email: [required, email],
    countryPrefix: [required],
    cellphone: [required, minLength(8)],
    phone: [required, minLength(8), pattern(phone)],
    companyName: [required],
    password: [required, minLength(6)],
    newPasswordConfirmation: [required, sameAs(company.password)],
  }))
  const valid = computed(() => keeps(company, rules.value))

  const ofRegion = (regionCode: string) => COUNTRY_PREFIXES.find((country) => country.regionCode === regionCode)
  const country = computed<Country | null | undefined>({
    get: () => ofRegion(company.countryPrefix),
    set: (chosen) => chooseCountry(chosen?.regionCode ?? ''),
  })
  function chooseCountry(regionCode: string) {
    company.countryPrefix = regionCode
    // A country listed in two languages is stored under its first name.
    company.country = ofRegion(regionCode)?.name ?? ''
  }

  const logIn = () => quietly(() => loginService.logIn(company)).catch(() => undefined)
  const isTaken = (error: unknown) => error instanceof ApiError && error.status === 422

  async function createCompany() {
    company.username = company.email
    try {
      // A new account sends its type as text; the server keeps the number.
      await Company.create(company as object)
    } catch (error) {
      // By this very sign-up perhaps, whose answer got lost.
      if (isTaken(error) && (await logIn())) return loginService.getCurrent()
      throw error
    }
    await choose({
      title: `${t('Start.WELLCOME')} ${company.name}!`,
      text: 'Common.REGISTER_SUCCESS',
      icon: 'success',
      buttons: { start: 'Common.START' },
    })
    if (await logIn()) await loginService.getCurrent('pages.kyc')
    else toast('Common.INCORRECT_PASSWORD', { title: 'Common.NOT_AUTHORIZED', kind: 'error' })
  }
  const { run: save, busy: sent } = useAction(createCompany, {
    failed: (error) => (isTaken(error) ? 'Common.REGISTERED_EMAIL' : 'Common.DEFAULT_ERROR_MSG'),
  })

  const language = param('lang')
  void (language ? chooseLanguage(language) : setLanguage('es-mx'))

  return { company, rules, valid, country, save, sent }
}
