import { reactive } from 'vue'
import { Company } from '@api/models/accounts'
import type { Budget } from '@api/models/quotes'
import { remove } from '@api/remove'
import { useAction } from '@/core/screen/action'
import { useLoad } from '@/core/screen/load'
import { go } from '@/core/screen/navigation'
import { inPortions } from '@/core/screen/portions'
import { ask, tellMissing } from '@/core/screen/questions'
import { moveOn } from '@/core/screen/steps'
import { AUTHORIZED } from '@/rules/quotes'
import { readQuote } from '../readQuote'
import { useCopies } from '../useCopies'

const only = (...names: string[]) => ({ fields: Object.fromEntries(['id', ...names].map((name) => [name, true])) })

/** The quotes apart from any order, and what the list does with one of them. */
export function useQuotes() {
  const load = useLoad<Budget[]>((show) =>
    inPortions(
      ({ before, ...portion }) =>
        Company.budgets({
          filter: {
            where: { active: true, ...(before && { id: { lt: before } }) },
            ...portion,
            include: [
              { relation: 'customer', scope: only('name', 'lastname') },
              { relation: 'vehicle', scope: only('brand', 'subbrand') },
              { relation: 'service', scope: only('no_order', 'filesPrefix', 'deleted') },
              { relation: 'childBudgets', scope: only('masterBudgetId') },
              { relation: 'budgetPackages', scope: only('budgetId') },
            ],
          },
        }),
      show,
    ),
  )
  const patch = (id: number, change: (quote: Budget) => Budget | undefined) =>
    void (load.data = load.data?.flatMap((quote) => (quote.id === id ? (change(quote) ?? []) : quote)))

  /** Quotes whose answer is on its way to the server. */
  const changing = reactive(new Set<number>())
  async function authorize(quote: Budget, authorized: boolean) {
    const { id, status: before } = quote
    const show = (status: number) => patch(id, (quote) => ({ ...quote, status }))
    const { run } = useAction(
      async (status: number) => {
        show(status)
        show((await moveOn(Company.budgets, quote, { status })).status)
      },
      { undo: () => show(before), renew: load.reload },
    )
    changing.add(id)
    await run(authorized ? AUTHORIZED : 0)
    changing.delete(id)
  }

  const { run: removeQuote } = useAction(async (quote: Budget) => {
    await remove('budgets', quote)
    patch(quote.id, () => undefined)
  })
  async function askRemoval(quote: Budget) {
    const question = { text: 'ALERTS.SURE_TO_DELETE_QUOTE', icon: 'warning', danger: true } as const
    if (await ask({ ...question, yes: 'Common.DELETE' })) await removeQuote(quote)
  }

  const copyQuote = useCopies()
  /** A quote of its own, for anybody. */
  const { run: copy, busy: copying } = useAction(
    async ({ id }: Budget) => {
      const quote = await readQuote(id)
      if (!quote) return tellMissing()
      const { id: copyId } = await copyQuote(quote, { customerId: null, serviceId: null, masterBudgetId: null })
      await go('budgets.show', { id: copyId })
    },
    { done: 'ALERTS.COPY_QUOTE' },
  )

  return { load, changing, authorize, askRemoval, copy, copying }
}
