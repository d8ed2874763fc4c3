import { Company } from '@api/models/accounts'
import type { Reminder } from '@api/models/messages'
import { useAction } from '@/core/screen/action'
import { track } from '@/core/platform/analytics'
import { ask } from '@/core/screen/questions'
import { useSteps } from '@/core/screen/steps'
import { toast } from '@/core/screen/toasts'

/** The reminders of one order. `reminders` gives the list that is shown; only the dialog's changes are reported. */
export function useReminders(serviceId: number, reminders: () => Reminder[], fromModal = false) {
  const report = (event: string) => fromModal && void track(`${event} service reminder from modal`)

  let steps = useSteps()
  const { run: create, busy } = useAction(async (concept: string, dueDate: Date) => {
    reminders().push(await steps.store(Company.reminders, undefined, { concept, dueDate, serviceId }))
    steps = useSteps()
    report('create')
  })

  const solve = (reminder: Reminder, solved: boolean) =>
    useAction(
      async () => {
        reminder.solved = solved
        const answer = await Company.reminders.updateById({ fk: reminder.id }, { solved })
        toast(answer.solved ? 'ALERTS.MARK_ASDONE' : 'ALERTS.MARK_ASPENDING', { title: 'Common.READY' })
        report('solve')
      },
      { undo: () => (reminder.solved = !solved) },
    ).run()

  const { run: remove } = useAction(async (reminder: Reminder) => {
    if (!(await ask('Services.REMINDER_DELETE_NOTICE'))) return
    await Company.reminders.destroyById({ fk: reminder.id })
    const list = reminders()
    const place = list.findIndex(({ id }) => id === reminder.id)
    // The list may have been read anew meanwhile.
    if (place >= 0) list.splice(place, 1)
    report('delete')
  })

  return { create, busy, solve, remove }
}
