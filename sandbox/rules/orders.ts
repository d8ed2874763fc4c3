import type { RuleTable } from './index'

export const orders: RuleTable = {}
