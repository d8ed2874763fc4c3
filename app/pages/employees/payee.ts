import type { Employee } from '@api/models/finance'

/** Not a person, but an expense that is paid like a salary. */
export const isPayee = ({ type }: Pick<Employee, 'type'>) => Number(type) === 2
