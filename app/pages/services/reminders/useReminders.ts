import { Company } from '@api/models/accounts'
import type { Reminder } from '@api/models/messages'
import { useReminderChanges } from '@/components/reminders/useReminderChanges'
import { useAction } from '@/core/screen/action'
import { track } from '@/core/platform/analytics'
import { useSteps } from '@/core/screen/steps'

/** The reminders of one order. `reminders` gives the list that is shown; only the dialog's changes are reported. */
export function useReminders(serviceId: number, reminders: () => Reminder[], fromModal = false) {
  const report = (event: string) => fromModal && void track(`${event} service reminder from modal`)

  let steps = useSteps()
  const { run: create, busy } = useAction(async (concept: string, dueDate: Date) => {
    reminders().push(await steps.store(Company.reminders, undefined, { concept, dueDate, serviceId }))
    steps = useSteps()
    report('create')
  })

  return { create, busy, ...useReminderChanges(reminders, report) }
}
