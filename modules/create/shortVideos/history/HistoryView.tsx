import { useQuery } from '@tanstack/react-query'
import { History, ListChecks, Trash2 } from 'lucide-react'
import { useMemo, useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOnline } from '~/packages/core/offline/useOnline'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { SelectionBar } from '~/shared/ui/SelectionBar'
import { StatusPills } from '~/shared/ui/StatusPills'
import { historyFilters, sortPosts, type HistoryFilter, type HistoryPost } from './history'
import { filmedHereQuery, historyQuery } from './historyData'
import { HistoryList } from './HistoryList'
import { useRemoval } from './useHistoryActions'
import { useSelection } from './useSelection'
import { VideoDetailSheet } from './VideoDetailSheet'

/** Everything that somebody made here or was offered, to be found and used again. */
export function HistoryView() {
  const { t } = useTranslation('glinto')
  const userId = useUserId()
  const query = useQuery(historyQuery(userId))
  return (
    <QueryView
      query={query}
      errorTitle={t('history.notLoaded', 'Your history could not be loaded')}
      empty={
        <EmptyState
          icon={History}
          title={t('history.none', 'Nothing here yet')}
          text={t('history.noneText', 'Posts that you make, and ideas that you were given, appear here')}
        />
      }
    >
      {(posts) => <Found posts={posts} userId={userId} />}
    </QueryView>
  )
}

function Found({ posts, userId }: { posts: HistoryPost[]; userId: string }) {
  const { t } = useTranslation('glinto')
  const isOnline = useOnline()
  const { data: here } = useQuery(filmedHereQuery(userId))
  const filmed = useMemo(() => new Set(here), [here])
  const sorted = useMemo(() => sortPosts(posts, filmed), [posts, filmed])
  const [filter, setFilter] = useState<HistoryFilter>('all')
  const [openId, setOpenId] = useState<string>()
  const selection = useSelection(filter)
  const { selectedIds, isSelectionMode, enterSelectionMode, exitSelectionMode } = selection
  const removal = useRemoval(exitSelectionMode)
  const shown = sorted[filter]
  const open = posts.find(({ id }) => id === openId)
  return (
    <>
      <div className="flex items-center gap-2 pt-4">
        <div className="min-w-0 flex-1">
          <StatusPills
            label={t('history.filter.label', 'Show')}
            pills={historyFilters.map(({ label, ...pill }) => ({ ...pill, label: t(label.key, label.english) }))}
            value={filter}
            onChange={setFilter}
            counts={Object.fromEntries(Object.entries(sorted).map(([name, found]) => [name, found.length]))}
          />
        </div>
        <Button
          size="sm"
          variant="ghost"
          icon={ListChecks}
          onClick={() => (isSelectionMode ? exitSelectionMode() : enterSelectionMode())}
        >
          {isSelectionMode ? t('history.selectDone', 'Done') : t('history.select', 'Select')}
        </Button>
      </div>
      {shown.length === 0 ? (
        <EmptyState
          icon={History}
          title={t('history.noMatch', 'No posts of this kind')}
          actions={<Button onClick={() => setFilter('all')}>{t('history.showAll', 'Show all posts')}</Button>}
        />
      ) : (
        <HistoryList
          posts={shown}
          {...{ filmed, selection, openId }}
          onOpen={({ id }) => setOpenId((before) => (before === id ? undefined : id))}
        />
      )}
      {selectedIds.size > 0 && (
        <div className="sticky bottom-0 h-0">
          <SelectionBar
            count={selectedIds.size}
            onClear={exitSelectionMode}
            actions={
              isOnline
                ? [
                    {
                      label: t('common:delete', 'Delete'),
                      icon: Trash2,
                      danger: true,
                      loading: removal.isRemoving,
                      onSelect: () => void removal.remove(posts.filter(({ id }) => selectedIds.has(id))),
                    },
                  ]
                : []
            }
          />
        </div>
      )}
      {open && <VideoDetailSheet post={open} onClose={() => setOpenId(undefined)} />}
    </>
  )
}
