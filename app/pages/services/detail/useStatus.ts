import type { Service } from '@api/models/services'
import { useAction } from '@/core/action'
import { track } from '@/core/analytics'
import { t } from '@/core/language'
import { choose } from '@/core/questions'
import { toast } from '@/core/toasts'
import { cancelOrder, changeStatus } from '../changeOrder'
import type { OpenOrder } from './useOrder'

export const DELIVERED = 4

/** A closed order keeps its status, and so does a sale once it is delivered or cancelled. */
export const keepsStatus = ({ closed, serviceType, status }: Service) =>
  closed || (serviceType === 1 && status >= DELIVERED)

/** Moves the open order to another status, after a question. */
export function useStatus({ order, show }: OpenOrder) {
  const { run: applyStatusChange, busy } = useAction(
    async (change: (order: Service) => Promise<Service | undefined>) => {
      void track('service edit status')
      const answer = await change(order.value!)
      if (!answer) return
      await show(answer)
      toast(answer.serviceType === 1 ? 'ALERTS.SALE_UPDATED' : 'ALERTS.SERVICE_UPDATED', { title: 'Common.READY' })
    },
  )

  /** Gives whether the order has moved. */
  async function editStatus(status: number, label: string): Promise<boolean> {
    const answer = await choose({
      title: 'ALERTS.CHANGE_STATUS',
      text: `${t('Services.CHANGE_STATUS_ALERT')}${label}?`,
      icon: 'info',
      buttons: { no: 'Common.CANCEL', yes: 'Common.ACCEPT' },
    })
    if (answer !== 'yes') return false
    return (await applyStatusChange((current) => changeStatus(current, status))) && order.value?.status === status
  }

  async function cancelService() {
    const answer = await choose({
      title: 'ALERTS.CANCEL_SERVICE',
      text: 'ALERTS.DO_YOU_WANT_TO_RETURN_SPAREPARTS',
      icon: 'warning',
      danger: true,
      buttons: { no: 'Common.NO_CANCEL', yes: 'Common.CANCEL_AND_RETURN' },
    })
    if (answer === 'yes') await applyStatusChange(cancelOrder)
  }

  return { editStatus, cancelService, busy }
}
