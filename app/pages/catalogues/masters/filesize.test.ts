import { expect, test } from 'vitest'
import { filesize } from './filesize'

test.each([
  [0, undefined, '0 bytes'],
  [1024, undefined, '1 KB'],
  [1536, undefined, '2 KB'],
  [1536, 1, '1.5 KB'],
  [13_631_488, undefined, '13 MB'],
  [1024 ** 6, undefined, '1024 PB'],
  ['a lot', undefined, '?'],
  [undefined, undefined, '?'],
])('a file of %s bytes, with %s decimals, has %s', (bytes, decimals, text) => {
  expect(filesize(bytes, decimals)).toBe(text)
})
