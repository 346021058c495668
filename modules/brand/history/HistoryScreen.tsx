import { useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { History } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useSettledText } from '~/shared/records/useSettledText'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { DateRangePicker } from '~/shared/ui/DateRangePicker'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FilterBar } from '~/shared/ui/FilterBar'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { Select } from '~/shared/ui/Select'
import { Timeline } from '~/shared/ui/Timeline'
import { auditFiltersToQuery, categories, type DatePreset, type HistoryFilters, joinedEntries } from './history'
import { historyQuery, ledPeopleQuery } from './historyData'
import { useTimelineItem } from './useTimelineItem'

const nothing: HistoryFilters = {
  datePreset: 'all',
  customRange: { from: null, to: null },
  category: '',
  userId: '',
  search: '',
}

/** Who changed what of the brand, by day. */
export function HistoryScreen() {
  const { t } = useTranslation('brand')
  const workspaceId = useWorkspaceId()
  const { isAdmin } = useUserRole()
  const { members } = useWorkspaceMembers()
  const [filters, setFilters] = useState(nothing)
  const change = (part: Partial<HistoryFilters>) => setFilters({ ...filters, ...part })
  const { data: led = [] } = useQuery({ ...ledPeopleQuery(workspaceId), enabled: !isAdmin && workspaceId !== '' })
  const people = isAdmin ? members : members.filter(({ user_id }) => led.some((one) => one.user_id === user_id))
  const key = JSON.stringify(filters)
  const query = useInfiniteQuery(historyQuery(workspaceId, key, () => auditFiltersToQuery(filters, new Date())))
  const itemOf = useTimelineItem()
  const scope = isAdmin
    ? t('history.all', 'Everything that was changed')
    : people.length > 0
      ? t('history.group', 'What you and the people of your groups changed')
      : t('history.own', 'What you changed')
  return (
    <Page
      title={t('history.title', 'Brand history')}
      ground="sheet"
      path={<BackToList href="/brand/hub" label={t('history.back', 'Back to the brand hub')} />}
    >
      <div className="mx-auto max-w-read">
        <p className="text-sm text-muted-foreground">{scope}</p>
        <div className="mb-4">
          <FilterBar>
            <div className="w-40 shrink-0">
              <SearchField
                size="sm"
                label={t('history.search', 'Search by name')}
                {...useSettledText(filters.search, (search) => change({ search }))}
              />
            </div>
            <div className="w-40 shrink-0">
              <Select
                size="sm"
                hideLabel
                label={t('history.period', 'Period')}
                value={filters.datePreset}
                onChange={(datePreset: DatePreset) => change({ datePreset })}
                options={[
                  { value: 'all', label: t('history.anyTime', 'Any time') },
                  { value: 'today', label: t('history.today', 'Today') },
                  { value: '7days', label: t('history.week', 'Last 7 days') },
                  { value: '30days', label: t('history.month', 'Last 30 days') },
                  { value: 'custom', label: t('history.custom', 'Other days') },
                ]}
              />
            </div>
            {filters.datePreset === 'custom' && (
              <div className="w-60 shrink-0">
                <DateRangePicker
                  size="sm"
                  hideLabel
                  label={t('history.days', 'Days')}
                  value={filters.customRange}
                  onChange={(customRange) => change({ customRange })}
                />
              </div>
            )}
            <div className="w-40 shrink-0">
              <Select
                size="sm"
                hideLabel
                label={t('history.kind', 'Kind')}
                value={filters.category}
                onChange={(category) => change({ category })}
                options={[
                  { value: '', label: t('history.anyKind', 'Everything') },
                  ...categories.map(({ id, label }) => ({ value: id, label: t(label.key, label.english) })),
                ]}
              />
            </div>
            {people.length > 1 && (
              <div className="w-40 shrink-0">
                <Select
                  size="sm"
                  hideLabel
                  label={t('history.person', 'Person')}
                  value={filters.userId}
                  onChange={(userId) => change({ userId })}
                  options={[
                    { value: '', label: t('history.anybody', 'Everybody') },
                    ...people.map(({ user_id, display_name }) => ({ value: user_id, label: display_name })),
                  ]}
                />
              </div>
            )}
          </FilterBar>
        </div>
        <QueryView
          query={query}
          errorTitle={t('history.failed', 'The history could not be loaded')}
          empty={
            <EmptyState
              icon={History}
              title={
                key === JSON.stringify(nothing)
                  ? t('history.none', 'Nothing happened yet')
                  : t('history.noMatch', 'Nothing matches')
              }
              actions={
                key !== JSON.stringify(nothing) && (
                  <Button onClick={() => setFilters(nothing)}>{t('common:clearFilters', 'Clear filters')}</Button>
                )
              }
            />
          }
        >
          {(entries) => <Timeline items={joinedEntries(entries).map(itemOf)} />}
        </QueryView>
        {query.hasNextPage && (
          <Button loading={query.isFetchingNextPage} onClick={() => void query.fetchNextPage()}>
            {t('more', 'Show more')}
          </Button>
        )}
      </div>
    </Page>
  )
}
