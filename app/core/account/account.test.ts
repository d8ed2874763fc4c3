import { expect, test } from 'vitest'
import type { Company } from '@api/models/accounts'
import { firstScreen, prepare, type CurrentUser } from './account'

const list = (...shown: boolean[]) => ({
  id: 1,
  companyId: 2,
  type: 0,
  statusList: shown.map((show, id) => ({ id, show })),
})
const account = (fields: object) => ({ id: 2, role: 0, created: '', email: '', ...fields }) as unknown as Company

test('a staff user works with the settings and the group of its company', () => {
  const branch = {
    masterCompanyId: 1,
    companyName: 'Taller Sur',
    country: 'Brasil',
    businessTypes: ['inventory'],
    config: { dismissedWelcome: false, other: true },
    facturacom: { api_key: 'k', secret_key: 'hidden' },
    facturapi: { id: 'org', data: { legal: {}, pending_steps: [], certificate: 'hidden' } },
    statusList: [list(true, false)],
  }
  const own = { country: 'México', config: { dismissedWelcome: true } }
  const staff = prepare(account({ id: 5, role: 1, companyId: 2, ...own, company: account(branch) }))
  expect(staff).toMatchObject({ id: 5, companyId: 2, masterCompanyId: 1, companyName: 'Taller Sur' })
  expect(staff).toMatchObject({ country: 'Brasil', inventoryStrict: true })
  expect(staff.country_prefix?.currency_symbol).toBe('R$')
  expect(staff.statusList?.[0]?.statusList).toHaveLength(1)
  expect(staff.config).toEqual({ dismissedWelcome: true, other: true })
  expect(staff.facturacom).toEqual({ api_key: 'k', secret_key: true })
  expect(JSON.stringify(staff)).not.toContain('hidden')
  expect(prepare(staff)).toEqual(staff)

  const ofMain = prepare(account({ id: 6, role: 1, companyId: 1, company: account({ id: 1 }) }))
  expect(ofMain).toMatchObject({ companyId: 1, masterCompanyId: 1, inventoryStrict: false })
})

test('an owner works with its own records, a main account leads its group', () => {
  expect(prepare(account({}))).toMatchObject({ companyId: 2, masterCompanyId: 2, modals: {} })
  expect(prepare(account({ masterCompanyId: 1 }))).toMatchObject({ companyId: 2, masterCompanyId: 1 })
})

const lists = { servicesTypes: ['a'], vehiclesTypes: ['b'] }
test.each([
  ['an owner with an empty questionnaire', { kyc: {} }, 'pages.kyc'],
  ['one who left out the vehicles', { kyc: { ...lists, vehiclesTypes: [] } }, 'pages.kyc'],
  ['one who chose services and vehicles', { kyc: lists }, undefined],
  ['one who named the position', { kyc: { position: 'Dueño' } }, undefined],
  ['one without a questionnaire', {}, undefined],
  ['an unconfirmed owner', { isConfirmed: false }, 'pages.confirmAccount'],
  ['an unconfirmed staff user', { role: 1, isConfirmed: false, kyc: {} }, undefined],
  ['a newcomer from the login page', { config: {} }, 'welcome', true],
  ['one who dismissed the welcome', { config: { dismissedWelcome: true } }, undefined, true],
  ['a newcomer after a reload', { config: {} }, undefined],
])('first screen of %s', (_, fields, screen, fromLogin = false) => {
  expect(firstScreen({ role: 0, isConfirmed: true, ...fields } as CurrentUser, fromLogin)).toBe(screen)
})
