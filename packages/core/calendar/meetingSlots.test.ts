import { expect, it } from 'vitest'
import { buildMeetingSlots, mergeSlotBands } from './meetingSlots'
import { searchTimeZoneCities } from './timeZoneCities'
import { timeZoneOffsetMinutes } from './zonedTime'

const zones = { organizerTimeZone: 'Europe/Oslo', timeZones: ['Europe/Rome', 'Asia/Tokyo', 'Europe/Oslo'] }
const hours = { workStartHour: 9, workEndHour: 17 }
const bandsOn = (date: string, timeZones = zones.timeZones) =>
  mergeSlotBands(buildMeetingSlots({ ...zones, ...hours, timeZones, date, durationMin: 45 })).map(
    ({ status, startTime, endTime }) => `${startTime}–${endTime} ${status}`,
  )

it('rates a day by the working hours of all places, and moves with the clocks of one of them', () => {
  expect(bandsOn('2026-05-15')).toEqual([
    '00:00–07:00 red',
    '07:00–09:00 amber',
    '09:00–09:30 green',
    '09:30–11:30 amber',
    '11:30–00:00 red',
  ])
  // Oslo keeps winter time.
  expect(bandsOn('2026-01-15')).toEqual(['00:00–07:00 red', '07:00–10:30 amber', '10:30–00:00 red'])
  expect(bandsOn('2026-05-15', ['America/Los_Angeles']).join()).not.toContain('green')
})

it('knows zones that are ahead by parts of an hour', () => {
  expect(timeZoneOffsetMinutes('Asia/Kathmandu', Date.parse('2026-05-15T12:00:00.500Z'))).toBe(345)
})

it('finds cities first by how their names begin, by other names, countries, and without accents', () => {
  const found = (query: string, language?: string) => searchTimeZoneCities(query, 30, language).map(({ city }) => city)
  expect(found('to').indexOf('Tokyo')).toBeLessThan(found('to').indexOf('Houston'))
  expect(found('malmo')).toEqual(['Malmö'])
  expect(found('bombay')).toEqual(['Mumbai'])
  expect(found('norge', 'nb')).toContain('Bergen')
  expect(found(' ')).toEqual([])
})
