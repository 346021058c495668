import * as v from 'valibot'
import { readReport } from '~/backend/functions/finance/reports/readReport'
import { reportPdf } from '~/backend/functions/finance/reports/reportPdf'
import { type Issuer, paperHead } from '~/backend/functions/finance/sending/paperHead'
import { sendPaper } from '~/backend/functions/finance/sending/sendPaper'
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

const find = `
  select s.workspace_id, s.entity_id, s.created_by, s.report_type, s.email_to, s.format,
    (date_trunc('month', $2::date) - case s.frequency when 'quarterly' then interval '3 months' else interval '1 month' end)::date::text as first_day,
    (date_trunc('month', $2::date)::date - 1)::text as last_day,
    coalesce((select financial_year_start from finance_settings where workspace_id = s.workspace_id), 1) as start_month,
    coalesce(internal.books_currency(s.workspace_id, s.entity_id), 'USD') as currency,
    coalesce(e.legal_name, e.entity_name, w.name) as company, internal.workspace_signs(w) as workspace,
    w.settings -> 'company_details' as details, to_jsonb(e) as seller
  from report_schedules s join workspaces w on w.id = s.workspace_id and w.deleted_at is null and w.is_suspended is not true
    left join equity_entities e on e.id = s.entity_id
  where s.id = $1`

/** Mails a report to those who want it every month or quarter. */
export default job(
  v.object({ schedule_id: v.string(), day: v.string() }),
  ({ schedule_id, day }, { finish, backend }) =>
    finish(async (sql) => {
      const [schedule] = await sql.query<Found>(find, [schedule_id, day])
      const to = schedule?.email_to.filter(isMailAddress) ?? []
      if (!schedule || to.length === 0) return
      const { workspace_id: workspaceId, entity_id: entityId, start_month, currency, company, format } = schedule
      const letter = await letterToAll(sql, workspaceId, to, schedule.created_by)
      const report = await readReport(sql, schedule.report_type, {
        workspaceId,
        entityId,
        range: { startDate: schedule.first_day, endDate: schedule.last_day },
        startMonth: start_month,
        currency,
        words: letter,
      })
      const { title, period } = report
      const isPdf = format === 'pdf' && report.rows.length <= mostLines
      const content = isPdf
        ? await reportPdf(report, await paperHead(sql, backend, schedule), letter.tag)
        : new Blob(['\uFEFF', writeCsv(report.rows)], { type: 'text/csv' })
      await sendPaper(sql, backend, {
        workspaceId,
        to,
        subject: `${company}: ${title}, ${period}`,
        text: `${letter.t('letters:report.attached', 'Please find the report attached: {{report}}, {{period}}.', { report: title, period })}\n\n${company}`,
        file: { name: `${title}, ${period}.${isPdf ? 'pdf' : 'csv'}`, content },
        letter,
        seller: company,
        departments: ['finance'],
      })
    }),
)
