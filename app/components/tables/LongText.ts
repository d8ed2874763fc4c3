import { h, type FunctionalComponent } from 'vue'
import { MarkText } from './MarkText'

const LONG = 50

/** The beginning of a text that may be long. All of it shows under a pointer that rests there. */
export const LongText: FunctionalComponent<{ text?: string; words: string[] }> = ({ text = '', words }) =>
  text.length > LONG
    ? h('span', { title: text }, h(MarkText, { text: `${text.slice(0, LONG)}...`, words }))
    : h(MarkText, { text, words })
LongText.props = ['text', 'words']
