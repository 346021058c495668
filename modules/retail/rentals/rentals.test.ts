import { expect, it } from 'vitest'
import { outOn, rentalDays } from './rentals'

it('counts started days of 24 hours', () => {
  const days = (from: string, to: string) => rentalDays(new Date(from), new Date(to))
  expect(days('2026-05-11T09:00Z', '2026-05-13T17:00Z')).toBe(3)
  expect(days('2026-05-11T09:00Z', '2026-05-14T09:00Z')).toBe(3)
  expect(days('2026-05-11T09:00Z', '2026-05-11T08:00Z')).toBe(0)
})

it('shows when something is out, by the clock of the venue', () => {
  const booking = { start_datetime: '2026-05-11T22:30:00Z', end_datetime: '2026-05-13T22:00:00Z', status: 'pending' }
  const days = ['2026-05-11', '2026-05-12', '2026-05-13', '2026-05-14', '2026-05-15']
  const out = (status: string, today: string) =>
    days.map((day) => outOn(day, [{ ...booking, status }], 'Europe/Oslo', today))
  expect(out('pending', '2026-05-10')).toEqual([0, 1, 1, 0, 0])
  expect(out('cancelled', '2026-05-10')).toEqual([0, 0, 0, 0, 0])
  // Late, and back a day early.
  expect(out('active', '2026-05-14')).toEqual([0, 1, 1, 1, 0])
  expect(out('completed', '2026-05-12')).toEqual([0, 1, 0, 0, 0])
})
