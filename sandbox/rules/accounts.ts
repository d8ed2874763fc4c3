import { randomUUID } from 'node:crypto'
import { setPassword } from '../access'
import { create } from '../records'
import { Refusal } from '../world'
import type { RuleTable } from './index'

const STATUSES = ['Recibido', 'Autorizado', 'Proceso', 'Terminado', 'Entregado', 'Cancelado']
const COLLECTION = ['Pendiente', 'Facturado', 'Pagado']

const statusList = (descriptions: string[]) =>
  descriptions.map((description, id) => ({ id, description, show: true, order: id, original_order: id }))

export const accounts: RuleTable = {
  Company: {
    own: [
      'role',
      'companyId',
      'masterCompanyId',
      'created',
      'isConfirmed',
      'businessTypes',
      'customization',
      'facturapi',
      'intuitToken',
    ],
    defaults: ({ companyId, masterCompanyId }, { world }) => {
      const main = world.get('Company', masterCompanyId)
      const { kyc = {}, businessTypes, customization } = main ?? {}
      return {
        config: {},
        modals: {},
        ...(companyId ? { role: 1 } : { role: 0, isConfirmed: true, kyc, businessTypes, customization }),
      }
    },
    check(fields, account, { world }) {
      const email = fields.email?.toLowerCase()
      const taken = world
        .all('Company')
        .some((other) => other.id !== account?.id && !other.deleted && other.email?.toLowerCase() === email)
      if (email && taken) throw new Refusal(422, 'Email already exists')
    },
    created(account, { world, by, sent }) {
      if (typeof sent.password === 'string') setPassword(world, account.id, sent.password)
      if (account.role === 1) return
      const own = { companyId: account.id }
      create(world, 'PublicProfile', { images: [], available: false }, by, { ...own, uuid: randomUUID() })
      create(world, 'Status', { type: 0, statusList: statusList(STATUSES) }, by, own)
      create(world, 'Status', { type: 1, statusList: statusList(COLLECTION) }, by, own)
    },
    changed(account, _, { world, sent }) {
      if (typeof sent.password === 'string' && sent.password) setPassword(world, account.id, sent.password)
    },
  },
}
