/** A week that begins on a Monday. */
const dateOf = (weekday: number) => new Date(Date.UTC(2024, 0, weekday))
const all = [1, 2, 3, 4, 5, 6, 7]

const nameOf = (weekday: number, locale: string, form: 'long' | 'short') =>
  dateOf(weekday).toLocaleDateString(locale, { weekday: form, timeZone: 'UTC' })

/** Monday is "1". */
export const weekdayOptions = (locale: string) =>
  all.map((day) => ({ value: String(day), label: nameOf(day, locale, 'long') }))

/** "Mon – Fri", or the single days. */
export function writeWeekdays(days: number[], locale: string): string {
  const sorted = days.toSorted()
  const [first, last] = [sorted[0], sorted.at(-1)]
  if (first === undefined || last === undefined) return ''
  const isRow = sorted.length > 2 && last - first === sorted.length - 1
  if (isRow) return `${nameOf(first, locale, 'short')} – ${nameOf(last, locale, 'short')}`
  return sorted.map((day) => nameOf(day, locale, 'short')).join(comma())
}
import { comma } from '~/packages/core/languages/comma'
