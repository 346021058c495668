import { compareWords } from '~/packages/core/languages/compareWords'
import { colon } from '~/packages/core/languages/colon'
import { Users } from 'lucide-react'
import { useMemo, useState } from 'react'
import { dateRangeForPreset, type RangePreset } from '~/modules/meetings/services/attendance/dateRange'
import {
  type AttendanceReconciliation,
  useMeetingAttendanceReconciliation,
} from '~/modules/meetings/services/attendance/useMeetingAttendance'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Person } from '~/shared/people/Person'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { BackToList } from '~/shared/ui/BackToList'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'

type Row = AttendanceReconciliation & { id: string }

/** How many meetings each colleague was in, and how many of them still wait for an answer. */
export function AttendanceScreen() {
  const { t, i18n } = useTranslation('hr')
  const people = useWorkspacePeople()
  const [preset, setPreset] = useState<RangePreset>('thisMonth')
  // The end of "last 7 days" is now; it must not move with each drawing.
  const { start, end } = useMemo(() => dateRangeForPreset(preset, i18n.language), [preset, i18n.language])
  const query = useMeetingAttendanceReconciliation(start, end)
  const nameOf = ({ userId }: Row) => people.find(({ id }) => id === userId)?.name ?? ''
  const presets: { value: RangePreset; label: string }[] = [
    { value: 'today', label: t('period.today', 'Today') },
    { value: 'yesterday', label: t('period.yesterday', 'Yesterday') },
    { value: 'thisWeek', label: t('period.thisWeek', 'This week') },
    { value: 'lastWeek', label: t('period.lastWeek', 'Last week') },
    { value: 'thisMonth', label: t('period.thisMonth', 'This month') },
    { value: 'lastMonth', label: t('period.lastMonth', 'Last month') },
    { value: 'last7Days', label: t('period.last7Days', 'Last 7 days') },
    { value: 'last30Days', label: t('period.last30Days', 'Last 30 days') },
    { value: 'last24Hours', label: t('period.last24Hours', 'Last 24 hours') },
    { value: 'last4Hours', label: t('period.last4Hours', 'Last 4 hours') },
  ]
  const count = (field: keyof AttendanceReconciliation, label: string): TableColumn<Row> => ({
    id: field,
    label,
    width: 96,
    grow: 0,
    stays: true,
    isEnd: true,
    cell: (row) => <span className="tnum">{row[field].toLocaleString(i18n.language)}</span>,
  })
  const open = t('attendance.pending', 'Open')
  const columns: TableColumn<Row>[] = [
    { id: 'person', label: t('attendance.person', 'Person'), width: 200, cell: ({ userId }) => <Person id={userId} /> },
    count('meetingsAttended', t('attendance.attended', 'Attended')),
    count('meetingsLogged', t('attendance.logged', 'Logged')),
    count('meetingsDenied', t('attendance.declined', 'Declined')),
    count('meetingsPending', open),
  ]
  return (
    <Page
      title={t('attendance.title', 'Attended meetings')}
      ground="sheet"
      scrolls={false}
      path={<BackToList href="/hr" label={t('policies:toHr', 'Go to HR')} />}
      actions={
        <Select
          label={t('attendance.period', 'Period')}
          hideLabel
          options={presets}
          value={preset}
          onChange={(next) => setPreset(next as RangePreset)}
        />
      }
    >
      <QueryView
        query={query}
        errorTitle={t('attendance.failed', 'The meetings could not be counted')}
        empty={
          <EmptyState
            icon={Users}
            title={t('attendance.none', 'Nobody was in a meeting')}
            text={t('attendance.use', 'Here you see who still has to say which meetings were working time')}
          />
        }
      >
        {(rows) => (
          <DataTable
            label={t('attendance.title', 'Attended meetings')}
            rows={rows
              .map((row) => ({ ...row, id: row.userId }))
              .toSorted(
                (one, other) => other.meetingsPending - one.meetingsPending || compareWords(nameOf(one), nameOf(other)),
              )}
            columns={columns}
            nameOf={nameOf}
            listRow={(row) => ({
              title: nameOf(row),
              detail: t('attendance.logged', 'Logged') + ` ${row.meetingsLogged} / ${row.meetingsAttended}`,
              end: `${open}${colon()}${row.meetingsPending}`,
            })}
          />
        )}
      </QueryView>
    </Page>
  )
}
