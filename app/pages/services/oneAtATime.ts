import { shallowReactive } from 'vue'
import { ApiError } from '@api/http'
import type { Service } from '@api/models/services'
import { store, stored } from '@/core/storage'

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

const KEY = 'changes'

/**
 * Carries out changes of orders, each of several requests. For every order one runs at a time, whatever screen asks.
 * One that failed half-way is kept, even when the page is loaded anew, and is finished before another begins.
 */
export function oneAtATime<W extends Record<string, (order: Service, to: never, once: Once) => Promise<Service>>>(
  ways: W,
) {
  const running = shallowReactive(new Set<number>())
  const begun = shallowReactive(new Map(JSON.parse(stored(KEY) ?? '[]') as [number, Change][]))
  const keep = () => store((storage) => storage.setItem(KEY, JSON.stringify([...begun])))
  function forgetChange(id: number) {
    begun.delete(id)
    keep()
  }
  const hasChanged = ({ answers }: Change) => Object.keys(answers).some((request) => request !== RETURN)

  async function carryOut(change: Change): Promise<Service> {
    const { way, order, to, answers } = change
    try {
      const result = await ways[way]!(order, to as never, async (request, send) => {
        if (!(request in answers)) {
          // Before it is sent: the page may be closed while the answer is on its way.
          begun.set(order.id, change)
          keep()
          answers[request] = (await send()) ?? null
          keep()
        }
        return answers[request] as never
      })
      forgetChange(order.id)
      return result
    } catch (error) {
      const unanswered = error instanceof ApiError && !error.status
      // Refused as a whole.
      if (!unanswered && !Object.keys(answers).length) forgetChange(order.id)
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
      const last = begun.get(id)
      if (!last) return await carryOut(next)
      if (!hasChanged(last)) return await carryOut({ ...next, answers: last.answers })
      const answer = await carryOut(last)
      return last.name === name ? answer : await carryOut({ ...next, order: { ...next.order, ...answer } })
    } finally {
      running.delete(id)
    }
  }

  /** Whether the last change of an order was saved only in part, or nobody knows because the connection broke. */
  function isHalfDone(id: number) {
    const last = begun.get(id)
    return !running.has(id) && !!last && (hasChanged(last) || !Object.keys(last.answers).length)
  }
  function finishChange(id: number) {
    const { way, order, to, name } = begun.get(id)!
    return run(way, order, to as never, name)
  }
  return { run, isHalfDone, finishChange, forgetChange }
}
