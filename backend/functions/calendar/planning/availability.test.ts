import { expect, it } from 'vitest'
import { atHoursOf, availabilityOf, bookableTimes, findSlots, type Planned } from './availability'

const at = (time: string) => Date.parse(`2026-05-${time}:00Z`)
const span = (start: string, end: string) => ({ start: at(start), end: at(end) })
const on =
  (days: number[], from = '09:00', until = '17:00'): Planned['hoursOn'] =>
  (weekday) =>
    days.includes(weekday) ? { from, until } : undefined
const person = (changes: Partial<Planned> = {}): Planned => ({
  busy: [],
  leave: [],
  zoneOn: () => 'Europe/Oslo',
  hoursOn: on([1, 2, 3, 4, 5]),
  ...changes,
})

const afternoon = { start_date: '2026-05-14', end_date: '2026-05-14', off_from: '12:00', off_until: '17:00' }

// Oslo is two hours ahead of UTC in May, Tokyo nine. May 14 is a Thursday.
it.each([
  ['free', person(), span('14T07:00', '14T08:00')],
  ['outside', person(), span('14T06:30', '14T07:30')],
  ['busy', person({ busy: [span('14T16:00', '14T18:00')] }), span('14T16:00', '14T17:00')],
  ['away', person(), span('16T08:00', '16T09:00')],
  ['free', person({ hoursOn: on([1, 2, 3, 4, 7]) }), span('17T08:00', '17T09:00')],
  ['away', person({ hoursOn: on([1, 2, 3, 4, 7]) }), span('15T08:00', '15T09:00')],
  ['outside', person({ zoneOn: () => 'Asia/Tokyo' }), span('14T11:00', '14T12:00')],
  ['away', person({ leave: [{ start_date: '2026-05-14', end_date: '2026-05-14' }] }), span('14T08:00', '14T09:00')],
  ['free', person({ leave: [afternoon] }), span('14T08:00', '14T10:00')],
  ['away', person({ leave: [afternoon] }), span('14T09:30', '14T10:30')],
  ['busy', person({ busy: [span('14T08:30', '14T09:30')] }), span('14T08:00', '14T09:00')],
  ['free', person({ busy: [span('14T09:00', '14T09:30')] }), span('14T08:00', '14T09:00')],
  // A bar on Fridays until two, and a hotel that never closes.
  ['free', person({ hoursOn: on([5], '18:00', '02:00') }), span('15T23:00', '16T00:00')],
  ['outside', person({ hoursOn: on([5], '18:00', '02:00') }), span('15T23:30', '16T00:30')],
  [
    'away',
    person({ hoursOn: on([5], '18:00', '02:00'), leave: [{ start_date: '2026-05-15', end_date: '2026-05-15' }] }),
    span('15T23:00', '16T00:00'),
  ],
  ['free', person({ hoursOn: on([1, 2, 3, 4, 5, 6, 7], '00:00', '00:00') }), span('14T21:30', '14T22:30')],
])('answers %s', (expected, planned, wanted) => {
  expect(availabilityOf(planned, wanted)).toBe(expected)
})

it('proposes the first times that suit everybody, at most two a day', async () => {
  const samir = person({ busy: [span('14T07:00', '14T10:00')] })
  const slots = await findSlots([person(), samir], 45 * 60_000, span('14T05:00', '20T20:00'))
  expect(slots).toEqual([span('14T10:00', '14T10:45'), span('14T11:45', '14T12:30'), span('15T07:00', '15T07:45')])
})

it('proposes the evening to whoever plans for people who work then, unless they have hours of their own', async () => {
  const evening = person({ hoursOn: on([1, 2, 3, 4, 5], '18:00', '22:00'), hasChosenHours: true })
  const propose = (planner: Planned) =>
    findSlots([atHoursOf([evening], planner), evening], 60 * 60_000, span('14T05:00', '14T21:00'))
  expect(await propose(person())).toEqual([span('14T16:00', '14T17:00'), span('14T18:00', '14T19:00')])
  expect(await propose(person({ hasChosenHours: true }))).toEqual([])
})

// Kathmandu is five hours and three quarters ahead of UTC.
it('offers half hours of the clock where somebody is', async () => {
  const booked = { length: 45 * 60_000, before: 0, after: 0 }
  const times = await bookableTimes(person({ zoneOn: () => 'Asia/Kathmandu' }), booked, span('14T00:00', '14T04:30'))
  expect(times.map(({ start }) => start)).toEqual([at('14T03:15'), at('14T03:45'), at('14T04:15')])
})
