import { expect, it } from 'vitest'
import { amountReader, dayReader } from './columnReaders'

it.each([
  [['03/04/2026', '25/12/2026'], 'en-US', '2026-04-03'],
  [['03/04/2026', '12/25/2026'], 'de', '2026-03-04'],
  [['03/04/2026'], 'en-US', '2026-03-04'],
  [['3. 4. 2026', ''], 'en-US', '2026-04-03'],
  [['03.04.2026 00:00:00'], 'en-US', '2026-04-03'],
  [['2026-04-03T00:00:00Z'], 'de', '2026-04-03'],
  [['3. April 2026', '25.12.2026'], 'de', '2026-04-03'],
  [['soon'], 'en-US', undefined],
])('reads the first of the days %j, opened in %s, as %s', (texts, locale, day) => {
  expect(dayReader(texts, locale, '2026-05-14')(texts[0]!)).toBe(day)
})

it.each([
  [['45,000'], 'de', 2, 45_000],
  [['45.000'], 'en', 2, 45_000],
  [['45.000', '1.250,50'], 'en', 2, 45_000],
  [['1.234', '0.5'], 'de', 10, 1.234],
  [['450.000'], 'en', 3, 450],
  [['٤٥٬٠٠٠'], 'ar-EG', 2, 45_000],
  [['much'], 'en', 2, undefined],
])('reads the first of the amounts %j, opened in %s with %i digits, as %s', (texts, locale, digits, amount) => {
  expect(amountReader(texts, locale, digits)(texts[0]!)).toBe(amount)
})
