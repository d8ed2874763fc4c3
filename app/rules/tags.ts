import type { PartLine } from '@api/models/services'

/** Says whether a part must still be bought, judged by the stock that was known when it was picked. */
export const stockTag = ({ stock = 0, quantity = 1 }: PartLine): { name: string; color: string } =>
  stock - quantity < 0
    ? { name: 'SERVICES_PARTS.NEED_ORDER', color: 'salmon' }
    : { name: 'SERVICES_PARTS.WAITING', color: 'sandybrown' }
