import { useTranslation } from '~/packages/core/languages/useTranslation'
import { saveCsvAs } from '~/shared/records/csv'
import { Person } from '~/shared/people/Person'
import { QueryView } from '~/shared/ui/QueryView'
import { teamCsv } from './exports'
import { ReportTable } from './ReportTable'
import { averageScore, percentOf, teamRows, type TeamRow } from './sums'
import type { Report } from './useReport'
import { useNumbers } from './useNumbers'

/** Totals of each person. */
export function TeamReport({ report }: { report: Report }) {
  const { t } = useTranslation('time')
  const { hours, percent, columnOf } = useNumbers<TeamRow>()
  const { sums, shown, nameOf, today } = report
  // Owners and freelancers record hours, too, and are no employees.
  const recorded = (sums.data ?? []).flatMap(({ user_id }) => user_id ?? [])
  const rows = teamRows(
    sums.data ?? [],
    [...new Set([...shown.map(({ user_id }) => user_id), ...recorded])].map((id) => ({ id, name: nameOf(id) })),
  ).toSorted((one, other) => other.totalHours - one.totalHours)
  const sum = (of: 'totalHours' | 'billableHours' | 'entryCount') => rows.reduce((all, row) => all + row[of], 0)
  return (
    <QueryView query={sums} errorTitle={t('reportFailed', 'The report could not be loaded')}>
      {() => (
        <ReportTable
          label={t('report.people', 'Totals')}
          figures={[
            { label: t('figure.hours', 'Hours'), value: hours(sum('totalHours')) },
            {
              label: t('figure.billable', 'Billable'),
              value: percent(percentOf(sum('billableHours'), sum('totalHours'))),
            },
            { label: t('figure.entries', 'Entries'), value: String(sum('entryCount')) },
          ]}
          onExport={() => saveCsvAs(`team-time-${today}`, teamCsv(rows))}
          rows={rows}
          nameOf={(row) => row.displayName}
          columns={[
            { id: 'person', label: t('person', 'Person'), width: 200, cell: ({ id }) => <Person id={id} /> },
            columnOf('total', t('figure.hours', 'Hours'), (row) => hours(row.totalHours)),
            columnOf('billable', t('billable', 'Billable'), (row) => hours(row.billableHours)),
            columnOf('share', t('share', 'Share'), (row) => percent(percentOf(row.billableHours, row.totalHours))),
            columnOf('entries', t('figure.entries', 'Entries'), (row) => String(row.entryCount)),
            columnOf('score', t('wording', 'Wording'), (row) => averageScore(row)?.toString() ?? '—'),
            columnOf('questions', t('questions', 'Questions'), (row) => String(row.flaggedCount || '—')),
          ]}
          listRow={(row) => ({
            title: row.displayName,
            end: hours(row.totalHours),
            detail: t('billableHours', '{{hours}} billable', { hours: hours(row.billableHours) }),
          })}
        />
      )}
    </QueryView>
  )
}
