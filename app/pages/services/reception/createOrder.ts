import { Company } from '@api/models/accounts'
import type { BasePackage } from '@api/models/catalogue'
import type { Service } from '@api/models/services'
import { progressCheckListService } from '@/core/account/firstSteps'
import { useSteps } from '@/core/screen/steps'
import { toast } from '@/core/screen/toasts'
import { renewShown } from '../order/useOrder'
import { quotePackages } from './packages'

interface Origin {
  /** The appointment that the customer kept. */
  appointmentId?: number
  /** The quote that led to the order. */
  budgetId?: number
}

/** Creates the order of a reception, and what follows from it: once, however often it is asked for. */
export function useOrderCreation({ appointmentId, budgetId }: Origin) {
  const steps = useSteps()
  const { once } = steps

  let standing: Service | undefined
  /** The drawing that the last try has sent. Each has a name of its own, by which a lost order is found again. */
  let sent: string | undefined
  async function create(record: Partial<Service>): Promise<Service> {
    if (sent) standing ??= (await Company.services({ filter: { where: { receptionImage: sent }, limit: 1 } }))[0]
    sent = record.receptionImage
    return standing ? Company.services.updateById({ fk: standing.id }, record) : Company.services.create(record)
  }

  /** The order stands, whatever becomes of this. A failure is told, and can be tried again or made good on the order. */
  const follow = (failed: string, work: () => Promise<unknown>): Promise<unknown> =>
    once(failed, work).catch(() => {
      // By then the order's page is open, and shows the order as it was without this.
      const onTap = () => void follow(failed, work).then(renewShown)
      const again = { button: 'App.Files.RETRY', closable: true, onTap }
      toast(failed, { title: 'Common.ERROR', kind: 'error', ...again })
    })

  return async (record: Partial<Service>, packages: BasePackage[]): Promise<Service> => {
    const order = await once('order', () => create(record))
    progressCheckListService.add('hasServices')
    await Promise.all([
      appointmentId &&
        follow('App.Reception.APPOINTMENT_OPEN', () =>
          Company.appointments.updateById({ fk: appointmentId }, { attended: true }),
        ),
      budgetId &&
        follow('App.Reception.QUOTE_APART', () =>
          Company.budgets.updateById({ fk: budgetId }, { serviceId: order.id }),
        ),
      packages.length && follow('App.Reception.PACKAGES_MISSING', () => quotePackages(order, packages, steps)),
    ])
    return order
  }
}
