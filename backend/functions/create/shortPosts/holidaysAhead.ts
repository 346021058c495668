import { textsIn } from '~/backend/server/texts/textsIn'
import { countryCode } from '~/packages/core/countries'
import { holidayRules } from '~/packages/core/calendar/holidays/holidayRules'
import { dayOfHoliday, holidaysOfYear } from '~/packages/core/calendar/holidays/holidays'

export type Holiday = { day: string; name: string }

/** The public holidays of a country from a day on, within so many days. */
export function holidaysAhead(country: string | null, from: string, days: number, language: string): Holiday[] {
  const rules = holidayRules[countryCode(country ?? '') ?? ''] ?? []
  const year = Number(from.slice(0, 4))
  const last = new Date(Date.parse(from) + days * 86_400_000).toISOString().slice(0, 10)
  return [year, year + 1]
    .flatMap((one) => holidaysOfYear(rules, one))
    .map(({ date, name }) => ({
      day: dayOfHoliday(date),
      name: textsIn(language)(name.key, name.english),
    }))
    .filter(({ day }) => day >= from && day <= last)
}
