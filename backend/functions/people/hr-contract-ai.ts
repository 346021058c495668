import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { countryName } from '~/packages/core/countries'
import { escapeMarkup } from '~/packages/core/escapeMarkup'

const id = v.pipe(v.string(), v.uuid())
const body = v.object({
  action: v.literal('populate-placeholders'),
  workspaceId: id,
  employeeId: id,
  htmlContent: v.pipe(v.string(), v.maxLength(500_000)),
  customizations: v.optional(
    v.object({
      startDate: v.optional(v.string()),
      endDate: v.optional(v.string()),
      /** Without one of its own the contract has that of its template, in months. */
      noticePeriodDays: v.optional(v.number()),
      noticePeriodMonths: v.optional(v.number()),
      governingLaw: v.optional(v.string()),
    }),
    {},
  ),
})

/** What a template can name. The company that employs somebody counts, else the primary one. */
const find = `
  select e.legal_name as employee_name, e.email as employee_email, e.job_title, e.department, m.legal_name as manager_name,
    concat_ws(', ', e.address_line_1, e.address_line_2, nullif(concat_ws(' ', e.postal_code, e.city), ''), e.state) as employee_address,
    coalesce($3::date, e.start_date)::text as start_date, coalesce($5::date, e.end_date)::text as end_date,
    case when e.salary_amount is not null then concat_ws(' ', e.salary_currency, to_char(e.salary_amount, 'FM999,999,999,990.00'),
      case e.salary_frequency when 'hourly' then 'an hour' when 'weekly' then 'a week' when 'monthly' then 'a month' else 'a year' end) end as salary,
    coalesce(c.legal_name, c.entity_name) as company_legal_name, coalesce(c.registration_number, c.tax_id) as company_registration_number,
    concat_ws(', ', c.address ->> 'street', nullif(concat_ws(' ', c.address ->> 'postal_code', c.address ->> 'city'), '')) as company_address,
    c.address ->> 'country' as company_country,
    c.jurisdiction, coalesce(nullif($4, ''), c.jurisdiction) as governing_law, coalesce(nullif($4, ''), c.jurisdiction) as governing_law_jurisdiction
  from employees e left join employees m on m.id = e.reports_to
  left join lateral (select * from equity_entities c where c.workspace_id = e.workspace_id and (c.id = e.entity_id or c.is_primary)
    order by c.id is not distinct from e.entity_id desc limit 1) c on true
  where e.id = $1 and e.workspace_id = $2 and e.workspace_id in (select my_workspaces('hr', 'manage'))`

const dayText = (day: string) =>
  /^\d{4}-\d\d-\d\d$/.test(day)
    ? new Date(`${day}T12:00:00Z`).toLocaleDateString('en-GB', { dateStyle: 'long', timeZone: 'UTC' })
    : day

const countOf = (count: number, unit: string) => `${count} ${unit}${count === 1 ? '' : 's'}`

type Terms = { noticePeriodDays?: number; noticePeriodMonths?: number }
function noticePeriod({ noticePeriodDays: days, noticePeriodMonths: months }: Terms): string {
  if (days !== undefined) return countOf(days, 'day')
  if (!months) return 'the one that the law asks for'
  return Number.isInteger(months) ? countOf(months, 'month') : countOf(Math.floor(months * 30), 'day')
}

/** Fills the gaps of a contract from somebody's record and their company. What neither knows stays a line to write on. */
export default edgeFunction(async (call) => {
  const { workspaceId, employeeId, htmlContent, customizations } = await readBody(call.request, body)
  const { startDate = null, endDate = null, governingLaw = '' } = customizations
  const [known] = await call.asCaller((sql) =>
    sql.query<Record<string, string | null>>(find, [employeeId, workspaceId, startDate, governingLaw, endDate]),
  )
  if (!known) throw new FunctionProblem(403, 'Only HR can write contracts')
  known.notice_period = noticePeriod(customizations)
  known.company_address = [known.company_address, countryName(known.company_country ?? '')].filter(Boolean).join(', ')
  const populatedContent = htmlContent.replaceAll(/\{\{\s*(\w+)\s*\}\}/g, (_, name: string) => {
    const value = known[name]
    return value ? escapeMarkup(dayText(value)) : '_______________'
  })
  return { populatedContent }
})
