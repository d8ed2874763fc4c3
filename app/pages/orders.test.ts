import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { Company } from '@api/models/accounts'
import type { Service } from '@api/models/services'
import { TokenStore } from '@api/session'
import { currentUser } from '@/core/account/session'
import { cents } from '@/rules/money'
import { dividingNotes, orderNote, restOf, shareOf, withPayments } from '@/rules/payments'
import { editedPrice } from '@/rules/price'
import { calSubtotal } from '@/rules/repair'
import { CANCELLED, DELIVERED, FINISHED, IN_PROCESS } from '@/rules/status'
import { demo } from '../../sandbox/testing'
import { netOf } from './credit-memos/credit'
import { useOrderMemo } from './credit-memos/useOrderMemo'
import { useEdit } from './services/edit/useEdit'
import { authorizeOrder, moveOrder } from './services/order/changeOrder'
import { useOrder } from './services/order/useOrder'
import { usePayments } from './services/payment/usePayments'

const address = vi.hoisted(() => ({ id: 0 }))
vi.mock('@/core/screen/navigation', () => ({ param: (name: 'id') => address[name], goOn: vi.fn() }))
vi.mock('@/core/screen/toasts', () => ({
  toast: (text: string, { kind }: { kind?: string } = {}) => expect(kind, text).toBeUndefined(),
}))

vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-10T12:00:00') })
const { accounts, records, world, fetch } = await demo()
// Each request takes a second, on whatever machine and day.
vi.stubGlobal('fetch', (...request: Parameters<typeof fetch>) => vi.advanceTimersByTime(1000) && fetch(...request))
const { id: owner, token } = accounts.owner!
TokenStore.setUser(token, owner)
Object.assign(currentUser, { role: 0, companyId: owner })

/** What a screen is made of, without its page. */
function open<T>(use: () => T): T {
  let screen!: T
  mount({ setup: () => ((screen = use()), () => null) })
  return screen
}

/** What people do to an order, as far as its screens let them. `any` picks from a list. */
const steps: ((order: Service, any: <T>(list: T[]) => T) => unknown)[] = [
  (order, any) => moveOrder(order, any([IN_PROCESS, FINISHED, DELIVERED]), any(['detail', 'list', 'board'])),
  (order, any) => order.authorized || authorizeOrder(order, order.servicePackages!.slice(any([0, 1]))),
  (order) => order.authorized && order.status !== CANCELLED && moveOrder(order, CANCELLED, 'detail'),
  async function edit(order, any) {
    if (order.status === FINISHED || order.status === CANCELLED) return
    address.id = order.id
    const { reading, order: edited, form, save } = open(useEdit)
    await reading.reload()
    const line = any(form.repairs()).parts![0]!
    line.quantity = any([1, 2, 3])
    line.subtotal = calSubtotal(line)
    edited.value!.discount = { rate: any([0, 5, 12.5]) }
    edited.value!.customerId = any([records.fleet, records.ana])
    await save()
  },
  async function divide({ price, promissoryNotes: [note, another] = [], ...order }) {
    if (!note || another || note.payments!.length) return
    const share = (percentage: number) => ({ percentage, amount: shareOf(price, percentage) })
    await Company.promissoryNotes.updateById({ fk: note.id }, share(33))
    await Company.promissoryNotes.create({ ...orderNote({ ...order, price }), ...share(67) })
  },
  async function pay(order, any) {
    const note = any(dividingNotes(order).filter((one) => restOf(order, one) > 0))
    const amount = any([restOf(order, note), cents(restOf(order, note) / 3)])
    if (!order.authorized || !amount) return
    const payment = { serviceId: order.id, promissoryNoteId: note?.id, amount }
    await open(() => usePayments(order.id, () => undefined)).checkRest(payment)
    await Company.spayments.create(payment)
  },
  async function credit(order, any) {
    const { open: lines, ticked, form } = open(() => useOrderMemo(order))
    ticked.value.parts = lines.value.parts.slice(any([0, 1])).map(({ id }) => id)
    if (order.status === DELIVERED && ticked.value.parts.length) await form.save()
  },
]

/** What is paid once somebody has paid all that is asked for. */
function paidInTheEnd(order: Service): number {
  const note = dividingNotes(order).find((one) => restOf(order, one) > 0)
  const payment = { amount: restOf(order, note), promissoryNoteId: note?.id } as NonNullable<Service['payments']>[0]
  if (!payment.amount) return order.payed
  return paidInTheEnd({ ...order, ...withPayments(order, [...order.payments!, payment]) })
}

const unitsOf = (lines: { quantity?: number }[]) => lines.reduce((sum, { quantity }) => sum + Number(quantity), 0)
const stock = () => unitsOf(world.having('Part', 'companyId', owner).map((part) => ({ quantity: part.stock })))

test.each(Array.from({ length: 25 }, (_, place) => place + 1))(
  'an order and its stock add up, chain %i',
  async (seed) => {
    const any = <T>(list: T[]) => list[(seed = (seed * 48271) % 2147483647) % list.length]!
    const { id } = await Company.services.create({ orderType: 1, customerId: records.fleet, price: 77.372 })
    for (const { id: partId } of world.having('Part', 'companyId', owner).slice(0, 2)) {
      const parts = [{ partId, quantity: 1, price: 33.35, subtotal: 33.35 }]
      await Company.servicePackages.create({ serviceId: id, parts, price: 33.35 })
    }
    const begun = { stock: stock(), moved: netOf(world.all('Kardex')) }
    let [isOut, story] = [false, '']
    for (let step = 0; step < 20; step++) {
      const { order, reload } = open(() => useOrder(id, 'services.list'))
      await reload()
      const was = order.value!
      const work = any(steps)
      await work(was, any)
      await reload()
      const { status, price, payed, customerId, promissoryNotes } = order.value!
      story += `${work.name} ${was.status}→${status} ${price}\n`
      if (status !== was.status) isOut = status !== CANCELLED && (isOut || status >= FINISHED)
      const out = isOut ? unitsOf(open(() => useOrderMemo(order.value!)).open.value.parts) : 0
      const found = [cents(price), cents(paidInTheEnd(order.value!)), stock(), begun.moved - netOf(world.all('Kardex'))]
      const right = [cents(editedPrice(order.value!)), Math.max(payed, cents(price)), begun.stock - out, out]
      expect(found, story).toEqual(right)
      for (const { personId } of promissoryNotes!) expect(personId, story).toBe(customerId)
    }
  },
)
