import { expect, test } from 'vitest'
import { currentLocation } from './whereabouts'

const stay = (city: string, start_date: string, end_date: string, timezone = 'Europe/Rome') => ({
  id: city,
  label: null,
  country: null,
  city,
  timezone,
  start_date,
  end_date,
})
const stays = [stay('Tokyo', '2026-06-06', '2026-06-09', 'Asia/Tokyo'), stay('Milan', '2026-06-02', '2026-06-06')]

test.each([
  ['2026-06-01T12:00Z', undefined],
  ['2026-06-01T22:30Z', 'Milan'],
  ['2026-06-06T12:00Z', 'Milan'],
  ['2026-06-06T22:30Z', 'Tokyo'],
  ['2026-06-09T16:00Z', undefined],
])('at %s a colleague is in %s, by the days there', (now, city) => {
  expect(currentLocation(stays, new Date(now))?.city).toBe(city)
})
