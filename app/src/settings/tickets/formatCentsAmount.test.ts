import { expect, test } from 'vitest'
import { formatCentsAmount } from './formatCentsAmount'

test.each([
  [1999, 'eur', '€19.99'],
  ['1999', null, '$19.99'],
  ['19.99', 'eur', undefined],
  ['-5', 'eur', undefined],
  [1990, 'euros', '19.90 EUROS'],
])('writes %s cents in %s as %s', (cents, currency, text) => {
  expect(formatCentsAmount(cents, currency, 'en')).toBe(text)
})
