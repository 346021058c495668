import { expect, it } from 'vitest'
import { endOfQuiet, isQuietHoursActive, readPreferences } from './chatPreferences'

it.each([
  ['22:00', '07:00', '2026-05-15T23:00', true],
  ['22:00', '07:00', '2026-05-16T03:00', true],
  ['22:00', '07:00', '2026-05-15T03:00', false],
  ['22:00', '07:00', '2026-05-16T07:00', false],
  ['12:00', '13:00', '2026-05-15T12:59', true],
  ['09:00', '09:00', '2026-05-15T09:00', false],
])('leaves somebody alone on Fridays from %s to %s, at %s: %s', (startTime, endTime, now, isQuiet) => {
  expect(isQuietHoursActive({ enabled: true, startTime, endTime, days: [5] }, new Date(now))).toBe(isQuiet)
})

it.each([
  ['00:00', '00:00', '23:59'],
  ['18:00', '18:00', '17:59'],
  ['18:00', '08:00', '08:00'],
])('takes quiet hours from %s to %s as ending at %s', (startTime, endTime, end) => {
  expect(endOfQuiet({ startTime, endTime })).toBe(end)
})

it('fills what was never chosen, also within a part', () => {
  expect(readPreferences({ sounds: { isOn: false } }).sounds).toEqual({ isOn: false, volume: 0.5 })
  expect(readPreferences(null).emoji.animateEmojis).toBe('hover')
})
