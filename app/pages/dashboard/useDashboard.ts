import { ref, watch } from 'vue'
import { endOfMonth, startOfMonth } from 'date-fns'
import { Company } from '@api/models/accounts'
import { Report } from '@api/models/platform'
import type { DateRange } from '@/components/fields/RangePicker.vue'
import { hasAccess } from '@/core/account/permissions'
import { currentUser } from '@/core/account/session'
import { useLoad } from '@/core/screen/load'
import { averageMark } from '@/rules/survey'
import { boundsOf } from './period'

/** The numbers of the dashboard. Each is read by itself, once for all that show it, and only if something shows it. */
export function useDashboard() {
  const customers = hasAccess('customers_menu')
    ? useLoad(() => Company.customers.count({ where: { and: [{ deleted: false }, { deleted: { neq: true } }] } }))
    : undefined

  const vehicles = hasAccess('vehicles_onFloor')
    ? useLoad(() => Company.vehiclesOnFloor({ id: currentUser.companyId }))
    : undefined

  const now = new Date()
  const range = ref<DateRange>({ startDate: startOfMonth(now), endDate: now })
  const period = hasAccess('services_list|services_resume|sales_resume')
    ? useLoad(async () => {
        // The range goes with its orders: until they are there, the screen names the one before.
        const asked = range.value
        const { services } = await Report.servicesStatus(boundsOf(asked))
        return { range: asked, orders: services }
      })
    : undefined
  watch(range, () => period?.reload())

  /** What the orders of this month come to. */
  const charged = hasAccess('balance_detail')
    ? useLoad(async () => {
        const dates = [{ date: { gt: startOfMonth(now) } }, { date: { lt: endOfMonth(now) } }]
        const where = { deleted: false, and: [...dates, { price: { gt: 0 } }, { authorized: true }] }
        const orders = await Company.services({ filter: { where, fields: { id: true, price: true } } })
        return orders.reduce((sum, { price }) => sum + price, 0)
      })
    : undefined

  const rating = useLoad(async () => {
    const filter = { where: { survey: { neq: null } }, fields: { id: true, survey: true } }
    const orders = await Company.services({ filter })
    return averageMark(orders.map(({ survey }) => survey?.qualification))
  })

  return { customers, vehicles, range, period, charged, rating }
}
export type Dashboard = ReturnType<typeof useDashboard>
