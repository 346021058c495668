import { useQuery } from '@tanstack/react-query'
import { Activity, AtSign, BellDot, Bookmark, MessagesSquare, Video } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { classes } from '~/shared/ui/classes'
import { CountBadge } from '~/shared/ui/CountBadge'
import { newsCountsQuery } from '~/modules/chat/catchUp/newsData'
import { useViewNames } from '~/modules/chat/channels/useViewNames'
import { useUnread } from '~/modules/chat/unread/useUnread'
import { changeChatDock, useChatDock } from './chatDockStore'

/** The ways into what concerns the person, above their conversations. */
export function DockQuickFilters() {
  const { t } = useTranslation('chat')
  const names = useViewNames()
  const { quickFilter } = useChatDock()
  const { isAppEnabled } = useModuleAccess()
  const { totalMentions } = useUnread()
  const { data: counts } = useQuery(newsCountsQuery(useWorkspaceId()))
  const isFiltered = quickFilter === 'mentions'
  const tiles = [
    {
      icon: BellDot,
      label: names['catch-up'],
      count: counts?.cards,
      onClick: () => changeChatDock({ activeDockPanel: 'catchup' }),
    },
    {
      icon: AtSign,
      label: t('i18n.mentions', 'Mentions'),
      count: totalMentions,
      isActive: isFiltered,
      onClick: () => changeChatDock({ quickFilter: isFiltered ? 'all' : 'mentions' }),
    },
    { icon: MessagesSquare, label: names.threads, onClick: () => changeChatDock({ place: { view: 'threads' } }) },
    ...(isAppEnabled('meetings')
      ? [{ icon: Video, label: names.meetings, onClick: () => changeChatDock({ place: { view: 'meetings' } }) }]
      : []),
    { icon: Bookmark, label: names.saved, onClick: () => changeChatDock({ place: { view: 'saved' } }) },
    {
      icon: Activity,
      label: names.activity,
      count: counts?.activity,
      onClick: () => changeChatDock({ place: { view: 'activity' } }),
    },
  ]
  return (
    <div className="grid grid-cols-2 gap-1.5 pb-2">
      {tiles.map(({ icon: Icon, label, count = 0, isActive, onClick }) => (
        <button
          key={label}
          type="button"
          aria-pressed={isActive}
          onClick={onClick}
          className={classes(
            'flex h-9 items-center gap-2 rounded-md border px-2.5 text-sm font-medium last:odd:col-span-2 pointer-coarse:h-11',
            isActive ? 'border-primary/50 bg-primary-soft text-primary-text' : 'hover:bg-hover',
          )}
        >
          <Icon size={16} className={classes(!isActive && 'text-muted-foreground')} aria-hidden />
          <span className="min-w-0 flex-1 truncate text-start">{label}</span>
          <CountBadge count={count} isUnread />
        </button>
      ))}
    </div>
  )
}
