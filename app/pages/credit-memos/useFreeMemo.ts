import { computed, ref } from 'vue'
import type { Customer } from '@api/models/customers'
import type { Part } from '@api/models/inventory'
import type { LabourLine, PartLine } from '@api/models/services'
import { refuse, useLines } from '@/components/lines/useLines'
import { useForm } from '@/core/screen/form'
import { goOn } from '@/core/screen/navigation'
import { pickSoldPart } from '@/rules/lines'
import { totalOf } from './credit'
import { useMemoSaver } from './useMemoSaver'

const isCharged = ({ price = 0 }: { price?: number }) => price >= 0 || refuse('El valor es muy bajo')

/** A credit memo whose lines are typed. */
export function useFreeMemo() {
  const lists = ref({ parts: [] as PartLine[], masters: [] as LabourLine[] })
  const kind = {
    blank: () => ({ quantity: 1 }),
    admit: isCharged,
    goesOn: true,
    changed: () => undefined,
  }
  const parts = useLines<PartLine, Part>(() => lists.value.parts, {
    ...kind,
    text: 'name',
    nameless: 'NEW_SALES.ADD_NAME',
    button: 'NEW_SALES.ADD_PART',
    pick(line, part) {
      Object.assign(line, pickSoldPart(line, part))
      return false
    },
  })
  const masters = useLines<LabourLine>(() => lists.value.masters, {
    ...kind,
    text: 'description',
    nameless: 'NEW_SALES.ADD_NAME_LABOR',
    button: 'NEW_SALES.ADD_LABOR',
  })
  const isEmpty = computed(
    () => !lists.value.parts.some(({ name }) => name) && !lists.value.masters.some(({ description }) => description),
  )

  const { made, save } = useMemoSaver()
  const form = useForm<{ customer?: Customer | null }, void>(
    {},
    {
      ready: async () => (await parts.acceptAll()) && (await masters.acceptAll()),
      save: ({ customer }, steps) => save({ serviceId: null, customerId: customer!.id, ...lists.value }, steps),
      saved: () => goOn('credit-memos.list'),
      holdsMore: () => !isEmpty.value,
      done: 'App.CreditMemos.CREATED',
    },
  )
  const total = computed(() => totalOf([...lists.value.parts, ...lists.value.masters]))
  const cancel = () => (lists.value = { parts: [], masters: [] })
  return { form, made, parts, masters, total, isEmpty, cancel }
}
