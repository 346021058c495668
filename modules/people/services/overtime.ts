import { addDays, dateOf } from '~/shared/ui/days'
import { groupBy } from './groupBy'

type Rates = {
  daily_threshold_hours: number | null
  weekly_threshold_hours: number | null
  daily_overtime_rate: number
  weekly_overtime_rate: number
  daily_double_time_hours: number | null
  daily_double_time_rate: number
  weekend_rate: number
  holiday_rate: number
}

/** The hours of a day, and whether it is one on which hours are worth more. */
export type WorkedDay = { hours: number; kind?: 'weekend' | 'holiday' }

/**
 * What of a week is overtime, and how many plain hours it is worth. On weekends and holidays that have a higher rate each hour is.
 * Of other days the hours beyond the day's limit count first; those that are left count for the week.
 */
export function overtimeOfWeek(worked: WorkedDay[], rule: Rates) {
  const rateOf = ({ kind }: WorkedDay) => (kind ? rule[`${kind}_rate`] : 1)
  const special = worked.filter((day) => rateOf(day) > 1)
  const days = worked.filter((day) => rateOf(day) <= 1).map(({ hours }) => hours)
  const beyond = (hours: number, limit: number | null) => (limit ? Math.max(0, hours - limit) : 0)
  const total = days.reduce((sum, hours) => sum + hours, 0)
  const double = days.reduce((sum, hours) => sum + beyond(hours, rule.daily_double_time_hours), 0)
  const daily = days.reduce((sum, hours) => sum + beyond(hours, rule.daily_threshold_hours), 0)
  const ofDays = Math.max(daily, double)
  const ofWeek = beyond(total - ofDays, rule.weekly_threshold_hours)
  const ofSpecial = special.reduce((sum, { hours }) => sum + hours, 0)
  const worth =
    special.reduce((sum, day) => sum + day.hours * rateOf(day), 0) +
    (ofDays - double) * rule.daily_overtime_rate +
    double * rule.daily_double_time_rate +
    ofWeek * rule.weekly_overtime_rate
  return { regular: total - ofDays - ofWeek, overtime: ofSpecial + ofDays + ofWeek, worth }
}

/** The same for the hours of several weeks, by their day. Without a rule all hours are plain ones. */
export function overtimeOf(
  perDay: ReadonlyMap<string, number>,
  rule: Rates | undefined,
  holidays?: ReadonlySet<string>,
) {
  const sum = { regular: 0, overtime: 0, worth: 0 }
  const mondays = groupBy(perDay, ([day]) => addDays(day, -((dateOf(day).getDay() + 6) % 7)))
  for (const days of mondays.values()) {
    const worked = days.map(([day, hours]): WorkedDay => ({ hours, kind: kindOf(day, holidays) }))
    const week = rule
      ? overtimeOfWeek(worked, rule)
      : { regular: worked.reduce((all, { hours }) => all + hours, 0), overtime: 0, worth: 0 }
    sum.regular += week.regular
    sum.overtime += week.overtime
    sum.worth += week.worth
  }
  return sum
}

function kindOf(day: string, holidays: ReadonlySet<string> | undefined): WorkedDay['kind'] {
  if (holidays?.has(day)) return 'holiday'
  return dateOf(day).getDay() % 6 === 0 ? 'weekend' : undefined
}
