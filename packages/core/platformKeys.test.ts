import { expect, it } from 'vitest'
import { isUnusedKey } from './platformKeys'

const daysAgo = (days: number) => new Date(Date.now() - days * 86_400_000).toISOString()

it.each([
  ['a key that was set today', { changed_at: daysAgo(0) }, false],
  ['one of two months ago', { changed_at: daysAgo(60) }, true],
  ['one of the server', { changed_at: null, has_value: false, has_env: true }, true],
  ['one that is asked for', { changed_at: daysAgo(60), calls_30d: 3 }, false],
])('says whether a month went by without %s', (_, more, isUnused) => {
  const key = { has_value: true, has_env: false, check_status: 'valid', health_check_kind: 'ai', calls_30d: 0 }
  expect(isUnusedKey({ ...key, ...more })).toBe(isUnused)
})
