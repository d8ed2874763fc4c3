import type { RuleTable } from './index'

export const inventory: RuleTable = {}
