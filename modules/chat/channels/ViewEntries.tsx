/*
 * Draws the links to the views that span all conversations, each with an icon, a name and a count.
 * The entries are built anew on each render from the news counts and the enabled apps, and the
 * place from useChatHost decides which one is marked as current.
 */
import { useQuery } from '@tanstack/react-query'
import { Activity, BellDot, Bookmark, MessagesSquare, Video } from 'lucide-react'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { classes } from '~/shared/ui/classes'
import { CountBadge } from '~/shared/ui/CountBadge'
import { newsCountsQuery } from '~/modules/chat/catchUp/newsData'
import { useChatHost } from '~/modules/chat/hosts/chatHost'
import { ChatLink } from '~/modules/chat/hosts/ChatLink'
import { useViewNames } from './useViewNames'

/** The lists over all conversations, above these. */
export function ViewEntries() {
  const names = useViewNames()
  const { place } = useChatHost()
  const { isAppEnabled } = useModuleAccess()
  // Until the counts have arrived they are undefined, and the entries below use 0.
  const { data: counts } = useQuery(newsCountsQuery(useWorkspaceId()))
  // The const assertion keeps each view as a literal type, which names[view] and the link's place
  // can then be checked against. Meetings are spread in, so that without the app no gap is left in
  // the list.
  const entries = [
    { view: 'catch-up', icon: BellDot, count: counts?.cards ?? 0 },
    { view: 'threads', icon: MessagesSquare, count: 0 },
    { view: 'activity', icon: Activity, count: counts?.activity ?? 0 },
    ...(isAppEnabled('meetings') ? ([{ view: 'meetings', icon: Video, count: 0 }] as const) : []),
    { view: 'saved', icon: Bookmark, count: 0 },
  ] as const
  return entries.map(({ view, icon: Icon, count }) => {
    // Huddles are a tab of the meetings.
    const shown = place.view === 'huddles' ? 'meetings' : place.view
    // An open channel takes the mark away: with the view "threads" and a channelId no entry is
    // current. The view "huddles" without a channel marks the meetings.
    const isCurrent = shown === view && !place.channelId
    return (
      <ChatLink
        key={view}
        place={{ view }}
        aria-current={isCurrent ? 'page' : undefined}
        className={classes(
          'flex h-8 items-center gap-2.5 rounded-md px-2 text-sm text-sidebar-foreground max-md:h-12 max-md:text-base pointer-coarse:h-11',
          isCurrent ? 'bg-raised font-medium text-foreground shadow-sm ring-1 ring-foreground/5' : 'hover:bg-hover',
        )}
      >
        <span className="flex w-5 justify-center">
          <Icon size={16} aria-hidden />
        </span>
        <span className="flex-1">{names[view]}</span>
        <CountBadge count={count} isUnread />
      </ChatLink>
    )
  })
}
