import { h, type FunctionalComponent } from 'vue'
import { marks } from './words'

/** A text in which the words of a search are marked. A function, since a table draws a thousand of them at a time. */
export const MarkText: FunctionalComponent<{ text: string; words: string[] }> = ({ text, words }) =>
  marks(text, words).map((part) => (part.hit ? h('mark', { class: 'bg-amber-2' }, part.text) : part.text))
MarkText.props = ['text', 'words']

/** A person's name, and paler what they are called or do besides. */
export const MarkName: FunctionalComponent<{ name: string; also?: string | null; words: string[] }> = (props) => [
  h(MarkText, { text: props.name, words: props.words }),
  props.also && [
    ' ',
    h('span', { class: 'text-grey-7 text-weight-regular' }, h(MarkText, { text: props.also, words: props.words })),
  ],
]
MarkName.props = ['name', 'also', 'words']
