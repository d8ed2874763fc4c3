import { ApiError } from '@api/http'
import { Company } from '@api/models/accounts'
import type { BasePackage } from '@api/models/catalogue'
import type { Service } from '@api/models/services'
import { progressCheckListService } from '@/core/firstSteps'
import { useSteps } from '@/core/steps'
import { toast } from '@/core/toasts'
import { quotePackages } from './packages'

interface Origin {
  /** The appointment that the customer kept. */
  appointmentId?: number
  /** The quote that led to the order. */
  budgetId?: number
}

/** Creates the order of a reception, and what follows from it: once, however often it is asked for. */
export function useOrderCreation({ appointmentId, budgetId }: Origin) {
  const once = useSteps()

  /** The drawing of an order that was sent when the connection broke: it may stand already. */
  let unanswered: string | null | undefined
  async function create(record: Partial<Service>): Promise<Service> {
    const where = { receptionImage: unanswered }
    const [standing] = unanswered ? await Company.services({ filter: { where, limit: 1 } }) : []
    if (standing) return Company.services.updateById({ fk: standing.id }, record)
    try {
      return await Company.services.create(record)
    } catch (error) {
      if (error instanceof ApiError && !error.status) unanswered = record.receptionImage
      throw error
    }
  }

  /** The order stands, whatever becomes of this. A failure is told, and can be made good on the order itself. */
  const follow = (failed: string, work: () => Promise<unknown>) =>
    once(failed, work).catch(() => toast(failed, { title: 'Common.ERROR', kind: 'error', time: 10000 }))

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
      packages.length && follow('App.Reception.PACKAGES_MISSING', () => quotePackages(order, packages)),
    ])
    return order
  }
}
