import { create } from '../records'
import type { World } from '../world'

export function seedAccounts(world: World) {
  const account = create(world, 'Company', {
    email: 'taller@example.com',
    username: 'taller',
    password: 'taller123',
    name: 'Rosa',
    lastname: 'Mendoza',
    companyName: 'Taller Mendoza',
    country: 'México',
  })
  world.accounts.owner = account.id
}
