import { expect, test, vi } from 'vitest'
import { FacturaService } from './invoicing'
import { currentUser } from './session'

vi.mock('./session', () => ({ currentUser: {} }))
const open = vi.spyOn(globalThis, 'open').mockReturnValue(null)
const account = (billingProvider: number, facturacom = {}) =>
  Object.assign(currentUser, { companyId: 2, billingProvider, facturacom })

const keys = { ClaveProdServ: '25173900', ClaveUnidad: 'H87', Unidad: 'Pieza' }
const line = { ...keys, price: 100 }
const { ClaveProdServ: _, ...withoutKey } = line

test.each([
  ['no provider', 0, {}, false],
  ['Facturapi', 2, {}, true],
  ['an unknown provider', 3, {}, false],
  ['the other one with both keys', 1, { api_key: 'k', secret_key: true }, true],
  ['the other one without the secret', 1, { api_key: 'k', secret_key: false }, false],
])('an account with %s', (_, provider, keys, ready) => {
  account(provider, keys)
  expect(FacturaService.canCompanyBill()).toBe(ready)
})

test.each<[name: string, order: object, ready: boolean]>([
  ['nothing', {}, true],
  ['complete lines', { serviceParts: [line], serviceMasters: [line] }, true],
  ['a free part', { serviceParts: [{ ...line, price: 0 }] }, false],
  ['a repair without keys of its own', { servicePackages: [{ price: 9, packageParts: [line] }] }, false],
  [
    'lines without keys in a whole repair',
    { servicePackages: [{ ...line, packageParts: [{ appearsInBill: true }] }] },
    true,
  ],
  [
    'a listed line without a key in a repair broken down',
    { servicePackages: [{ ...line, billBreakDown: true, packageMasters: [{ ...withoutKey, appearsInBill: true }] }] },
    false,
  ],
  ['unlisted ones', { servicePackages: [{ ...line, billBreakDown: true, packageMasters: [withoutKey] }] }, true],
])('an order with %s', (_, order, ready) => expect(FacturaService.canServiceBeBilled(order)).toBe(ready))

test('a customer needs tax data with one provider and to be known to the other', () => {
  const customer = { rfc: 'XAXX010101000', email: 'a@b.mx', razonSocial: 'Ana' }
  const ready = () => [customer, { uuid_factura: 'u' }, undefined].map(FacturaService.canCustomerBeBilled)
  account(2)
  expect(ready()).toEqual([true, false, false])
  account(1)
  expect(ready()).toEqual([false, true, false])
})

test.each([
  [2, { invoice_uid: 'i1', uuid: 'U1' }, '/api/Facturapis/downloadInvoice?arg=2&billId=i1&method=pdf'],
  [1, { id: 'f7', UUID: 'U1' }, '/api/Facturapis/downloadInvoice?arg=2&billId=f7&method=pdf'],
  [1, { uuid: 'U1' }, /^https:.*\/api\/publica\/cfdi33\/U1\/pdf$/],
])('with provider %i, the file of %j', (provider, invoice, address) => {
  account(provider)
  FacturaService.pdf(invoice)
  expect(open.mock.lastCall![0]).toMatch(address)
})
