import { expect, it } from 'vitest'
import type { CalendarEvent } from '~/packages/core/calendar/calendarEvent'
import { changesOfForm, endsNextDay, eventFormProblems, formValuesFromEvent, spanOfForm, usualStart } from './eventForm'

const event = (start: string, end: string, changes: Partial<CalendarEvent> = {}): CalendarEvent => ({
  id: 'e',
  title: 'Fair',
  start: new Date(start).toISOString(),
  end: new Date(end).toISOString(),
  timezone: 'America/New_York',
  ...changes,
})

it.each([
  ['an hour', event('2026-05-14T13:00Z', '2026-05-14T14:00Z'), '09:00', '2026-05-14'],
  ['three days', event('2026-05-14T13:00Z', '2026-05-16T21:30Z'), '09:00', '2026-05-16'],
  ['a night', event('2026-05-15T03:00Z', '2026-05-15T05:00Z'), '23:00', '2026-05-14'],
  ['until midnight', event('2026-05-15T03:00Z', '2026-05-15T04:00Z'), '23:00', '2026-05-14'],
  ['a whole day', event('2026-05-14T04:00Z', '2026-05-15T04:00Z', { allDay: true }), '09:00', '2026-05-14'],
])('opens and saves %s as it was', (_, opened, startTime, lastDay) => {
  const values = formValuesFromEvent(opened)
  expect(values).toMatchObject({ date: '2026-05-14', startTime, lastDay })
  expect(spanOfForm(values)).toEqual({ start: new Date(opened.start), end: new Date(opened.end) })
  expect(changesOfForm(values, { ...values, title: 'Spring fair' }, opened)).toEqual({ title: 'Spring fair' })
})

it('lets an end before the start mean the next day, and refuses no time at all', () => {
  const values = formValuesFromEvent(event('2026-05-14T13:00Z', '2026-05-14T14:00Z'))
  expect(endsNextDay({ ...values, endTime: '01:00' })).toBe(true)
  expect(eventFormProblems({ ...values, endTime: '01:00' })).toEqual({})
  expect(eventFormProblems({ ...values, endTime: '09:00' })).toEqual({ endTime: 'wrong' })
})

it('changes a series as a whole, and keeps its first date', () => {
  const series = event('2023-03-06T14:00Z', '2023-03-06T15:00Z', { recurrence: 'weekly' })
  const shown = event('2026-05-11T13:00Z', '2026-05-11T14:00Z', { recurrence: 'weekly', seriesId: 'e' })
  const first = formValuesFromEvent(shown)
  expect(changesOfForm(first, { ...first, notes: 'Tiles' }, shown, series)).toEqual({ notes: 'Tiles' })
  expect(changesOfForm(first, { ...first, startTime: '08:30' }, shown, series)).toEqual({
    start: '2023-03-06T13:30:00.000Z',
    end: '2023-03-06T15:00:00.000Z',
  })
  expect(changesOfForm(first, { ...first, recurrence: 'none' }, shown, series)).toMatchObject({ start: shown.start })
})

it.each([
  ['2026-05-13', '2026-05-14 23:15', '2026-05-13 09:00'],
  ['2026-05-14', '2026-05-14 06:10', '2026-05-14 09:00'],
  ['2026-05-14', '2026-05-14 21:59', '2026-05-14 22:00'],
  ['2026-05-14', '2026-05-14 22:30', '2026-05-15 09:00'],
  ['2026-05-31', '2026-05-31 23:15', '2026-06-01 09:00'],
])('proposes for %s at %s no time that is over', (day, now, start) => {
  expect(usualStart(day, new Date(now))).toEqual(new Date(start))
})
