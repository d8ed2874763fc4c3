import type { RuleTable } from './index'

export const money: RuleTable = {}
