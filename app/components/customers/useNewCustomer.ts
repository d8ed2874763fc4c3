import { computed, reactive, watch } from 'vue'
import { Company } from '@api/models/accounts'
import type { Customer } from '@api/models/customers'
import { isEmail, keeps } from '@/components/fields/fieldRules'
import { useSimilar } from '@/components/pickers/useSimilar'
import { useAction } from '@/core/screen/action'
import { track } from '@/core/platform/analytics'
import { customerRules, newCustomer } from './customerForm'

export function useNewCustomer(close: (customer: Customer) => void, name?: string) {
  const customer = reactive(newCustomer(name))
  const valid = computed(() => keeps(customer, customerRules))

  const words = computed(() => {
    const { name = '', lastname = '', email = '' } = customer
    return [name, lastname, isEmail(email) ? email : '']
  })
  const { typed, similar, findSimilar } = useSimilar('customer', () => words.value)
  watch(words, findSimilar)

  const { run: save, busy } = useAction(
    async () => {
      close(await Company.customers.create(customer))
      void track('customer new in modal', 'service new customer modal')
    },
    { done: 'CUSTOMER_EDIT.CUSTOMER_ADDED' },
  )
  return { customer, valid, typed, similar, save, busy }
}
