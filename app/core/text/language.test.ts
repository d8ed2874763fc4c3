import { readFile } from 'node:fs/promises'
import { beforeEach, expect, test, vi } from 'vitest'
import { computed } from 'vue'

const read = vi.fn((file: string) => readFile(`.${file.slice(file.indexOf('/assets'))}`, 'utf8'))
vi.stubGlobal('fetch', async (file: string) => new Response(await read(file)))

let core: typeof import('./language')
beforeEach(async () => {
  localStorage.clear()
  vi.resetModules()
  core = await import('./language')
})

test('keys are found whatever characters they hold, and any other text comes back unchanged', async () => {
  await core.setLanguage('es-mx')
  const { t } = core
  expect(t('SALE_STATUS.En Proceso')).toBe('En Proceso')
  expect(t('Pages-searchservice.TITLE')).toBe('Servicio:')
  expect(t('Customers.REBATE/BENEFITS')).not.toContain('REBATE')
  expect(t('Header.EXPIRED_2')).toBe('')
  expect(t('Services.CHANGE_STATUS_ALERT')).toBe('¿Cambiar el estado a ')
  for (const typed of ['Lavado: interior. 2 | @x {y} $&', 'Common', 'Common.NOPE', 'constructor', '', ' ']) {
    expect(t(typed, { y: 1 })).toBe(typed)
  }
})

test('a text repaints when the language changes; only a choice is remembered', async () => {
  const close = computed(() => core.t('Common.CLOSE'))
  await core.setLanguage('es-mx')
  expect(close.value).toBe('Cerrar')
  await core.setLanguage('port')
  expect([close.value, core.language.value, core.chosenLanguage()]).toEqual(['Fechar', 'port', null])
  await core.chooseLanguage('en-us')
  expect([close.value, core.language.value, core.chosenLanguage()]).toEqual(['Close', 'en-us', 'en-us'])
})

test('the language asked for last wins; an unknown or unreachable one leaves the texts as they are', async () => {
  await Promise.all([core.setLanguage('port'), core.setLanguage('en-us')])
  await core.chooseLanguage('xx')
  expect([core.t('Common.CLOSE'), core.language.value, core.chosenLanguage()]).toEqual(['Close', 'en-us', null])
  vi.spyOn(console, 'error').mockReturnValueOnce()
  read.mockRejectedValueOnce(new Error('offline'))
  await core.setLanguage('port')
  expect([core.t('Common.CLOSE'), core.language.value]).toEqual(['Close', 'en-us'])
})

test('every language has the texts of the others', () => {
  const keys = (part: unknown, path = ''): string[] =>
    typeof part === 'string' ? [path] : Object.entries(part as object).flatMap(([k, v]) => keys(v, `${path}.${k}`))
  const dictionaries = import.meta.glob('/assets/languages/*.json', { eager: true, import: 'default' })
  const [first, ...others] = Object.values(dictionaries).map((dictionary) => keys(dictionary).sort())
  for (const other of others) expect(other).toEqual(first)
})
