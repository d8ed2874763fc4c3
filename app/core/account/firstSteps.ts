import { Company, type ProgressCheckList } from '@api/models/accounts'
import { currentUser } from './session'

const steps = ['hasImage', 'hasCustomers', 'hasVehicles', 'hasServices', 'hasBudgets', 'hasAppointments'] as const
type Step = (typeof steps)[number]

function withProgress(list: ProgressCheckList): ProgressCheckList {
  const done = steps.filter((step) => list[step]).length
  const progress = Math.floor((done * 100) / steps.length)
  return { ...list, progress, ...(progress === 100 && { isComplete: true }) }
}

/** The first steps of a new workshop, shown in the header until all are done. */
export const progressCheckListService = {
  /** Only the steps of an owner count, each of them once. */
  add(step: Step): void {
    if (currentUser.role !== 0 || currentUser.progressCheckList?.[step]) return
    const progressCheckList = withProgress({ ...currentUser.progressCheckList, [step]: true })
    currentUser.progressCheckList = progressCheckList
    // Not worth a message: the step counts again after the next login.
    Company.updateAttributes({ id: Company.getCurrentId() }, { progressCheckList }).catch(() => undefined)
  },
}
