import { expect, test } from 'vitest'
import { timeThere } from './timeThere'
import { zoneName } from './zoneName'

const visit = (zone: string | null, here: string) =>
  timeThere('2027-01-03T07:00:00Z', '2027-01-03T07:30:00Z', zone, { locale: 'en-GB', here })

test('whoever comes from elsewhere reads the hour of the place, and nobody else a second one', () => {
  expect(visit('Asia/Bahrain', 'Europe/London')).toMatch(/3 January 2027.*10:00.10:30 · Bahrain Time$/)
  expect(visit('Asia/Bahrain', 'Asia/Riyadh')).toBeUndefined()
  expect(visit(null, 'Europe/London')).toBeUndefined()
})

test.each([
  ['America/Mexico_City', 'en', 'Mexico City Time'],
  ['America/Mexico_City', 'es', 'Hora estándar central'],
  ['Europe/Madrid', 'es', 'Hora de Europa central'],
  ['Europe/Madrid', 'en', 'Spain Time'],
  ['Europe/Berlin', 'de', 'Mitteleuropäische Zeit'],
  ['Asia/Tokyo', 'ja', '日本標準時'],
  ['Europe/London', 'ar', 'توقيت المملكة المتحدة'],
  ['Etc/UTC', 'es', 'UTC'],
  ['Customized Time Zone', 'en', 'Customized Time Zone'],
])('calls the clock of %s in %s as people do', (zone, language, name) => {
  expect(zoneName(zone, language)).toBe(name)
})
