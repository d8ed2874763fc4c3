import type { Operations } from './index'

export const reports: Operations = {}
