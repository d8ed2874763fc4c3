import type { Tnvrole } from '@api/models/accounts'
import { t } from '@/core/text/language'

/** The first roles of a workshop are named by keys of the dictionary. What a person has typed stays as it is. */
export const roleName = ({ name }: Pick<Tnvrole, 'name'>) => (name.startsWith('ROLES.') ? t(name) : name)
