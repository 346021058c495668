/*
 * Shows the stored daily call counts of one function as a table, newest day first. `callsQuery`
 * brings the rows already sorted and cut, `QueryView` hands them on once loaded, and `DataTable`
 * gets both a column layout and a list layout of the same figures.
 */
import { colon } from '~/packages/core/languages/colon'
import { useQuery } from '@tanstack/react-query'
import { callsQuery } from '~/modules/operators/functions/functionsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DataTable } from '~/shared/ui/DataTable'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { PhoneIncoming } from 'lucide-react'
import { QueryView } from '~/shared/ui/QueryView'

/** How often a function was called on each day, and how often it failed. */
export function CallsTab({ recordId }: { recordId: string }) {
  const { t, i18n } = useTranslation('rollout')
  // Both layouts write their numbers through this, so 1234 becomes 1,234 in English and follows
  // the grouping of the chosen language elsewhere.
  const write = (number: number) => number.toLocaleString(i18n.language)
  return (
    <QueryView
      query={useQuery(callsQuery(recordId))}
      errorTitle={t('calls.failed', 'Calls could not be loaded')}
      empty={<EmptyState icon={PhoneIncoming} title={t('calls.none', 'No calls in the last 30 days')} />}
    >
      {(days) => (
        <DataTable
          label={t('functions.calls', 'Calls')}
          rows={days.map((day) => ({ ...day, id: day.day }))}
          nameOf={({ day }) => day}
          columns={[
            { id: 'day', label: t('calls.day', 'Day'), width: 160, grow: 2, cell: ({ day }) => <Day value={day} /> },
            {
              id: 'calls',
              label: t('functions.calls', 'Calls'),
              width: 120,
              isEnd: true,
              // The column is aligned to the end so that digits of equal weight stand below each
              // other.
              cell: ({ calls }) => write(calls),
            },
            {
              id: 'failures',
              label: t('calls.failures', 'Failed'),
              width: 120,
              isEnd: true,
              // Failures are shown as a plain count beside the calls, not as a share of them.
              cell: ({ failures }) => write(failures),
            },
          ]}
          listRow={({ day, calls, failures }) => ({
            title: day,
            end: write(calls),
            detail: `${t('calls.failures', 'Failed')}${colon()}${write(failures)}`,
          })}
        />
      )}
    </QueryView>
  )
}
