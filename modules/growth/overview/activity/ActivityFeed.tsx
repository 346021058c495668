import { useInfiniteQuery } from '@tanstack/react-query'
import { History, ListFilter } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { activityTypes } from './activity'
import { ActivityFeedItem } from './ActivityFeedItem'
import { activityQuery } from './activityData'

type Props = { limit?: number; showFilters?: boolean }

/** What happened with customers lately. With filters a person hides kinds of it, and goes back further. */
export function ActivityFeed({ limit = 10, showFilters = true }: Props) {
  const { t } = useTranslation('crm')
  const workspaceId = useWorkspaceId()
  const { canAccess } = useModuleAccess()
  const [hidden, setHidden] = useState<string[]>([])
  const [onlyHigh, setOnlyHigh] = useState(false)
  const allowed = Object.keys(activityTypes).filter((type) => type !== 'invoice' || canAccess('finance', 'view'))
  const kinds = hidden.length > 0 ? allowed.filter((type) => !hidden.includes(type)) : undefined
  const query = useInfiniteQuery(activityQuery(workspaceId, { limit, kinds, onlyHigh }))
  const items = query.data?.pages.flat() ?? []

  return (
    <>
      {showFilters && (
        <div className="mb-3 flex">
          <DropdownMenu
            trigger={
              <Button size="sm" icon={ListFilter}>
                {t('feed.filter', 'Filter')}
                {hidden.length > 0 && (
                  <span className="text-muted-foreground">
                    {t('feed.hidden', '{{count}} hidden', { count: hidden.length })}
                  </span>
                )}
              </Button>
            }
            entries={[
              { heading: t('i18n.activityTypes', 'Activity Types') },
              ...allowed.map((type) => {
                const { icon, plural } = activityTypes[type]!
                const isHidden = hidden.includes(type)
                return {
                  label: t(plural.key, plural.english),
                  icon,
                  checked: !isHidden,
                  onSelect: () => setHidden(isHidden ? hidden.filter((one) => one !== type) : [...hidden, type]),
                }
              }),
              'line',
              {
                label: t('feed.onlyHigh', 'High priority only'),
                checked: onlyHigh,
                onSelect: () => setOnlyHigh(!onlyHigh),
              },
            ]}
          />
        </div>
      )}
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('feed.failed', 'The latest activity could not be loaded')}
        skeleton={<Skeleton size="panel" rows={5} />}
      >
        {() =>
          items.length === 0 ? (
            <EmptyState
              icon={History}
              size="panel"
              title={t('i18n.noRecentActivity', 'No recent activity')}
              text={t('feed.emptyText', 'Activities will appear here as you use the platform')}
            />
          ) : (
            <>
              <ol className={classes('pb-2', showFilters && '-mx-4')}>
                {items.map((item) => (
                  <ActivityFeedItem key={item.id} activity={item} />
                ))}
              </ol>
              {showFilters && query.hasNextPage && (
                <Button size="sm" loading={query.isFetchingNextPage} onClick={() => void query.fetchNextPage()}>
                  {t('timeline.earlier', 'Show earlier')}
                </Button>
              )}
            </>
          )
        }
      </QueryView>
    </>
  )
}
