import { expect, test } from 'vitest'
import { onboarding, type Account } from './onboarding'

const kyc = { position: 'Dueño', servicesTypes: ['Reparaciones'], vehiclesTypes: ['Autos'] }

test.each<[string, Account, string | undefined]>([
  ['an owner without answers', { role: 0, isConfirmed: true }, 'pages.kyc'],
  ['an owner without vehicle types', { role: 0, kyc: { ...kyc, vehiclesTypes: [] }, isConfirmed: true }, 'pages.kyc'],
  ['a staff user with half of the answers', { role: 1, kyc: { vehiclesTypes: ['Autos'] } }, 'pages.kyc'],
  ['an owner who waits to be confirmed', { role: 0, kyc }, 'pages.confirmAccount'],
  ['a confirmed owner', { role: 0, kyc, isConfirmed: true }, undefined],
  ['a staff user, who is never asked', { role: 1 }, undefined],
])('%s', (_, account, screen) => expect(onboarding(account)).toBe(screen))
