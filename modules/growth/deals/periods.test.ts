import { expect, it } from 'vitest'
import { quarterBefore } from './periods'

it.each([
  ['2027-01-01', '[2026-10-01,2026-10-02)'],
  ['2026-08-15', '[2026-04-01,2026-05-16)'],
  ['2026-05-31', '[2026-01-01,2026-03-01)'],
  ['2026-12-31', '[2026-07-01,2026-10-01)'],
])('compares a quarter on %s with as much of the one before', (today, range) => {
  expect(quarterBefore(today)).toBe(range)
})
