import { Company } from '@api/models/accounts'
import type { Reminder } from '@api/models/messages'
import { remove } from '@api/remove'
import { useAction } from '@/core/screen/action'
import { askToDelete } from '@/core/screen/questions'
import { toast } from '@/core/screen/toasts'

/** Settles and deletes the reminders of a list, which `reminders` gives. */
export function useReminderChanges(reminders: () => Reminder[], report?: (event: 'solve' | 'delete') => void) {
  const solve = (reminder: Reminder, solved: boolean) =>
    useAction(
      async () => {
        reminder.solved = solved
        const answer = await Company.reminders.updateById({ fk: reminder.id }, { solved })
        toast(answer.solved ? 'ALERTS.MARK_ASDONE' : 'ALERTS.MARK_ASPENDING', { title: 'Common.READY' })
        report?.('solve')
      },
      { undo: () => (reminder.solved = !solved) },
    ).run()

  const { run: removeReminder } = useAction(async (reminder: Reminder) => {
    if (!(await askToDelete('Services.REMINDER_DELETE_NOTICE'))) return
    await remove('reminders', reminder)
    const list = reminders()
    const place = list.findIndex(({ id }) => id === reminder.id)
    // The list may have been read anew meanwhile.
    if (place >= 0) list.splice(place, 1)
    report?.('delete')
  })

  return { solve, remove: removeReminder }
}
