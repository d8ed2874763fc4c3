import { onScopeDispose, ref, type Ref } from 'vue'
import { Company } from '@api/models/accounts'
import type { Employee } from '@api/models/finance'
import type { Provider } from '@api/models/inventory'
import { hasAccess } from '@/core/permissions'

interface People {
  providers: Ref<Provider[]>
  employees: Ref<Employee[]>
}
let shared: People | undefined
let users = 0

function read(): People {
  const providers = ref<Provider[]>([])
  const employees = ref<Employee[]>([])
  if (hasAccess('frequent_list_view')) {
    const live = { deleted: false }
    void Company.providers({ filter: { where: live } }).then(
      (found) => (providers.value = found),
      () => undefined,
    )
    void Company.employees({ filter: { where: { ...live, active: true, type: 1 } } }).then(
      (found) => (employees.value = found),
      () => undefined,
    )
  }
  return { providers, employees }
}

/** Who sells parts and who does the work: read once for all repairs of a screen, and never for a visitor. */
export function usePeople(): People {
  shared ??= read()
  users++
  onScopeDispose(() => {
    if (--users === 0) shared = undefined
  })
  return shared
}
