import { track } from '@/core/platform/analytics'
import { go } from '@/core/screen/navigation'

/** Opens a screen from the list or the board of orders, and reports it. */
export function follow(state: string, { id, query }: { id?: number; query?: Parameters<typeof go>[2] } = {}) {
  void track(`Link ${state}`, state === 'budgets.new' ? 'budgets' : 'services')
  return go(state, id ? { id } : {}, query)
}

/** An entry of an order's menu that is reported under a name of its own. */
export function reported<T>(name: string, run: (order: T) => unknown) {
  return (order: T) => {
    void track(`Link ${name}`, 'services')
    return run(order)
  }
}
