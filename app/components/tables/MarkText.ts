import { h, type FunctionalComponent } from 'vue'
import { marks } from './words'

/** A text in which the words of a search are marked. A function, since a table draws a thousand of them at a time. */
export const MarkText: FunctionalComponent<{ text: string; words: string[] }> = ({ text, words }) =>
  marks(text, words).map((part) => (part.hit ? h('mark', { class: 'bg-amber-2' }, part.text) : part.text))
MarkText.props = ['text', 'words']
