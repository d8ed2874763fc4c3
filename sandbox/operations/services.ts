import type { Operations } from './index'

export const services: Operations = {}
