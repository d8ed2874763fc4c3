import { expect, test } from 'vitest'
import type { Tag } from '@api/models/services'
import { setTag } from './tags'

test('a tag takes the place of the one that it follows, and never stands there twice', () => {
  const tag = (name: string) => ({ id: name, name, color: 'teal' }) as Tag
  const waiting = tag('waiting')
  for (const [before, after] of [
    [undefined, 'waiting'],
    ['urgent ordered needed', 'urgent waiting needed'],
    ['urgent', 'urgent waiting'],
    ['waiting urgent', 'waiting urgent'],
    ['waiting urgent ordered', 'urgent waiting'],
  ] as const) {
    const tags = setTag(before?.split(' ').map(tag), waiting, ['needed', 'ordered'])
    expect(tags.map(({ name }) => name).join(' ')).toBe(after)
  }
})
