import { expect, it } from 'vitest'
import { endOfDay, lastDay, lastTime } from './lastDay'

it.each([
  ['2026-12-18', null],
  ['2026-12-18', '18:00'],
  ['2026-12-31', '09:05'],
])('keeps the last day %s with its time %s', (day, time) => {
  const end = endOfDay(day, time)
  expect([lastDay(end), lastTime(end)]).toEqual([day, time])
})
