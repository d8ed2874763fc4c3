import { shallowReactive } from 'vue'
import { Company } from '@api/models/accounts'
import type { Service } from '@api/models/services'
import { isUnanswered } from '@/core/screen/action'
import { store, stored } from '@/core/platform/storage'

/** Sends a request of a change, unless it was answered in an earlier try. */
export type Once = <T>(request: string, send: () => Promise<T>) => Promise<T>

/** What brings the parts of an order back: by itself it has not changed the order yet. */
export const RETURN = 'return'

/** A change of an order, and what the server has answered so far. */
interface Change {
  way: string
  /** As it was before the change. */
  order: Service
  to: unknown
  /** Tells the change from others of the same order. */
  name: string
  /** By request. */
  answers: Record<string, unknown>
}
const hasChanged = ({ answers }: Change) => Object.keys(answers).some((request) => request !== RETURN)

// Only the device knows what is unfinished: a logout forgets it, and another tab may have finished it.
const keyOf = (id: number) => `change ${id}`
const unfinished = (id: number) => JSON.parse(stored(keyOf(id)) ?? 'null') as Change | null
export const forgetChange = (id: number) => store((storage) => storage.removeItem(keyOf(id)))

/**
 * Carries out changes of orders, each of several requests. For every order one runs at a time, whatever screen asks.
 * One that failed half-way is kept, even when the page is loaded anew, and is finished before another begins.
 */
export function oneAtATime<W extends Record<string, (order: Service, to: never, once: Once) => Promise<Service>>>(
  ways: W,
) {
  const running = shallowReactive(new Set<number>())

  async function carryOut(change: Change): Promise<Service> {
    const { way, order, to, answers } = change
    const login = Company.getCurrentId()
    function keep() {
      // The answer may come after a logout, which has cleared the device.
      if (Company.getCurrentId() !== login) return
      store((storage) => storage.setItem(keyOf(order.id), JSON.stringify(change)))
    }
    // Before anything is sent: the page may be closed while the answer is on its way.
    keep()
    try {
      const result = await ways[way]!(order, to as never, async (request, send) => {
        if (!(request in answers)) {
          answers[request] = (await send()) ?? null
          keep()
        }
        return answers[request] as never
      })
      forgetChange(order.id)
      return result
    } catch (error) {
      // Refused as a whole.
      if (!isUnanswered(error) && !Object.keys(answers).length) forgetChange(order.id)
      throw error
    }
  }

  /** Gives the changed order, or undefined while another change of it is running. */
  async function run<K extends keyof W & string>(
    way: K,
    current: Service,
    to: Parameters<W[K]>[1],
    name: string = way,
  ) {
    const { id } = current
    if (running.has(id)) return undefined
    running.add(id)
    try {
      // A copy: the screen may change its record while the requests are on their way.
      const next: Change = { way, order: { ...current }, to, name, answers: {} }
      const last = unfinished(id)
      if (!last) return await carryOut(next)
      // Parts that have come back need not come back again.
      if (!hasChanged(last)) return await carryOut({ ...next, answers: last.answers })
      const answer = await carryOut(last)
      return last.name === name ? answer : await carryOut({ ...next, order: { ...next.order, ...answer } })
    } finally {
      running.delete(id)
    }
  }

  /** Whether the last change of an order was saved only in part, or nobody knows because the connection broke. */
  function isHalfDone(id: number): boolean {
    if (running.has(id)) return false
    const last = unfinished(id)
    return !!last && (hasChanged(last) || !Object.keys(last.answers).length)
  }
  /** Gives nothing if it was finished meanwhile. */
  async function finishChange(id: number) {
    const last = unfinished(id)
    return last ? run(last.way, last.order, last.to as never, last.name) : undefined
  }
  return { run, isHalfDone, finishChange }
}
