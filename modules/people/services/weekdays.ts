import { comma } from '~/packages/core/languages/comma'

/** A week that begins on a Monday. */
const dateOf = (weekday: number) => new Date(Date.UTC(2024, 0, weekday))
const all = [1, 2, 3, 4, 5, 6, 7]

const nameOf = (weekday: number, locale: string, form: 'long' | 'short') =>
  dateOf(weekday).toLocaleDateString(locale, { weekday: form, timeZone: 'UTC' })

/** Monday is "1". */
export const weekdayOptions = (locale: string) =>
  all.map((day) => ({ value: String(day), label: nameOf(day, locale, 'long') }))

/** "Mon – Fri", or the single days. A row may run over the end of the week: "Sun – Thu". */
export function writeWeekdays(days: number[], locale: string): string {
  const before = (day: number) => (day === 1 ? 7 : day - 1)
  const firsts = all.filter((day) => days.includes(day) && !days.includes(before(day)))
  const first = firsts.length === 1 ? firsts[0]! : 1
  const inOrder = [...all.slice(first - 1), ...all.slice(0, first - 1)].filter((day) => days.includes(day))
  const write = (day: number) => nameOf(day, locale, 'short')
  if (inOrder.length > 2 && firsts.length < 2) return `${write(first)} – ${write(inOrder.at(-1)!)}`
  return inOrder.map(write).join(comma())
}
