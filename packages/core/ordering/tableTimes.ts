import { dateToZonedWallTime } from '~/packages/core/calendar/zonedTime'
import { openSpan } from './openingHours'

/** How long a booking holds its table before and after its time. */
export const holdMinutes = 90

/** When a table can be booked on a day: every half hour that is still to come, the last one an hour before closing. */
export function tableTimes(hours: unknown, date: string, zone: string, now: Date): string[] {
  const span = openSpan(hours, date, zone)
  if (!span) return []
  const half = 30 * 60_000
  const first = Math.ceil(span.start.getTime() / half) * half
  const times: string[] = []
  for (let time = first; time <= span.end.getTime() - 2 * half; time += half) {
    const shown = dateToZonedWallTime(new Date(time), zone)
    // What lies past midnight belongs to the next day.
    if (time > now.getTime() && shown.date === date) times.push(shown.time)
  }
  return times
}

const minutesOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3, 5))

/** Whether a booking at one time keeps its table from another one on the same day. */
export const isHeld = (one: string, other: string): boolean => Math.abs(minutesOf(one) - minutesOf(other)) < holdMinutes
