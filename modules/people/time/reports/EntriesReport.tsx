import { useQuery } from '@tanstack/react-query'
import { clockOf } from '~/modules/people/time/typedTimes'
import type { TimeEntry } from '~/modules/people/time/timeData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { saveCsvAs } from '~/shared/records/csv'
import { Person } from '~/shared/people/Person'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { memberCsv, memberFileName, reportCsv } from './exports'
import { mostEntries, readAllEntries, reportEntriesQuery } from './reportsData'
import { ReportTable } from './ReportTable'
import { useNumbers } from './useNumbers'
import type { Report } from './useReport'

/** Each entry of the period, the latest first. */
export function EntriesReport({ report }: { report: Report }) {
  const { t } = useTranslation('time')
  const workspaceId = useWorkspaceId()
  const { hours, columnOf } = useNumbers<TimeEntry>()
  const { period, person, project, nameOf, people } = report
  const query = useQuery(reportEntriesQuery(workspaceId, period, person, project))
  const total = (report.sums.data ?? []).reduce((all, { seconds }) => all + seconds, 0) / 3600
  /** Of one person with all details, of several as a report. */
  const save = async () => {
    const entries = await readAllEntries(workspaceId, period, person, project)
    const one = people.length === 1 ? people[0] : people.find(({ user_id }) => user_id === person)
    return one
      ? saveCsvAs(memberFileName(one.name, `${period.from}-${period.to}`), memberCsv(entries))
      : saveCsvAs(`time-report-${period.from}`, reportCsv(entries, nameOf))
  }
  return (
    <QueryView
      query={query}
      errorTitle={t('reportFailed', 'The report could not be loaded')}
      empty={<EmptyState title={t('noHours', 'No hours in this period')} />}
    >
      {(entries) => (
        <ReportTable
          label={t('report.entries', 'Entries')}
          figures={[{ label: t('figure.hours', 'Hours'), value: hours(total) }]}
          onExport={save}
          note={
            entries.length === mostEntries && (
              <p className="px-4 pb-3 text-xs text-muted-foreground md:px-6">
                {t('latestOnly', 'Only the latest {{count}} are shown. The exported file has all of them', {
                  count: mostEntries,
                })}
              </p>
            )
          }
          rows={entries}
          nameOf={({ description }) => description ?? ''}
          columns={[
            {
              id: 'work',
              label: t('work', 'Work'),
              width: 260,
              cell: ({ description }) => description || t('untitled', 'Without a description'),
            },
            { id: 'person', label: t('person', 'Person'), width: 160, cell: ({ user_id }) => <Person id={user_id} /> },
            { id: 'project', label: t('project', 'Project'), width: 140, cell: ({ project: one }) => one?.name ?? '—' },
            {
              id: 'day',
              label: t('day', 'Day'),
              width: 110,
              grow: 0,
              cell: ({ start_time }) => <Day value={start_time} />,
            },
            columnOf('start', t('from', 'From'), ({ start_time }) => clockOf(start_time)),
            columnOf('length', t('figure.hours', 'Hours'), (entry) => hours((entry.duration_seconds ?? 0) / 3600)),
          ]}
          listRow={(entry) => ({
            title: entry.description || t('untitled', 'Without a description'),
            end: hours((entry.duration_seconds ?? 0) / 3600),
            detail: (
              <>
                <Day value={entry.start_time} />
                {[nameOf(entry.user_id), entry.project?.name].map((part) => part && ` · ${part}`)}
              </>
            ),
          })}
        />
      )}
    </QueryView>
  )
}
