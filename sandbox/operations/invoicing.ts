import type { Operations } from './index'

export const invoicing: Operations = {}
