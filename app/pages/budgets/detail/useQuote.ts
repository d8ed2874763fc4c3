import { computed, ref } from 'vue'
import type { Budget } from '@api/models/quotes'
import type { Service } from '@api/models/services'
import { useAction } from '@/core/screen/action'
import { extras, param, setQuery } from '@/core/screen/navigation'
import { useRecord } from '@/core/screen/record'
import { toast } from '@/core/screen/toasts'
import { t } from '@/core/text/language'
import { acceptedRepairs, AUTHORIZED, quotePrices, withPrices } from '@/rules/quotes'
import { readQuote } from '../readQuote'
import { useCopies } from '../useCopies'

/** As many alternatives may a quote have. */
const COPIES = 2

/** Fades the repairs that the customer does not pay for, and folds those of the alternatives. */
function marked(version: Budget, showCard: boolean): Budget {
  const accepted = acceptedRepairs(version)
  const budgetPackages = version.budgetPackages?.map((repair) => ({
    ...repair,
    showCard,
    noApproved: !accepted.includes(repair),
  }))
  return { ...version, budgetPackages }
}

/** A quote record beside its alternatives. */
export function useQuote() {
  const id = Number(param('id'))
  const { goToChild } = extras
  const quote = ref<Budget>()
  const copies = () => quote.value?.childBudgets ?? []
  /** The quote and then its alternatives, with the prices that they show. */
  const versions = computed(() => (quote.value ? [quote.value, ...copies()].map(withPrices) : []))
  /** One more than there are, as long as another copy may be made. Nobody copies a copy. */
  const places = computed(() => (quote.value?.masterBudgetId ? 1 : Math.min(versions.value.length, COPIES) + 1))

  const tab = ref(Number(param('activeTab')) || 0)
  const shownTab = computed(() => Math.min(tab.value, places.value - 1))
  function openTab(place: number) {
    tab.value = place
    void setQuery({ activeTab: place })
  }

  const show = (found: Budget) =>
    void (quote.value = {
      ...marked(found, false),
      childBudgets: found.childBudgets?.map((copy) => marked(copy, true)),
    })
  const load = useRecord('budgets.list', async () => {
    const found = await readQuote(id)
    if (!found) return undefined
    show(found)
    const child = copies().findIndex((copy) => copy.id === goToChild)
    if (child >= 0) openTab(child + 1)
    return found
  })

  const copyQuote = useCopies()
  /** Makes an alternative of the quote as it stands now. */
  const { run: copy, busy: copying } = useAction(async () => {
    const place = copies().length + 1
    const now = (await readQuote(id))!
    // Else a colleague was quicker, or the answer to the last try got lost.
    if (now.childBudgets!.length < place) {
      // An authorised quote may show the price of some of its repairs.
      const prices = now.status === AUTHORIZED ? quotePrices(now) : {}
      await copyQuote(now, { ...prices, masterBudgetId: id, status: 0 }, { customerApproval: false })
    }
    show((await readQuote(id))!)
    openTab(place)
    toast(t('App.Quotes.COPIED', { number: place + 1 }), { title: 'App.Frame.DONE' })
  })

  /** One of them belongs to this order now. */
  function assign(version: Budget, service: Service) {
    const own = [quote.value!, ...copies()].find((one) => one.id === version.id)
    Object.assign(own!, { service, serviceId: service.id })
  }

  return { load, quote, versions, places, tab: shownTab, openTab, copy, copying, assign }
}
