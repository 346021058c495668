import { expect, test } from 'vitest'
import { cityNamesByZone } from '~/packages/core/calendar/timeZoneCities'
import { zoneOptions } from './zoneOptions'

test('no two zones of the list read the same, and each is found by its cities', () => {
  const options = zoneOptions(new Date('2027-01-03T12:00:00Z'), 'UTC', cityNamesByZone())
  expect(new Set(options.map(({ label }) => label)).size).toBe(options.length)
  const of = (zone: string) => options.find(({ value }) => value === zone)
  expect(of('America/Mexico_City')).toMatchObject({
    label: '(UTC-06:00) Mexico City Time',
    keywords: expect.stringContaining('guadalajara'),
  })
  expect(of('Europe/Madrid')).toMatchObject({
    label: '(UTC+01:00) Spain Time',
    keywords: expect.stringContaining('barcelona'),
  })
})
