import * as v from 'valibot'
import { readReport } from '~/backend/functions/finance/reports/readReport'
import { reportPdf } from '~/backend/functions/finance/reports/reportPdf'
import { type Issuer, paperHead } from '~/backend/functions/finance/sending/paperHead'
import { sendPaper } from '~/backend/functions/finance/sending/sendPaper'
import { type Caller, service } from '~/backend/server/database/database'
import { job } from '~/backend/server/jobs/job'
import { letterToAll } from '~/backend/server/mail/letterTo'
import { isMailAddress } from '~/backend/server/mail/mailable'
import { writeCsv } from '~/packages/core/files/csvText'
import type { MailedReport } from '~/packages/core/reports/mailedReports'

/** A file with more lines is for programs, whatever was chosen. */
const mostLines = 3000

type Found = Issuer & {
  workspace_id: string
  entity_id: string | null
  created_by: string | null
  /** Whether whoever planned it still works here. */
  has_planner: boolean
  report_type: MailedReport
  email_to: string[]
  format: 'pdf' | 'csv'
  /** The months that are over. */
  first_day: string
  last_day: string
  start_month: number
  currency: string
  company: string
}

/** A company that is suspended or in the trash gets it once it is open again, with the figures of its months. */
const hold = `
  select internal.hold_deleted(workspace_id, 'send-report', jsonb_build_object('schedule_id', id, 'day', $2::text)) as is_held
  from report_schedules where id = $1`

const find = `
  select s.workspace_id, s.entity_id, s.created_by, s.report_type,
    exists (select from memberships m where m.workspace_id = s.workspace_id and m.user_id = s.created_by and is_live(m)) as has_planner, s.email_to, s.format,
    (date_trunc('month', $2::date) - case s.frequency when 'quarterly' then interval '3 months' else interval '1 month' end)::date::text as first_day,
    (date_trunc('month', $2::date)::date - 1)::text as last_day,
    coalesce((select financial_year_start from finance_settings where workspace_id = s.workspace_id), 1) as start_month,
    coalesce(internal.books_currency(s.workspace_id, s.entity_id), 'USD') as currency,
    coalesce(e.legal_name, e.entity_name, w.name) as company, internal.seller_signs(w, s.entity_id) as workspace,
    w.settings -> 'company_details' as details, to_jsonb(e) as seller
  from report_schedules s join workspaces w on w.id = s.workspace_id
    left join equity_entities e on e.id = s.entity_id
  where s.id = $1`

/** These say what each was paid. */
const namesPay = new Set<MailedReport>(['general_ledger', 'cash_flow'])

/**
 * With whose rights it is made: those that its planner has now. What somebody planned who has left is the company's, but nobody answers
 * any more for who reads there what each is paid.
 */
function readerOf({ workspace_id, created_by, has_planner, report_type }: Found): Caller | undefined {
  if (!has_planner) return namesPay.has(report_type) ? undefined : service
  return {
    role: 'authenticated',
    claims: { role: 'authenticated', sub: created_by, lent_workspace: workspace_id },
  }
}

const refuse = `
  select internal.tell_bookkeepers($1, 'report_not_sent', 'A planned report was not sent',
    'Whoever planned it no longer sees these figures. Delete it and plan it again', '/finance/reports', concat_ws(' ', 'report', $2::text, $3::text))`

/** Mails a report to those who want it every month or quarter. */
export default job(
  v.object({ schedule_id: v.string(), day: v.string() }),
  async ({ schedule_id, day }, { asService, finish, backend }) => {
    const found = await asService(async (sql) => {
      const [state] = await sql.query<{ is_held: boolean }>(hold, [schedule_id, day])
      const [schedule] = state?.is_held ? [] : await sql.query<Found>(find, [schedule_id, day])
      const to = schedule?.email_to.filter(isMailAddress) ?? []
      if (!schedule || to.length === 0) return undefined
      return { schedule, to, letter: await letterToAll(sql, schedule.workspace_id, to, schedule.created_by) }
    })
    if (!found) return
    const { schedule, to, letter } = found
    const { workspace_id: workspaceId, entity_id: entityId, start_month, currency, company, format } = schedule
    const reader = readerOf(schedule)
    const report =
      reader &&
      (await backend.database.read(reader, async (sql) => {
        const [books] = await sql.query<{ isOpen: boolean }>('select internal.reads_books($1) as "isOpen"', [
          workspaceId,
        ])
        if (!books?.isOpen) return undefined
        return readReport(sql, schedule.report_type, {
          workspaceId,
          entityId,
          range: { startDate: schedule.first_day, endDate: schedule.last_day },
          startMonth: start_month,
          currency,
          words: letter,
        })
      }))
    await finish(async (sql) => {
      if (!report) return sql.query(refuse, [workspaceId, schedule_id, day])
      const { title, period } = report
      const isPdf = format === 'pdf' && report.rows.length <= mostLines
      const content = isPdf
        ? await reportPdf(report, await paperHead(sql, backend, schedule), letter.tag)
        : new Blob(['\uFEFF', writeCsv(report.rows)], { type: 'text/csv' })
      return sendPaper(sql, backend, {
        workspaceId,
        to,
        subject: `${company}: ${title}, ${period}`,
        text: `${letter.t('letters:report.attached', 'Please find the report attached: {{report}}, {{period}}.', { report: title, period })}\n\n${company}`,
        file: { name: `${title}, ${period}.${isPdf ? 'pdf' : 'csv'}`, content },
        letter,
        seller: company,
        entityId,
        departments: ['finance'],
      })
    })
  },
)
