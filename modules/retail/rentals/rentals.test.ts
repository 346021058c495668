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
  const bookings = [booking, { ...booking, status: 'cancelled' }]
  const out = ['2026-05-11', '2026-05-12', '2026-05-13', '2026-05-14'].map((day) => outOn(day, bookings, 'Europe/Oslo'))
  expect(out).toEqual([0, 1, 1, 0])
})
