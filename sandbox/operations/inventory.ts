import type { Operations } from './index'

export const inventory: Operations = {}
