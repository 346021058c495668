import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

/** On which days somebody works. */
export type WorkingTime = { workdays: number[]; holidays: ReadonlySet<string> }

type Dates = { start_date: string; end_date: string; half_day: boolean | null; recurring_pattern?: Json | null }

const dayLength = 86_400_000

/** The weekdays on which something comes back; none for what happens once. */
export function recurringDays({ recurring_pattern }: { recurring_pattern?: Json | null }): number[] {
  const { weekdays } = jsonObject(recurring_pattern ?? null)
  return Array.isArray(weekdays) ? weekdays.filter((day) => typeof day === 'number') : []
}

/** The days of a request on which somebody would work; of one that touches several years only those in `year`. */
export function daysAway(request: Dates, { workdays, holidays }: WorkingTime, year?: number): string[] {
  const recurs = recurringDays(request)
  const first = year && request.start_date < `${year}-01-01` ? `${year}-01-01` : request.start_date
  const last = year && request.end_date > `${year}-12-31` ? `${year}-12-31` : request.end_date
  const days: string[] = []
  for (let at = Date.parse(first); at <= Date.parse(last); at += dayLength) {
    const date = new Date(at)
    const weekday = date.getUTCDay() || 7
    const day = date.toISOString().slice(0, 10)
    if (!workdays.includes(weekday) || holidays.has(day)) continue
    if (recurs.length === 0 || recurs.includes(weekday)) days.push(day)
  }
  return days
}

/** How many they are. */
export const leaveDays = (request: Dates, workingTime: WorkingTime, year?: number): number =>
  daysAway(request, workingTime, year).length / (request.half_day ? 2 : 1)

export type Holiday = { country_code: string; holiday_date: string; name: string }

/** The free days of one country. */
export const holidaysIn = (holidays: Holiday[], country: string | null): ReadonlySet<string> =>
  new Set(holidays.flatMap((one) => (one.country_code === country ? [one.holiday_date] : [])))
