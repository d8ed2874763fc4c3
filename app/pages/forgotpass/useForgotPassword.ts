import { computed, ref } from 'vue'
import { isEmail } from '@/components/fields/fieldRules'
import { useAction } from '@/core/screen/action'

/** Asks for a link to a new password, once for each address: a mistyped one can be corrected. */
export function useForgotPassword(ask: (body: { email: string }) => Promise<{ exists: boolean }>) {
  const email = ref('')
  const answer = ref<{ email: string; exists: boolean }>()
  const sent = computed(() => answer.value?.email === email.value)
  const exists = computed(() => sent.value && !!answer.value?.exists)

  const { run: forgotPassword, busy } = useAction(async () => {
    const asked = { email: email.value }
    if (!sent.value) answer.value = { ...asked, exists: (await ask(asked)).exists }
  })
  const ready = computed(() => isEmail(email.value) && !sent.value)

  return { email, sent, exists, forgotPassword, busy, ready }
}
