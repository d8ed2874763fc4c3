import { computed, ref } from 'vue'
import { isEmail } from '@/components/fields/fieldRules'
import { useAction } from '@/core/screen/action'

/** Asks for a link to a new password, once for each opening of the page. */
export function useForgotPassword(ask: (body: { email: string }) => Promise<{ exists: boolean }>) {
  const email = ref('')
  const sent = ref(false)
  const exists = ref(false)

  const { run: forgotPassword, busy } = useAction(async () => {
    if (sent.value) return
    exists.value = (await ask({ email: email.value })).exists
    sent.value = true
  })
  const ready = computed(() => isEmail(email.value) && !sent.value)

  return { email, sent, exists, forgotPassword, busy, ready }
}
