import { tell } from './questions'

/** Stands in for a dialog that a later version brings. */
export const tellNotBuiltYet = () => tell({ title: 'App.NOT_BUILT_YET', text: 'App.NOT_BUILT_YET_TEXT' })
