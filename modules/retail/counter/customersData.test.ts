import { expect, it } from 'vitest'
import { patternFor } from './customersData'

it.each([
  ['900 11 222', 'Kari +4790011222', true],
  ['90011222', 'kari lunde 900-11-222', true],
  ['90011222', 'kari 9001 order 1222', false],
  ['Kari', 'kari@people.example', true],
])('%s is found in "%s": %s', (typed, text, isFound) => {
  const [operator, pattern] = patternFor(typed)
  const found = operator === 'imatch' ? new RegExp(pattern, 'i') : new RegExp(pattern.replaceAll('%', ''), 'i')
  expect(found.test(text)).toBe(isFound)
})
