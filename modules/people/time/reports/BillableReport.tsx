import { useTranslation } from '~/packages/core/languages/useTranslation'
import { saveCsvAs } from '~/shared/records/csv'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { BillableAccess } from './BillableAccess'
import { billableCsv } from './exports'
import { ReportTable } from './ReportTable'
import { billableRows, percentOf, type BillableRow } from './sums'
import { useNumbers } from './useNumbers'
import type { Report } from './useReport'

/** What is billed and what is not, by project. */
export function BillableReport({ report }: { report: Report }) {
  const { t } = useTranslation('time')
  const { hours, percent, columnOf } = useNumbers<BillableRow>()
  return (
    <QueryView
      query={report.sums}
      errorTitle={t('reportFailed', 'The report could not be loaded')}
      empty={<EmptyState title={t('noHours', 'No hours in this period')} />}
    >
      {(sums) => {
        const rows = billableRows(sums, report.projectName)
        const [billable, internal] = (['billable', 'internal'] as const).map((of) =>
          rows.reduce((all, row) => all + row[of], 0),
        ) as [number, number]
        return (
          <ReportTable
            label={t('report.billable', 'Billable')}
            figures={[
              { label: t('billable', 'Billable'), value: hours(billable) },
              { label: t('internal', 'Internal'), value: hours(internal) },
              { label: t('share', 'Share'), value: percent(percentOf(billable, billable + internal)) },
            ]}
            onExport={() => saveCsvAs('billable-time-report', billableCsv(rows))}
            note={<BillableAccess people={report.people.filter(({ has_left }) => !has_left)} />}
            rows={rows}
            nameOf={({ name }) => name}
            columns={[
              { id: 'project', label: t('project', 'Project'), width: 200, cell: ({ name }) => name },
              columnOf('billable', t('billable', 'Billable'), (row) => hours(row.billable)),
              columnOf('internal', t('internal', 'Internal'), (row) => hours(row.internal)),
              columnOf('total', t('total', 'Total'), (row) => hours(row.billable + row.internal)),
              columnOf('share', t('share', 'Share'), (row) =>
                percent(percentOf(row.billable, row.billable + row.internal)),
              ),
            ]}
            listRow={(row) => ({
              title: row.name,
              end: hours(row.billable + row.internal),
              detail: t('billableHours', '{{hours}} billable', { hours: hours(row.billable) }),
            })}
          />
        )
      }}
    </QueryView>
  )
}
