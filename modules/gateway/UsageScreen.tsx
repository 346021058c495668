/*
 * Shows totals of usage under one grouping and one span of days at a time. The two selects set the
 * state, and this state together with the selected application makes up the query. QueryView hands
 * over the rows, which the table shows for each grouping and the bars for days alone. The rows are
 * taken to come with the oldest day first: the bars keep this order, the table turns it round.
 */
import { useQuery } from '@tanstack/react-query'
import { ChartColumn } from 'lucide-react'
import { Suspense, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useFeatureName } from '~/packages/core/ai/useFeatureName'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { writeDay } from '~/shared/ui/days'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FilterBar } from '~/shared/ui/FilterBar'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { useSelectedApplication } from './client/useSelectedServiceToken'
import type { UsageRow } from './client/usage'
import { usageQuery } from './gatewayData'
import { TokenSwitcher } from './TokenSwitcher'

/**
 * Loaded only once bars are to be drawn, that is for days with at least two rows. The placeholder
 * in Suspense has the same height as the bars, so the table does not jump when they arrive.
 */
const UsageBars = lazyPart(() => import('./UsageBars').then((file) => file.UsageBars))

/**
 * These values go to the query as they are, so they have to be groupings that the gateway knows,
 * and each needs its option in the first select.
 */
type Group = 'day' | 'model' | 'job_type' | 'feature' | 'service_app_name'
/**
 * The table's rows get their id from their name, and a row without a name gets an empty one. Ids
 * are therefore unique only while no two rows of an answer share a name.
 */
type Row = UsageRow & { id: string }

/** What AI was asked, added up by what may explain it. */
export function UsageScreen() {
  const { t, i18n } = useTranslation('gateway')
  const [group, setGroup] = useState<Group>('day')
  // Kept as text because the options of the select are text; the query gets it as a number, so
  // '30' becomes 30.
  const [days, setDays] = useState('30')
  // useSelectedApplication is a hook too, though it stands among the arguments, so this line may
  // not move behind a condition.
  const usage = useQuery(usageQuery(group, Number(days), useSelectedApplication()))
  const write = (number: number) => number.toLocaleString(i18n.language)
  const featureName = useFeatureName()
  // How a row is called depends on the grouping: a day is written in the reader's language, a
  // feature gets its display name, and the rest stay as they came. The check for a missing name
  // comes first, since the other branches need a text.
  const nameOf = ({ name }: UsageRow) => {
    if (!name) return t('usage.none', 'None')
    if (group === 'day') return writeDay(name, i18n.language)
    return group === 'feature' ? featureName(name) : name
  }
  // Builds a column of numbers. Sorting uses the number itself and only the cell writes it out: as
  // texts, "1,200" would come before "900". The id 'tokens' is no field of a row, which is why the
  // value comes from a function: 100 asked and 50 answered tokens give 150.
  const number = (
    id: 'total_requests' | 'total_credits' | 'error_count' | 'tokens',
    label: string,
    valueOf: (row: Row) => number,
  ): TableColumn<Row> => ({
    id,
    label,
    width: 120,
    isEnd: true,
    sortBy: valueOf,
    cell: (row) => write(valueOf(row)),
  })
  return (
    <Page title={t('usage.title', 'Usage')} ground="sheet" scrolls={false} actions={<TokenSwitcher />}>
      <FilterBar>
        <DropdownSelect
          align="start"
          label={t('usage.by', 'Totals')}
          options={[
            { value: 'day', label: t('usage.day', 'By day') },
            { value: 'model', label: t('usage.model', 'By model') },
            { value: 'job_type', label: t('usage.service', 'By service') },
            { value: 'feature', label: t('usage.feature', 'By feature') },
            { value: 'service_app_name', label: t('usage.application', 'By application') },
          ]}
          value={group}
          onChange={setGroup}
        />
        <DropdownSelect
          align="start"
          label={t('usage.since', 'Since')}
          options={[
            { value: '1', label: t('usage.today', 'Today') },
            { value: '7', label: t('usage.week', 'Last 7 days') },
            { value: '30', label: t('usage.month', 'Last 30 days') },
          ]}
          value={days}
          onChange={setDays}
        />
      </FilterBar>
      <QueryView
        query={usage}
        errorTitle={t('usage.notLoaded', 'The usage could not be loaded')}
        empty={<EmptyState icon={ChartColumn} title={t('jobs.none', 'No requests yet')} />}
      >
        {(rows) => (
          <>
            {group === 'day' && rows.length > 1 && (
              <Suspense fallback={<div className="h-44 shrink-0" />}>
                <UsageBars rows={rows} />
              </Suspense>
            )}
            <DataTable
              label={t('usage.title', 'Usage')}
              // Bars lead up to today, a list begins there.
              rows={(group === 'day' ? rows.toReversed() : rows).map((row) => ({ ...row, id: row.name ?? '' }))}
              nameOf={nameOf}
              columns={[
                {
                  id: 'name',
                  label: t('usage.name', 'Name'),
                  width: 180,
                  grow: 2,
                  // Sorts by the name as it came, not as it is shown, so written days and display
                  // names of features do not decide the order.
                  sortBy: ({ name }) => name,
                  cell: (row) => <span className="font-medium">{nameOf(row)}</span>,
                },
                number('total_requests', t('usage.requests', 'Requests'), (row) => row.total_requests),
                number('total_credits', t('dashboard.credits', 'Credits'), (row) => row.total_credits),
                number(
                  'tokens',
                  t('dashboard.tokens', 'Tokens'),
                  (row) => row.total_prompt_tokens + row.total_completion_tokens,
                ),
                number('error_count', t('dashboard.errors', 'Errors'), (row) => row.error_count),
              ]}
              listRow={(row) => ({
                title: nameOf(row),
                end: write(row.total_requests),
                detail: t('usage.failed', '{{number}} failed', { number: write(row.error_count) }),
              })}
            />
          </>
        )}
      </QueryView>
    </Page>
  )
}
