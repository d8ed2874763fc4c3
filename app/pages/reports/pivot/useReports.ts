import { computed, ref, shallowReactive } from 'vue'
import { Report, type PivotLayout } from '@api/models/platform'
import { useRangeReport } from '@/components/fields/ranges'
import { ConfigItemsService } from '@/core/account/configItems'
import { useAction } from '@/core/screen/action'
import { param, setQuery } from '@/core/screen/navigation'
import { ask } from '@/core/screen/questions'
import { readCommissions } from '../commissions'
import { layoutOf, viewOf, type View } from './pivot'

export type ReportType = 'companies' | 'employees'

interface Shown {
  layout: PivotLayout
  /** What the server proposes. */
  standard: PivotLayout
  /** The layout is the account's own. */
  own: boolean
}

async function readLayouts(): Promise<Record<ReportType, Shown>> {
  const [{ dynamicReportSlices: proposed }, companies, employees] = await Promise.all([
    Report.dynamicReportSlices(),
    ConfigItemsService.getItem('DYNAMIC_REPORTS_companies'),
    ConfigItemsService.getItem('DYNAMIC_REPORTS_employees'),
  ])
  const shown = (standard: PivotLayout, stored?: PivotLayout) => ({
    layout: stored ?? standard,
    standard,
    own: !!stored,
  })
  return { companies: shown(proposed.stores, companies), employees: shown(proposed.employees, employees) }
}

/** The lines of some days in two views, each with a layout that the user changes and may keep. */
export function useReports() {
  const type = ref<ReportType>(param('reportType') === 'employees' ? 'employees' : 'companies')
  const show = (next: ReportType) => {
    type.value = next
    return setQuery({ reportType: next })
  }
  void show(type.value)

  /** They outlast a change of the days, with whatever was changed in them. */
  const layouts = shallowReactive<Partial<Record<ReportType, Shown>>>({})
  const { range, report } = useRangeReport(async (days) => {
    const [read, rows] = await Promise.all([layouts.companies ? layouts : readLayouts(), readCommissions(days)])
    if (!layouts.companies) Object.assign(layouts, read)
    return rows
  })

  const shown = computed(() => layouts[type.value])
  const change = (changes: Partial<Shown>) => (layouts[type.value] = { ...shown.value!, ...changes })
  const view = computed({
    get: () => viewOf(shown.value?.layout ?? {}),
    set: (next: View) => change({ layout: layoutOf(next, shown.value!.layout) }),
  })
  const reset = () => change({ layout: shown.value!.standard, own: false })

  const { run: store, busy } = useAction(
    async (of: ReportType, layout: PivotLayout) => {
      await ConfigItemsService.setItem(`DYNAMIC_REPORTS_${of}`, () => layout)
      layouts[of] = { ...layouts[of]!, own: true }
    },
    { done: 'ALERTS.SAVED_STATE' },
  )
  async function save() {
    const question = { title: 'ALERTS.SAVE_CURRENT_STATUS', text: 'ALERTS.AUTOMATICALLY_APPLIED', yes: 'Common.SAVE' }
    if (await ask(question)) await store(type.value, shown.value!.layout)
  }
  return { type, show, range, report, shown, view, reset, save, busy }
}
