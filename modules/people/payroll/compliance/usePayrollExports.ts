/*
 * Offers two downloads as mutations: the payroll audit trail and the labor cost forecast. Both
 * read rows of the current workspace at the moment they are started, turn them into lines of text
 * and pass them to saveCsvAs. The forecast sends its rows through forecastMonths first. A failure
 * in either shows the same title.
 */
import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { jsonObject } from '~/packages/db/jsonObject'
import { saveCsvAs } from '~/shared/records/csv'
import { useToday } from '~/shared/ui/useToday'
import { forecastMonths } from './forecast'

/**
 * Values of entity_type in the details of the log; entries about other things stay out of the
 * audit file.
 */
const kinds = ['pay_run', 'payroll_calculation', 'payslip', 'employee_deduction', 'contractor_invoice']

const wordOf = (value: unknown) => (typeof value === 'string' ? value : '')

/** What happened in payroll, and what people will cost, as files. */
export function usePayrollExports() {
  const { t } = useTranslation('payroll')
  const workspaceId = useWorkspaceId()
  const today = useToday()
  const meta = { failureTitle: t('export.failed', 'The file could not be written') }
  const audit = useMutation({
    mutationFn: async () => {
      // The second order by id settles entries with the same created_at, so their sequence is
      // definite.
      const entries = await fetchAllRows(() =>
        backendClient
          .from('activity_log')
          .select('id, created_at, action, details')
          .eq('workspace_id', workspaceId)
          .in('details->>entity_type', kinds)
          .order('created_at', { ascending: false })
          .order('id'),
      )
      const rows = entries.map(({ created_at, action, details }) => {
        // Type and id get columns of their own; whatever else the details hold is kept as JSON in
        // the last column.
        const { entity_type, entity_id, ...rest } = jsonObject(details)
        return [created_at, action, wordOf(entity_type), wordOf(entity_id), JSON.stringify(rest)]
      })
      await saveCsvAs('payroll-audit-trail', [['Timestamp', 'Action', 'Entity Type', 'Entity ID', 'Details'], ...rows])
    },
    meta,
  })
  const forecast = useMutation({
    mutationFn: async () => {
      // Newest payment first, because forecastMonths keeps the first run it meets for a key. Runs
      // that are not calculated, rejected or cancelled are left out.
      const { data } = await backendClient
        .from('pay_runs')
        .select('entity_id, currency, pay_frequency, total_gross, total_employer_cost, employee_count')
        .eq('workspace_id', workspaceId)
        .not('calculated_at', 'is', null)
        .not('status', 'in', '(rejected,cancelled)')
        .order('payment_date', { ascending: false })
        .limit(100)
        .throwOnError()
      const months = forecastMonths(data, today)
      // The file has no currency column. With EUR and AUD side by side the first cell reads
      // '2026-12 EUR'; with one currency it is just '2026-12'.
      const hasSeveral = new Set(months.map(({ currency }) => currency)).size > 1
      const rows = months.map(({ month, currency, baseSalary, benefits, taxes, total, headcount }) => [
        hasSeveral ? `${month} ${currency}` : month,
        ...[baseSalary, benefits, taxes, total, headcount].map(String),
      ])
      await saveCsvAs('labor-cost-forecast', [
        ['Month', 'Base Salary', 'Benefits', 'Taxes', 'Total', 'Headcount'],
        ...rows,
      ])
    },
    meta,
  })
  return { audit, forecast }
}
