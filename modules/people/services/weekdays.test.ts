/*
 * Checks in English that weekdays are written as a range, even across the week's end, or singly.
 */
import { expect, it } from 'vitest'
import { writeWeekdays } from './weekdays'

it.each([
  [[1, 2, 3, 4, 5], 'Mon – Fri'],
  [[1, 2, 3, 4, 7], 'Sun – Thu'],
  [[6, 7], 'Sat, Sun'],
  [[1, 3, 5], 'Mon, Wed, Fri'],
  [[1, 2, 3, 4, 5, 6, 7], 'Mon – Sun'],
])('writes the weekdays %o', (days, written) => {
  expect(writeWeekdays(days, 'en')).toBe(written)
})
