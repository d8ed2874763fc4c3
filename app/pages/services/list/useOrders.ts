import { computed, ref, shallowRef } from 'vue'
import { Company } from '@api/models/accounts'
import type { Employee } from '@api/models/finance'
import type { Service } from '@api/models/services'
import { readEmployees } from '@/components/employees/readEmployees'
import { useAction } from '@/core/screen/action'
import { t } from '@/core/text/language'
import { go, param } from '@/core/screen/navigation'
import { hasAccess } from '@/core/account/permissions'
import { choose, tell } from '@/core/screen/questions'
import { useReading } from '@/core/screen/reading'
import { statusName } from '@/core/account/statusList'
import { toast } from '@/core/screen/toasts'
import { moveInList } from '@/rules/authorisation'
import { QUOTE } from '@/rules/status'
import { answeredMeanwhile } from '../order/answeredMeanwhile'
import { changeOrder, deleteOrder, finishedAt } from '../order/changeOrder'

/** The list tells quotes by their status alone, whether or not they are authorised. */
export const hasQuoteStatus = ({ status }: Service) => status === QUOTE

export const mayOpen = (order: Service) => hasAccess(hasQuoteStatus(order) ? 'budgets_list_view' : 'services_list_view')

export function openOrder(order: Service) {
  if (mayOpen(order)) void go('services.show', { id: order.id })
}

const person = { fields: { id: true, name: true, lastname: true } } as const

/** The workshop's orders and quotes, and what the list does with one of them. */
export function useOrders() {
  const archived = param('showArchived') === 'true'
  // Thousands of orders: each change replaces the one it concerns.
  const all = shallowRef<Service[]>()
  const orders = computed(() => all.value?.filter((order) => !order.deleted))
  const employees = ref<Employee[]>([])

  function patch({ id }: Service, changes: Partial<Service>) {
    all.value = all.value?.map((order) => (order.id === id ? { ...order, ...changes } : order))
  }

  async function load() {
    const current = archived ? {} : { archived: { neq: true } }
    all.value = await Company.services({
      filter: {
        where: { serviceType: 0, deleted: { neq: true }, ...current },
        include: [
          'payments',
          'expenses',
          { relation: 'servicePackages', scope: { include: ['packageParts', 'packageMasters'] } },
          { relation: 'customer', scope: person },
          { relation: 'employee', scope: person },
          {
            relation: 'vehicle',
            scope: { fields: { id: true, brand: true, subbrand: true, alias: true, plates: true, year: true } },
          },
          { relation: 'promissoryNotes', scope: { where: { deleted: false }, include: 'payments' } },
        ],
      },
    })
  }
  async function loadEmployees() {
    employees.value = await readEmployees()
  }

  async function changeStatus(order: Service, status: number) {
    if (order.closed) return tell({ title: 'ALERTS.ORDER_CLOSE', text: 'ALERTS.TEXT_17', icon: 'warning' })
    const converting = [t('ALERTS.CONVERT_BUDGET'), ...(order.authorized ? [] : [t('ALERTS.BUDGET_AUTHORIZED')])]
    const text = hasQuoteStatus(order) ? converting.join(' ') : `${t('ALERTS.CHANGE_2')} ${statusName(status)}?`
    const buttons = { no: 'Common.CANCEL', yes: 'Common.ACCEPT' }
    if ((await choose({ title: 'ALERTS.CHANGE_STATUS_2', text, icon: 'info', buttons })) !== 'yes') return

    const change = moveInList(order, status, { by: Company.getCurrentId()!, at: new Date() })
    const putBack = () => patch(order, { status: order.status })
    await useAction(
      async () => {
        patch(order, { status })
        if (await answeredMeanwhile(order, `list ${status}`)) return load()
        const answer = await changeOrder(order, `list ${status}`, change)
        // Another change of this order is still on its way.
        if (!answer) return putBack()
        const approved = order.servicePackages?.map((repair) =>
          change.approved.includes(repair) ? { ...repair, customerApproval: true } : repair,
        )
        patch(order, { ...answer, finishedAt: finishedAt(order, answer, status), servicePackages: approved })
        toast('ALERTS.CHANGED_STATUS', { title: 'Common.READY' })
      },
      { undo: putBack },
    ).run()
  }

  async function remove(order: Service) {
    const answer = await choose({
      title: 'Services.DELETE_SERVICE',
      text: 'Services.TEXT',
      icon: 'warning',
      danger: true,
      buttons: { no: 'Services.NOT_DELETE', yes: 'Services.ONLY_DELETE' },
    })
    if (answer !== 'yes') return
    await useAction(async () => {
      if (!(await deleteOrder(order))) return
      patch(order, { deleted: true })
      toast('ALERTS.SERVICE_DELETED', { title: 'Common.READY' })
    }).run()
  }

  const { reading } = useReading(() => Promise.all([load(), loadEmployees()]))
  return { archived, orders, employees, reading, patch, changeStatus, remove }
}
