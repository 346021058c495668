import { expect, test } from 'vitest'
import { timeThere } from './timeThere'

const visit = (zone: string | null, here: string) =>
  timeThere('2027-01-03T07:00:00Z', '2027-01-03T07:30:00Z', zone, { locale: 'en-GB', here })

test('whoever comes from elsewhere reads the hour of the place, and nobody else a second one', () => {
  expect(visit('Asia/Bahrain', 'Europe/London')).toMatch(/3 January 2027.*10:00.10:30 \(Asia\/Bahrain\)$/)
  expect(visit('Asia/Bahrain', 'Asia/Riyadh')).toBeUndefined()
  expect(visit(null, 'Europe/London')).toBeUndefined()
})
