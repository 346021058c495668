import { addDays, dateOf } from '~/shared/ui/days'
import { groupBy } from './groupBy'

type Rates = {
  daily_threshold_hours: number | null
  weekly_threshold_hours: number | null
  daily_overtime_rate: number
  weekly_overtime_rate: number
  daily_double_time_hours: number | null
  daily_double_time_rate: number
}

/**
 * What of a week is overtime, and how many plain hours it is worth. Hours beyond a day's limit count first; those that are left
 * count for the week.
 */
export function overtimeOfWeek(days: number[], rule: Rates) {
  const beyond = (hours: number, limit: number | null) => (limit ? Math.max(0, hours - limit) : 0)
  const total = days.reduce((sum, hours) => sum + hours, 0)
  const double = days.reduce((sum, hours) => sum + beyond(hours, rule.daily_double_time_hours), 0)
  const daily = days.reduce((sum, hours) => sum + beyond(hours, rule.daily_threshold_hours), 0)
  const ofDays = Math.max(daily, double)
  const ofWeek = beyond(total - ofDays, rule.weekly_threshold_hours)
  const overtime = ofDays + ofWeek
  const worth =
    (ofDays - double) * rule.daily_overtime_rate +
    double * rule.daily_double_time_rate +
    ofWeek * rule.weekly_overtime_rate
  return { regular: total - overtime, overtime, worth }
}

/** The same for the hours of several weeks, by their day. */
export function overtimeHours(perDay: ReadonlyMap<string, number>, rule: Rates | undefined): number {
  if (!rule) return 0
  const mondays = groupBy(perDay, ([day]) => addDays(day, -((dateOf(day).getDay() + 6) % 7)))
  return [...mondays.values()].reduce(
    (sum, days) =>
      sum +
      overtimeOfWeek(
        days.map(([, hours]) => hours),
        rule,
      ).overtime,
    0,
  )
}
