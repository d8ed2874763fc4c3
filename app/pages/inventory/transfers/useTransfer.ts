import { computed, ref } from 'vue'
import { Transfer } from '@api/models/inventory'
import { groupAccounts } from '@/core/account/group'
import { currentUser } from '@/core/account/session'
import { useAction } from '@/core/screen/action'
import { openDialog } from '@/core/screen/dialogs'
import { param } from '@/core/screen/navigation'
import { ask, choose, tell } from '@/core/screen/questions'
import { useRecord } from '@/core/screen/record'
import { t } from '@/core/text/language'
import { cancel, isBrokenOff, movedOn, receive, send, withoutStock } from './moves'
import { CANCELLED, PENDING, RECEIVED, SENT } from './status'

/** One transfer on its way: either side sees it as it stands on the server, and moves it on. */
export function useTransfer() {
  const code = param('code')!
  const load = useRecord('inventory.transfers.list', async () => {
    const [transfer, accounts] = await Promise.all([Transfer.findByCode({ code }), groupAccounts()])
    const find = (wanted: number) => accounts.find(({ id }) => id === wanted)
    const receiver = find(transfer.workshopReceiveId)
    return {
      transfer,
      sender: find(transfer.workshopSendId)?.companyName,
      receiver: receiver?.companyName,
      /** Nobody would receive the parts of a branch that was deleted. */
      isClosed: !!receiver?.deleted,
      brokenOff: await isBrokenOff(transfer),
    }
  })
  const transfer = computed(() => load.data!.transfer)
  /** Whoever looks on from a third workshop counts as the sender. */
  const isReceiver = computed(() => transfer.value.workshopReceiveId === currentUser.companyId)
  const maySend = computed(() => (transfer.value.status <= PENDING && !load.data!.isClosed) || load.data!.brokenOff)
  const hasShipping = computed(() => !!(transfer.value.saleId || transfer.value.invoiceId))

  /** Shows what has become of the transfer, also after a failure. */
  const thenShow = (move: (code: string) => Promise<void>) => () => move(code).finally(() => load.reload())

  let isReady = false
  const { run: check, busy: checking } = useAction(async () => {
    isReady = false
    await load.reload()
    if (load.failed) return
    if (!maySend.value) throw movedOn()
    const { transferItems: lines = [] } = transfer.value
    if (!lines.length)
      return tell({ title: 'TRANSFERS.EMPTY_ORDER', text: 'TRANSFERS.EMPTY_ORDER_MESSAGE', icon: 'warning' })
    const missing = transfer.value.status === PENDING ? await withoutStock(lines) : []
    const names = missing.map(({ name }) => `• ${name}`).join('\n')
    if (names)
      return tell({
        title: 'ALERTS.STOCK_W_STOCK',
        text: `${t('ALERTS.NO_STOCK_AVAILABLE')}:\n${names}`,
        icon: 'warning',
      })
    isReady = true
  })
  const { run: runSend, busy: sending } = useAction(thenShow(send), { done: 'ALERTS.TRANSFER_ONWAY' })
  async function askToSend() {
    if (!(await check()) || !isReady) return
    const answer = await choose({
      title: 'ALERTS.CHECKOUT',
      text: 'ALERTS.TEXT_6',
      icon: 'info',
      buttons: {
        cancel: 'Common.CANCEL',
        accept: 'Common.ACCEPT',
        ...(!hasShipping.value && { ship: 'TRANSFERS.ACCEPT_AND_CREATE_SHIPPING' }),
      } as Record<string, string>,
    })
    if (!answer || answer === 'cancel' || !(await runSend())) return
    if (answer === 'ship') await openShipping()
  }

  async function openShipping() {
    const ids = await openDialog(() => import('./ShippingOrderDialog.vue'), { transfer: transfer.value })
    if (ids) load.data = { ...load.data!, transfer: { ...transfer.value, ...ids } }
  }

  const { run: runCancel, busy: cancelling } = useAction(thenShow(cancel), {
    done: 'TRANSFERS.SUCCESSFUL_CANCEL',
  })
  const askToCancel = async () =>
    (await ask({
      title: 'TRANSFERS.CANCEL_TRANSFER',
      text: 'TRANSFERS.WANT_CANCEL_TRANSFER',
      icon: 'warning',
      danger: true,
      no: 'Common.NO_CANCEL',
      yes: 'TRANSFERS.CANCEL_TRANSFER',
    })) && runCancel()

  /** The switch is on as soon as it is pressed, and goes back unless everything has arrived. */
  const receiving = ref(false)
  const { run: runReceive } = useAction(thenShow(receive), {
    done: 'ALERTS.TEXT_8',
    failed: 'ALERTS.ERROR',
  })
  async function askToReceive() {
    receiving.value = true
    const answer = await ask({
      title: 'ALERTS.CHECKIN_REG',
      text: t('ALERTS.TEXT_7').trim(),
      icon: 'warning',
      yes: 'KYC.CONTINUE',
    })
    if (answer) await runReceive()
    receiving.value = false
  }

  return {
    code,
    load,
    transfer,
    isReceiver,
    maySend,
    hasShipping,
    busy: computed(() => checking.value || sending.value || cancelling.value || receiving.value),
    sending: computed(() => checking.value || sending.value),
    isCancelled: computed(() => transfer.value.status === CANCELLED),
    isReceived: computed(() => receiving.value || transfer.value.status === RECEIVED),
    mayReceive: computed(() => transfer.value.status === SENT && !receiving.value),
    cancelling,
    askToSend,
    openShipping,
    askToCancel,
    askToReceive,
  }
}
