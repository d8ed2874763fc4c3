import { computed, onUnmounted, reactive, ref, watch } from 'vue'
import { Prospect, type ProspectAnswers } from '@api/models/platform'
import { email, keeps, min, number, postalCode, required } from '@/components/fields/fieldRules'
import { usePostalCode } from '@/components/fields/usePostalCode'
import { isUnanswered, useAction } from '@/core/screen/action'
import { ask } from '@/core/screen/questions'
import { APP_NAME, FOR_MOTORCYCLES } from '@/core/platform/settings'

export const rules = {
  email: [required, email],
  name: [required],
  lastname: [required],
  cellphone: [required],
  phone: [required],
  companyName: [required],
  companyShortName: [required],
  zip: [required, postalCode],
  country: [required],
}
const count = [required, number, min(0)]
export const answerRules = {
  techniciansQty: count,
  managersQty: [required],
  monthlyServices: count,
  howDoWeKnow: [required],
  rampsQty: count,
  workshopArea: [required, number],
}
const { rampsQty: _, ...withoutRamps } = answerRules
const numbers = ['techniciansQty', 'monthlyServices', 'rampsQty', 'workshopArea']

type Optional = 'street' | 'localidad' | 'delegacion' | 'city' | 'state' | 'companyType' | 'sellerCode'

export function useProspect() {
  const prospect = reactive<{ [F in keyof typeof rules | Optional]?: string }>({})
  const kyc = reactive<{ [Q in keyof ProspectAnswers]: string }>({})

  const { locked: addressDisabled, findZip } = usePostalCode(prospect)
  watch(
    () => prospect.zip,
    () => findZip(),
  )

  const asksRamps = computed(() => prospect.companyType === '2' || FOR_MOTORCYCLES)
  const valid = computed(() => keeps(prospect, rules) && keeps(kyc, asksRamps.value ? answerRules : withoutRamps))

  const formSuccess = ref(false)
  let leaving: number | undefined
  /** The last try got no answer, and nobody without a login may look whether it arrived. */
  let lost = false
  const { run: send, busy } = useAction(
    async () => {
      const answers = Object.entries(kyc).map(([question, answer]) => [
        question,
        numbers.includes(question) ? Number(answer) : answer,
      ])
      await Prospect.create({ ...prospect, kyc: Object.fromEntries(answers) as ProspectAnswers })
      formSuccess.value = true
      leaving = window.setTimeout(() => location.assign(`https://${APP_NAME}`), 10_000)
    },
    {
      done: 'Common.REGISTER_SUCCESS',
      failed(error) {
        lost ||= isUnanswered(error)
        return 'Common.DEFAULT_ERROR_MSG'
      },
    },
  )
  async function save() {
    const text = 'No recibimos respuesta a tu envío anterior, pero quizá tu registro ya llegó.'
    if (!lost || (await ask({ title: '¿Enviar otra vez?', text, icon: 'warning', yes: 'Enviar' }))) await send()
  }
  onUnmounted(() => clearTimeout(leaving))

  return { prospect, kyc, addressDisabled, asksRamps, valid, formSuccess, save, busy }
}
