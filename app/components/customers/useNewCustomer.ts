import { computed, watch } from 'vue'
import { Company } from '@api/models/accounts'
import type { Customer } from '@api/models/customers'
import { isEmail } from '@/components/fields/fieldRules'
import { useSimilar } from '@/components/pickers/useSimilar'
import { track } from '@/core/platform/analytics'
import { useForm } from '@/core/screen/form'
import { newCustomer } from './customerForm'

export function useNewCustomer(saved: (customer: Customer) => void, name?: string) {
  const form = useForm(newCustomer(name), {
    save: (customer, { store }) => store(Company.customers, undefined, customer),
    saved(customer) {
      saved(customer)
      void track('customer new in modal', 'service new customer modal')
    },
    done: 'CUSTOMER_EDIT.CUSTOMER_ADDED',
  })

  const words = computed(() => {
    const { name = '', lastname = '', email = '' } = form.draft
    return [name, lastname, isEmail(email) ? email : '']
  })
  const { typed, similar, findSimilar } = useSimilar('customer', () => words.value)
  watch(words, findSimilar)
  return { form, typed, similar }
}
