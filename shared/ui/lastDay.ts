import { addDays, dateOf, dayOf } from './days'

/** Access ends with the midnight after a person's last day. */
export const endOfDay = (day: string): string => dateOf(addDays(day, 1)).toISOString()

export function lastDay(endsAt: string | null): string | null {
  return endsAt && dayOf(new Date(Date.parse(endsAt) - 1))
}
