import { Company } from '@api/models/accounts'
import { choose } from '@/core/screen/questions'

/** Deletes the records that a new account was given for trying out, if the user agrees. */
export async function clearDemoData() {
  const answer = await choose({
    title: 'App.Frame.CLEAR_DEMO_Q',
    text: 'App.Frame.CLEAR_DEMO_TEXT',
    icon: 'warning',
    danger: true,
    buttons: { cancel: 'Common.CANCEL', remove: 'Common.DELETE' },
  })
  if (answer !== 'remove') return
  const { success } = await Company.clearDemoData()
  if (!success) throw new Error('The demo data is still there')
  location.reload()
}
