import type { Planned, Span } from '~/backend/functions/calendar/planning/availability'
import type { Sql } from '~/backend/server/database/database'
import { holidayRules } from '~/packages/core/calendar/holidays/holidayRules'
import { dayOfHoliday, holidaysOfYear } from '~/packages/core/calendar/holidays/holidays'
import { countryCode } from '~/packages/core/countries'

type Found = { country: string | null; chosen: { country: string; day: string }[] }

/**
 * The public holidays where somebody works: those that the company has chosen for a year, else those by law. They count as days
 * off.
 */
export async function readHolidays(
  sql: Sql,
  { workspace_id, assigned_to }: { workspace_id: string; assigned_to: string },
  { start, end }: Span,
): Promise<Planned['leave']> {
  const [first, last] = [new Date(start).getUTCFullYear(), new Date(end).getUTCFullYear()]
  const [found] = await sql.query<Found>(
    `select coalesce(nullif((select country from employees e where e.workspace_id = w.id and e.user_id = $2 limit 1), ''),
         nullif(w.country_code, ''), w.settings -> 'company_details' ->> 'country') as country,
       coalesce((select jsonb_agg(jsonb_build_object('country', h.country_code, 'day', h.holiday_date)) from public_holidays h
         where h.workspace_id = w.id and h.holiday_date between make_date($3, 1, 1) and make_date($4, 12, 31)), '[]') as chosen
     from workspaces w where w.id = $1`,
    [workspace_id, assigned_to, first, last],
  )
  const country = countryCode(found?.country ?? '')
  const chosen = found?.chosen.filter((one) => !country || countryCode(one.country) === country) ?? []
  return [...new Set([first, last])]
    .flatMap((year) => {
      const ofYear = chosen.flatMap(({ day }) => (day.startsWith(String(year)) ? [day] : []))
      if (ofYear.length > 0) return ofYear
      return holidaysOfYear(holidayRules[country ?? ''] ?? [], year).map(({ date }) => dayOfHoliday(date))
    })
    .map((day) => ({ start_date: day, end_date: day }))
}
