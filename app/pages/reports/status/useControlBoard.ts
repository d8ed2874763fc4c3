import { onScopeDispose, ref, watch } from 'vue'
import { endOfDay, isSameDay, max, min } from 'date-fns'
import { Report } from '@api/models/platform'
import { useRangeReport } from '@/components/fields/ranges'

const MINUTE = 60_000

/** The orders of some days by status, read anew every minute: the board hangs on a wall. */
export function useControlBoard() {
  /** What the times on the board count to. They grow whether the server answers or not. */
  const now = ref(new Date())
  const { range, report } = useRangeReport(({ startDate, endDate }) => {
    now.value = new Date()
    // Orders received since the board was opened belong to its last day.
    return Report.servicesStatus({ startDate, endDate: max([endDate, min([now.value, endOfDay(endDate)])]) })
  })

  function refresh() {
    const today = new Date()
    const { startDate, endDate } = range.value!
    // A range up to today goes on with the next day, should the board hang there over night.
    const isOver = isSameDay(endDate, now.value) && !isSameDay(today, now.value)
    if (isOver) range.value = { startDate, endDate: today }
    else void report.reload()
  }
  const start = () => setInterval(refresh, MINUTE)
  let timer = start()
  watch(range, () => {
    clearInterval(timer)
    timer = start()
  })
  onScopeDispose(() => clearInterval(timer))

  return { range, report, now }
}
