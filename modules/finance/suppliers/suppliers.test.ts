import { expect, it } from 'vitest'
import { certificateExpiryBadge, frequencyIn, overallScore } from './suppliers'

it.each([
  [null, 'No expiry', false],
  ['2026-05-13', 'Expired', true],
  ['2026-05-14', '{{days}}d left', false],
  ['2026-08-12', '{{days}}d left', false],
  ['2026-08-13', 'Active', false],
])('says of a certificate until %s: %s', (expiry, english, isExpired) => {
  expect(certificateExpiryBadge(expiry, '2026-05-14')).toMatchObject({ label: { english }, isExpired })
})

it('rates a supplier by what was scored', () => {
  expect(overallScore({ score_quality: 5, score_price: 4, score_timeline: null })).toBe(4.5)
})

it.each([
  ['One time', 'once'],
  ['Three times a year', 'yearly'],
  ['Manual, on completion', undefined],
  ['mensuel', 'monthly'],
])('reads how often bills come from “%s”', (words, often) => {
  expect(frequencyIn(words)).toBe(often)
})
