import { expect, it } from 'vitest'
import { spendOf } from './spend'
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

it('counts as spent what was approved, in each currency by itself', () => {
  const bill = (status: string, total: number, currency = 'EUR') => ({ status, total, currency })
  const bills = [bill('draft', 500), bill('paid', 200), bill('voided', 50), bill('approved', 900, 'SEK')]
  expect(spendOf(bills)).toEqual([
    ['SEK', 900],
    ['EUR', 200],
  ])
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
