import type { Transfer } from '@api/models/inventory'

export const PENDING = 0
export const SENT = 2
export const RECEIVED = 4
export const CANCELLED = 5

const tones = { [PENDING]: 'info', [SENT]: 'busy', [RECEIVED]: 'good', [CANCELLED]: 'bad' } as const
export const toneOf = ({ status }: Transfer) => tones[status as keyof typeof tones]
