import { ref } from 'vue'
import type { Company } from '@api/models/accounts'
import type { Transfer } from '@api/models/inventory'
import { currentUser } from '@/core/account/session'
import { deepCopy, isSame } from '@/core/screen/draft'
import { useForm } from '@/core/screen/form'
import { goBack, goOn } from '@/core/screen/navigation'
import { ask, tell } from '@/core/screen/questions'
import { t } from '@/core/text/language'
import { trackingCode } from '@/rules/numbers'
import { transferSaver, type Places } from './save'
import { useGoods, type Line } from './useGoods'

const placesOf = ({ id, workshopSendId, workshopReceiveId }: Transfer) => ({ id, workshopSendId, workshopReceiveId })

/** A new transfer, or a stored one that nobody has sent yet: who sends what to whom. */
export function useTransferForm(stored?: Transfer) {
  const code = stored?.filesPrefix ?? trackingCode()
  const before = (): Line[] => deepCopy(stored?.transferItems ?? [])
  const lines = ref(before())
  const goods = useGoods(() => lines.value)

  const send = transferSaver(code, stored)
  const form = useForm<Places, void>(stored ? placesOf(stored) : { workshopSendId: currentUser.companyId }, {
    async ready() {
      // Older lines may name an entry of the main catalogue.
      const foreign = goods.shown.find(({ id, isDefault }) => id && isDefault)
      if (!foreign) return goods.acceptAll()
      const text = `${t('ALERTS.THE_SPAREPART')} ${foreign.name} ${t('ALERTS.NOT_IN_INVENTORY')}`
      await tell({ title: 'ALERTS.OUT_OF_STOCK', text, icon: 'warning' })
      return false
    },
    save: (places, steps) => send(places, lines.value, steps),
    saved: () => goOn('inventory.transfers.show', { code }),
    holdsMore: () =>
      !isSame(
        lines.value.filter(({ name }) => name),
        before(),
      ),
    done: stored ? 'ALERTS.REGISTER_UPDATED' : 'ALERTS.TRANSFER_CREATED',
  })

  /** Parts belong to one workshop: those of another sender would leave the wrong shelf. */
  async function chooseSender(sender: Company | null) {
    const { workshopSendId } = form.draft
    if (!sender || sender.id === workshopSendId) return
    form.draft.workshopSendId = sender.id
    if (goods.shown.some(({ name }) => name) && !(await ask('App.Transfers.OTHER_SENDER')))
      return (form.draft.workshopSendId = workshopSendId)
    for (const line of [...goods.shown]) await goods.remove(line)
    if (form.draft.workshopReceiveId === sender.id) form.draft.workshopReceiveId = undefined
  }
  function cancel() {
    lines.value = before()
    goBack()
  }
  return { form, lines, goods, chooseSender, cancel }
}
