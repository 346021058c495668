import { holidayRules } from '~/packages/core/calendar/holidays/holidayRules'
import { holidayDateForYear } from '~/packages/core/calendar/holidays/holidays'
import type { Text } from '~/packages/core/text'
import { callFunction } from '~/packages/db/callFunction'
import { dayOf } from '~/shared/ui/days'

export type FoundHoliday = { date: string; name: Text }

/** One name for each day: two holidays can meet on it. */
const byDay = (holidays: FoundHoliday[]): FoundHoliday[] =>
  [...new Map(holidays.toReversed().map((one) => [one.date, one])).values()].toSorted((a, b) =>
    a.date.localeCompare(b.date),
  )

/** The holidays of a country in a year, by its rules or from the service; undefined where neither is there. */
export async function findHolidays(country: string, year: number): Promise<FoundHoliday[] | undefined> {
  const rules = holidayRules[country]
  if (rules) {
    return byDay(
      rules.flatMap((rule) => {
        const date = holidayDateForYear(rule, year)
        return date ? [{ date: dayOf(date), name: rule.name }] : []
      }),
    )
  }
  const { isConnected, holidays } = await callFunction('public-holidays', { country, year })
  return isConnected ? byDay(holidays.map(({ date, name }) => ({ date, name: { key: '', english: name } }))) : undefined
}
