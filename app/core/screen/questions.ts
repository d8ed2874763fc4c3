import { showDialog } from './dialogs'
import QuestionDialog, { type Question } from './QuestionDialog.vue'

export type { Question }

interface YesOrNo extends Omit<Question, 'buttons'> {
  /** What its buttons say in place of "accept" and "cancel". */
  yes?: string
  no?: string
}
/** A yes or no. Texts of all questions may be keys of the dictionary. */
export async function ask(question: string | YesOrNo): Promise<boolean> {
  const {
    yes = 'Common.ACCEPT',
    no = 'Common.CANCEL',
    ...rest
  } = typeof question === 'string' ? { text: question } : question
  return (await choose({ ...rest, buttons: { no, yes } })) === 'yes'
}

/** A yes or no before something goes for good. */
export const askToDelete = (text: string) => ask({ text, danger: true })

/**
 * A question with up to three buttons, the main one last. Gives the name of the button pressed, or undefined:
 * `await choose({ title, text, buttons: { keep: 'ALERTS.STAY_HERE', see: 'ALERTS.SEE_PURCHASE_ORDER' } })`
 */
export const choose = <B extends string>(question: Question<B>): Promise<B | undefined> =>
  showDialog(QuestionDialog, question) as Promise<B | undefined>

/** Something to read, with one button. */
export async function tell(notice: Omit<Question<'accept'>, 'buttons'>): Promise<void> {
  await choose({ ...notice, buttons: { accept: 'Common.ACCEPT' } })
}

/** The record of a screen is gone. */
export async function tellMissing(): Promise<void> {
  const buttons = { ok: 'CHECKUP_VALUES.OK' }
  await choose({ title: 'ALERTS.NO_REGISTER', text: 'ALERTS.NO_REGISTER_FOUND', icon: 'error', buttons })
}
