/*
 * Checks isNamed with names in several scripts, with and without a blank between their parts, and
 * with one that only begins a longer word.
 */
import { expect, it } from 'vitest'
import { isNamed } from './mentions'

it.each([
  ['we asked ingrid solberg for the tiles', 'Ingrid Solberg', true],
  ['それは山田太郎さんに聞きました', '山田太郎', true],
  ['それは山田太郎さんに聞きました', '山田 太郎', true],
  ['어제 김철수가 전화했어요', '김 철수', true],
  ['اتصلت أمس ومحمد علي وافق', 'محمد علي', true],
  ['ฉันคุยกับสมชาย ใจดีเมื่อวาน', 'สมชาย ใจดี', true],
  ['Bo Linden writes', 'Bo Li', false],
])('finds in "%s" whether %s is named', (text, name, expected) => {
  expect(isNamed(text, name)).toBe(expected)
})
