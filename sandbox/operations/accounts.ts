import { dataAccount, hasPassword, login, setPassword } from '../access'
import { view } from '../query'
import { Refusal, type Row } from '../world'
import type { Operations } from './index'

export const accounts: Operations = {
  'Company.login': {
    method: 'POST',
    path: '/login',
    open: true,
    run: ({ world, body }) => {
      const account = login(world, body)
      return {
        id: world.newToken(account.id),
        userId: account.id,
        user: view(world, 'Company', account as unknown as Row),
      }
    },
  },
  'Company.logout': {
    method: 'POST',
    path: '/logout',
    run: ({ world, by }) => {
      delete world.tokens[by!.token]
      world.onChange()
    },
  },
  'Company.changePassword': {
    method: 'POST',
    path: '/change-password',
    run: ({ world, by, body }) => {
      if (!hasPassword(world, by!.account.id, body.oldPassword)) throw new Refusal(400, 'Invalid current password')
      if (typeof body.newPassword !== 'string' || !body.newPassword)
        throw new Refusal(400, 'The new password is missing')
      setPassword(world, by!.account.id, body.newPassword)
    },
  },
  'Company.current': {
    method: 'GET',
    path: '/current',
    run: ({ world, by }) => view(world, 'Company', by!.account as unknown as Row),
  },
  'Company.loginAs': {
    method: 'POST',
    path: '/:id/loginAs',
    run: ({ world, by, params }) => {
      const branch = world.get('Company', params.id)
      if (!branch) throw new Refusal(404, 'No such account')
      if (branch.masterCompanyId !== dataAccount(by!.account)) throw new Refusal(403, 'Not a branch of this account')
      const token = { id: world.newToken(branch.id), userId: branch.id }
      return { accessToken: token, user: view(world, 'Company', branch as unknown as Row) }
    },
  },
}
