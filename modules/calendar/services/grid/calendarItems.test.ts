import { expect, it } from 'vitest'
import { moveSeries } from '~/modules/calendar/services/moveSeries'
import { daysInView, formatCalendarRangeTitle, layoutOverlappingEvents, placeOf } from './calendarItems'

const timed = (span: string) => {
  const [start, end] = span.split('-').map((time) => new Date(`2026-05-14T${time}:00`))
  return { id: span, start: start!, end: end! }
}

it.each([
  [
    ['09:00-10:00', '09:30-11:00', '10:00-10:30'],
    ['0/2', '1/2', '0/2'],
  ],
  [
    ['09:00-09:30', '09:00-11:00'],
    ['1/2', '0/2'],
  ],
  [
    ['09:00-10:00', '10:00-11:00'],
    ['0/1', '0/1'],
  ],
])('places %s', (spans, expected) => {
  const slots = layoutOverlappingEvents(spans.map(timed))
  expect(spans.map((span) => `${slots.get(span)?.col}/${slots.get(span)?.cols}`)).toEqual(expected)
})

it.each([
  ['week', '2025-12-29', /^Dec 2025\s–\sJan 2026$/],
  ['week', '2026-05-14', /^May 2026$/],
  ['month', '2026-05-31', /^May 2026$/],
  ['day', '2026-05-14', /^Thursday, May 14, 2026$/],
] as const)('names a %s', (view, date, title) => {
  const days = daysInView(view, date, undefined, 1)
  const span = { date, from: days[0] ?? '', to: days.at(-1) ?? '' }
  expect(formatCalendarRangeTitle(view, span, 'en-US')).toMatch(title)
})

it('leaves a whole day on its date, wherever it is read', () => {
  const inTokyo = { start: '2026-05-13T15:00:00Z', end: '2026-05-15T15:00:00Z', timezone: 'Asia/Tokyo' }
  expect(placeOf({ ...inTokyo, allDay: true })).toMatchObject({ first: '2026-05-14', last: '2026-05-15' })
})

const series = {
  id: 's',
  title: 'Kiln',
  start: '2023-03-06T08:00:00.000Z',
  end: '2023-03-06T08:30:00.000Z',
  timezone: 'Europe/Oslo',
}
const monday = { start: '2026-05-11T07:00:00.000Z', end: '2026-05-11T07:30:00.000Z' }
const tuesday = { start: '2026-05-12T08:00:00.000Z', end: '2026-05-12T09:00:00.000Z' }

it.each([
  ['weekly', { start: '2023-03-07T09:00:00.000Z', end: '2023-03-07T10:00:00.000Z' }],
  ['weekdays', { start: '2023-03-06T09:00:00.000Z', end: '2023-03-06T10:00:00.000Z' }],
  ['custom:MO,FR', { start: '2023-03-06T09:00:00.000Z', end: '2023-03-06T10:00:00.000Z', recurrence: 'custom:TU,FR' }],
])('moves all dates of "%s" from Monday at nine to Tuesday at ten', (recurrence, moved) => {
  expect(moveSeries({ ...series, recurrence }, monday, tuesday)).toEqual(moved)
})
