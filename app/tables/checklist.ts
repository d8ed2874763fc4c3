/*
 * Turns two or three labels into the button answers of a checklist, where the position of a label
 * gives both its value and its colour.
 */
import type { ChecklistItem } from '@api/models/services'

export type Choices = ChecklistItem['values']

/**
 * Keyed by the number of answers: value 1 is red among two but yellow among three.
 */
const colours = { 2: ['btn-success', 'btn-danger'], 3: ['btn-success', 'btn-warning', 'btn-danger'] }

/** Two or three answers, from best to worst. */
export const choices = (...labels: [string, string] | [string, string, string]): Choices => ({
  type: 'multiple',
  options: labels.map((label, value) => ({ value, label, classBtn: colours[labels.length][value]! })),
})
