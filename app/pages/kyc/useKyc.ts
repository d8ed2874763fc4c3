import { computed } from 'vue'
import { Company } from '@api/models/accounts'
import { keeps, postalCode, required } from '@/components/fields/fieldRules'
import { useAction } from '@/core/screen/action'
import { t } from '@/core/text/language'
import { go } from '@/core/screen/navigation'
import { currentUser } from '@/core/account/session'
import { KYC_OPTIONS, type Tile } from '@/tables/questionnaire'

export const rules = { zip: [required, postalCode] }
const answers = { position: [required], employeesQuantity: [required], hasAssistant: [required] }

const texts = (keys: readonly string[]) => keys.map((key) => t(key))
const tiles = (entries: readonly Tile[]) => entries.map(({ label, img }) => ({ label: t(label), img }))

/** The questions to a new workshop. Answers are stored as the texts that the person read. */
export function useKyc() {
  // The account itself is edited: the dashboard asks it whether the questions are still open.
  currentUser.kyc ??= {}
  const { kyc } = currentUser
  kyc.servicesTypes ??= []
  kyc.vehiclesTypes ??= []

  const kycOptions = computed(() => ({
    position: texts(KYC_OPTIONS.position),
    employeesQuantity: texts(KYC_OPTIONS.employeesQuantity),
    hasAssistant: texts(KYC_OPTIONS.hasAssistant),
    weeklyServices: texts(KYC_OPTIONS.weeklyServices),
    servicesTypes: tiles(KYC_OPTIONS.servicesTypes),
    vehiclesTypes: tiles(KYC_OPTIONS.vehiclesTypes),
  }))

  function toggle(chosen: string[], entry: string) {
    if (chosen.includes(entry)) chosen.splice(chosen.indexOf(entry), 1)
    else chosen.push(entry)
  }
  const addServiceType = (entry: string) => toggle(kyc.servicesTypes!, entry)
  const addVehicleType = (entry: string) => toggle(kyc.vehiclesTypes!, entry)

  const valid = computed(
    () => keeps(kyc, answers) && keeps(currentUser, rules) && kyc.servicesTypes?.length && kyc.vehiclesTypes?.length,
  )
  const { run: save, busy } = useAction(async () => {
    const { zip } = currentUser
    await Company.updateAttributes({ id: Company.getCurrentId() }, { calculateKyc: true, kyc, zip })
    await go('welcome')
  })

  return { company: currentUser, kyc, kycOptions, addServiceType, addVehicleType, valid, save, busy }
}
