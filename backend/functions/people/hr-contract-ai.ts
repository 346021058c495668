import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { textOfOthers } from '~/backend/server/textOfOthers'
import { countryCode, countryName } from '~/packages/core/countries'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { languageWritten } from '~/packages/core/languages/languageWritten'
import { letterIn, type Letter } from '~/packages/core/languages/letterIn'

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

type Known = Record<string, string | null>

/** What a template can name. The company that employs somebody counts, else the primary one. */
const find = `
  select e.legal_name as employee_name, e.email as employee_email, e.job_title, e.department, m.legal_name as manager_name,
    concat_ws(', ', e.address_line_1, e.address_line_2, nullif(concat_ws(' ', e.postal_code, e.city), ''), e.state) as employee_address,
    coalesce($3::date, e.start_date)::text as start_date, coalesce($5::date, e.end_date)::text as end_date,
    e.salary_amount::text as salary, e.salary_currency, e.salary_frequency,
    coalesce(c.legal_name, c.entity_name) as company_legal_name, coalesce(c.registration_number, c.tax_id) as company_registration_number,
    concat_ws(', ', c.address ->> 'street', nullif(concat_ws(' ', c.address ->> 'postal_code', c.address ->> 'city'), '')) as company_address,
    c.address ->> 'country' as company_country,
    c.jurisdiction, coalesce(nullif($4, ''), c.jurisdiction) as governing_law, coalesce(nullif($4, ''), c.jurisdiction) as governing_law_jurisdiction
  from employees e left join employees m on m.id = e.reports_to
  left join lateral (select * from equity_entities c where c.workspace_id = e.workspace_id and (c.id = e.entity_id or c.is_primary)
    order by c.id is not distinct from e.entity_id desc limit 1) c on true
  where e.id = $1 and e.workspace_id = $2 and e.workspace_id in (select my_workspaces('hr', 'manage'))`

const isDay = (text: string) => /^\d{4}-\d\d-\d\d$/.test(text)

type Terms = { noticePeriodDays?: number; noticePeriodMonths?: number }
function noticePeriod({ noticePeriodDays: days, noticePeriodMonths: months }: Terms, { t, tag }: Letter): string {
  const write = (count: number, unit: 'day' | 'month') =>
    new Intl.NumberFormat(tag, { style: 'unit', unit, unitDisplay: 'long' }).format(count)
  if (days !== undefined) return write(days, 'day')
  if (!months) return t('letters:contract.lawfulNotice', 'the one that the law asks for')
  return Number.isInteger(months) ? write(months, 'month') : write(Math.floor(months * 30), 'day')
}

function salaryOf({ salary, salary_currency, salary_frequency }: Known, { t, money }: Letter): string | null {
  if (!salary) return null
  const amount = money(Number(salary), salary_currency ?? 'USD')
  if (salary_frequency === 'hourly') return t('staff:pays.hourly', '{{amount}} an hour', { amount })
  if (salary_frequency === 'weekly') return t('staff:pays.weekly', '{{amount}} a week', { amount })
  if (salary_frequency === 'monthly') return t('staff:pays.monthly', '{{amount}} a month', { amount })
  return t('staff:pays.annual', '{{amount}} a year', { amount })
}

/**
 * Fills the gaps of a contract from somebody's record and their company, in the language in which it is written. What neither knows
 * stays a line to write on.
 */
export default edgeFunction(async (call) => {
  const { workspaceId, employeeId, htmlContent, customizations } = await readBody(call.request, body)
  const { startDate = null, endDate = null, governingLaw = '' } = customizations
  const [known] = await call.asCaller((sql) =>
    sql.query<Known>(find, [employeeId, workspaceId, startDate, governingLaw, endDate]),
  )
  if (!known) throw new FunctionProblem(403, 'Only HR can write contracts')
  const letter = letterIn(languageWritten(textOfOthers(htmlContent)), countryCode(known.company_country ?? ''))
  const inWords = (place: string) => countryName(countryCode(place) ?? place, letter.tag)
  const law = inWords(known.governing_law ?? '')
  const filled: Known = {
    ...known,
    notice_period: noticePeriod(customizations, letter),
    salary: salaryOf(known, letter),
    company_address: [known.company_address, inWords(known.company_country ?? '')].filter(Boolean).join(', '),
    jurisdiction: inWords(known.jurisdiction ?? ''),
    governing_law: law,
    governing_law_jurisdiction: law,
  }
  const populatedContent = htmlContent.replaceAll(/\{\{\s*(\w+)\s*\}\}/g, (_, name: string) => {
    const value = filled[name]
    return value ? escapeMarkup(isDay(value) ? letter.day(value) : value) : '_______________'
  })
  return { populatedContent }
})
