import { expect, it } from 'vitest'
import type { Translate } from '~/packages/core/translations'
import { findWrittenTimes, ownTime } from './writtenTimes'

/** A Thursday. */
const now = Date.parse('2026-05-14T08:00:00Z')
const t: Translate = (_key, english, values) =>
  `${english as string}`.replace(/{{(\w+)}}/g, (_all, name: string) => String(Object(values)[name]))
const readIn = (zone: string) => (content: string) =>
  findWrittenTimes(content, 'Europe/Oslo', now).map((time) => [time.text, ownTime(time, zone, 'en-GB', t)])

it.each([
  ['The truck comes on Friday at 9am', 'at 9am', 'Friday at 16:00 for you'],
  ['The truck comes next Friday, at 9 a.m. Please be there', 'at 9 a.m.', 'Friday at 16:00 for you'],
  ['Tomorrow it comes at 20:00', 'at 20:00', 'Saturday at 03:00 for you'],
  ['Call at 15:00 today', 'at 15:00 today', 'Thursday at 22:00 for you'],
  ['We begin on 12 January at 10am', 'at 10am', '18:00 for you'],
  ['Not tomorrow but on June 3rd at 10am', 'at 10am', '17:00 for you'],
  ['On Monday or Tuesday at 9:30', 'at 9:30', '16:30 for you'],
  ['Let us talk on Tuesday at 10', 'at 10', 'Tuesday at 17:00 for you'],
  ['It is here on Monday. We open at 20:00', 'at 20:00', '03:00 for you, a day later'],
])('tells Tokyo what Oslo means by “%s”', (content, text, own) => {
  expect(readIn('Asia/Tokyo')(content)).toEqual([[text, own]])
})

it.each([
  ['Bilen kommer på fredag 14:00', 'Friday at 21:00 for you'],
  ['Ikke på fredag, men 3. oktober 14:00', '21:00 for you'],
])('knows the weekday of “%s”', (content, own) => {
  const [time] = findWrittenTimes(content, 'Europe/Oslo', now, 'nb')
  expect(time && ownTime(time, 'Asia/Tokyo', 'en-GB', t)).toBe(own)
})

it('leaves out what is no time, or the same by both clocks', () => {
  expect(readIn('Asia/Tokyo')('It costs 9.30, 12 came, and 25:00 is never')).toEqual([])
  expect(readIn('Asia/Tokyo')('On Friday we sell at 10 dollars, at 10 Quay Row, at 3')).toEqual([])
  expect(readIn('Europe/Berlin')('Tomorrow at 9:30')).toEqual([['Tomorrow at 9:30', undefined]])
})

it('knows the day of an older message only where its time has one', () => {
  const stored = { timestamp: '2026-05-14T07:00:00Z', timezone: 'Europe/Oslo' }
  const read = (text: string) => ownTime({ ...stored, text }, 'Asia/Tokyo', 'en-GB', t)
  expect([read('at 9am'), read('tomorrow at 9am')]).toEqual(['16:00 for you', 'Thursday at 16:00 for you'])
})
