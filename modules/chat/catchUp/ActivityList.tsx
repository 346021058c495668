/*
 * Lists what colleagues did, filtered by kind and split into what is open and what was cleared.
 * The chosen kinds are part of the query, while the split happens here on the pages already
 * loaded. Clearing one item or all of them takes the same path: the cached items are marked first,
 * then the backend is told, then the news is refreshed. Each Row draws one item and leaves it to
 * Way to decide where a click leads.
 */
import { type InfiniteData, useInfiniteQuery, useQuery, useQueryClient } from '@tanstack/react-query'
import {
  Activity,
  AtSign,
  Bell,
  CalendarDays,
  CheckCheck,
  Clapperboard,
  Headphones,
  History,
  type LucideIcon,
  Mail,
  MessageSquare,
  SmilePlus,
  UserPlus,
  X,
} from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showFailure } from '~/shared/notices/showFailure'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { channelsQuery } from '~/modules/chat/channels/channelsData'
import { useChatPeople } from '~/modules/chat/channels/useChatPeople'
import { ReactionSign } from '~/modules/chat/emoji/CustomEmojiMark'
import { ChatLink } from '~/modules/chat/hosts/ChatLink'
import { placeOfMessage } from '~/modules/chat/hosts/chatPlace'
import { type ActivityItem, type ActivityKind, activitySentence } from './activity'
import { activityKey, activityQuery, clearActivity, finishCard, refreshNews } from './newsData'
import { Snippet } from './Snippet'
import { MarkedText } from '~/shared/ui/MarkedText'

/**
 * Record makes the type checker ask for an icon when a kind is added. The order of the keys is
 * also the order of the filter buttons, by way of kinds.
 */
const icons: Record<ActivityKind, LucideIcon> = {
  dm: Mail,
  mention: AtSign,
  thread_reply: MessageSquare,
  reaction: SmilePlus,
  meeting: CalendarDays,
  huddle: Headphones,
  reminder: Bell,
  invitation: UserPlus,
  recording: Clapperboard,
}
const kinds = Object.keys(icons) as ActivityKind[]

/** What colleagues did that concerns the person, by kind, and what they have cleared. */
export function ActivityList() {
  const { t } = useTranslation('chat')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  // Empty means that no kind was singled out, which the button "All" shows as pressed.
  const [chosen, setChosen] = useState<ActivityKind[]>([])
  const activity = useInfiniteQuery(activityQuery(workspaceId, chosen))
  const [isCleared, setCleared] = useState(false)
  const labels: Record<ActivityKind, string> = {
    dm: t('activity.dms', 'Direct messages'),
    mention: t('i18n.mentions', 'Mentions'),
    thread_reply: t('activity.threads', 'Threads'),
    reaction: t('activity.reactions', 'Reactions'),
    meeting: t('activity.meetings', 'Meetings'),
    huddle: t('activity.huddles', 'Huddles'),
    reminder: t('activity.reminders', 'Reminders'),
    invitation: t('activity.invitations', 'Invitations'),
    recording: t('activity.recordings', 'Recordings'),
  }
  // names is what the backend gets, either kinds or the id of one item; isGone picks the same
  // items from the cache. The two must agree, or the list shows something else than what was
  // cleared.
  const clear = async (names: string[], isGone: (item: ActivityItem) => boolean) => {
    const queryKey = activityKey(workspaceId)
    // A load still under way would otherwise arrive later and put the items back as they were.
    await queryClient.cancelQueries({ queryKey })
    // The change reaches every cached list whose key begins with this one, so other choices of
    // kinds are right at once when somebody switches to them. Items stay in their pages and are
    // just marked, which is how they turn up under "Show cleared".
    queryClient.setQueriesData<InfiniteData<ActivityItem[]>>({ queryKey }, (shown) => {
      const pages = shown?.pages.map((items) =>
        items.map((item) => (isGone(item) ? { ...item, is_cleared: true } : item)),
      )
      // A query without data yields undefined, and that leaves its cache entry untouched.
      return shown && pages && { ...shown, pages }
    })
    try {
      await clearActivity(workspaceId, names)
    } catch (error) {
      // The failure ends here. The marks aren't taken back by hand; the refresh below runs after
      // success and failure alike.
      showFailure(error)
    }
    void refreshNews(queryClient)
  }
  // With nothing chosen, clearing needs all kinds by name. With "Direct messages" and "Mentions"
  // chosen it is those two, and the rest stays.
  const wanted = chosen.length > 0 ? chosen : kinds
  const clearAll = () => clear(wanted, ({ type }) => wanted.includes(type))
  // Taking away the last chosen kind leaves an empty list and so leads back to "All".
  const toggle = (kind: ActivityKind) =>
    setChosen(chosen.includes(kind) ? chosen.filter((one) => one !== kind) : [...chosen, kind])
  // Filtered after loading, so the list can be empty although older pages remain. The button "Show
  // older" therefore depends on hasNextPage and not on what is shown.
  const shown = (activity.data?.pages.flat() ?? []).filter(({ is_cleared }) => is_cleared === isCleared)
  return (
    <>
      <div className="flex shrink-0 items-center gap-2 border-b ps-4 pe-2">
        <fieldset
          aria-label={t('activity.kinds', 'Kind of activity')}
          className="flex min-w-0 flex-1 gap-1 overflow-x-auto py-2"
        >
          <KindButton isOn={chosen.length === 0} label={t('activity.all', 'All')} onClick={() => setChosen([])} />
          {kinds.map((kind) => (
            <KindButton key={kind} isOn={chosen.includes(kind)} label={labels[kind]} onClick={() => toggle(kind)} />
          ))}
        </fieldset>
        <IconButton
          icon={History}
          size="sm"
          label={t('activity.showCleared', 'Show cleared')}
          aria-pressed={isCleared}
          onClick={() => setCleared(!isCleared)}
        />
        <IconButton
          icon={CheckCheck}
          size="sm"
          label={t('activity.clearAll', 'Clear all')}
          disabled={isCleared || shown.length === 0}
          onClick={() => void clearAll()}
        />
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto">
        <QueryView query={activity} size="panel" errorTitle={t('activity.failed', 'The activity could not be loaded')}>
          {() =>
            shown.length > 0 ? (
              <ul>
                {shown.map((item) => (
                  <Row key={item.id} item={item} onClear={() => void clear([item.id], ({ id }) => id === item.id)} />
                ))}
              </ul>
            ) : (
              <EmptyState
                size="panel"
                icon={isCleared ? History : Activity}
                title={
                  isCleared ? t('activity.noCleared', 'Nothing cleared') : t('activity.nothing', 'No activity here')
                }
                text={t('activity.use', 'Mentions, replies and reactions of your colleagues')}
              />
            )
          }
        </QueryView>
        {activity.hasNextPage && (
          <span className="flex justify-center py-4">
            <Button size="sm" loading={activity.isFetchingNextPage} onClick={() => void activity.fetchNextPage()}>
              {t('activity.older', 'Show older')}
            </Button>
          </span>
        )}
      </div>
    </>
  )
}

/**
 * The look of the chosen state hangs on aria-pressed, so what is seen and what a screen reader
 * says can't drift apart.
 */
const KindButton = ({ isOn, label, onClick }: { isOn: boolean; label: string; onClick: () => void }) => (
  <button
    type="button"
    aria-pressed={isOn}
    onClick={onClick}
    className="ring-inset-focus h-7 shrink-0 rounded-full px-2.5 text-xs font-medium text-muted-foreground hover:bg-hover aria-pressed:bg-primary-soft aria-pressed:text-primary-text pointer-coarse:h-9"
  >
    {label}
  </button>
)

/** To the message, to the recording, or by the news of a meeting to its day. */
function Way({ item, children }: { item: ActivityItem; children: ReactNode }) {
  // channel_id means different things by type: for a meeting it goes into the address as the
  // notice, for a recording into its path, and otherwise it is a channel. It must not be used as a
  // channel before the two cases below are ruled out.
  const { channel_id, parent_id, message_id } = item
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  // The wide padding at the end keeps the text clear of the time and the clear button, which Row
  // lays over the link, since a button may not stand inside a link.
  const look = 'ring-inset-focus flex gap-3 py-2.5 ps-4 pe-20 text-sm'
  if (item.type === 'meeting') {
    return (
      <Link to={`/catch-up?notice=${channel_id}`} className={look}>
        {children}
      </Link>
    )
  }
  if (item.type === 'recording') {
    // The link leads on without waiting for this. If finishCard fails, the failure is shown and
    // the refresh is skipped.
    const see = () => void finishCard(workspaceId, item).then(() => refreshNews(queryClient), showFailure)
    return (
      <Link to={`/create/social/r/${channel_id}`} onClick={see} className={look}>
        {children}
      </Link>
    )
  }
  // News without a message, as a channel may have, opens the channel itself.
  const place = message_id ? placeOfMessage({ id: message_id, parent_id, channel_id }) : { channelId: channel_id }
  return (
    <ChatLink place={place} className={look}>
      {children}
    </ChatLink>
  )
}

/**
 * Draws one item: who did it, the sentence about it, a line of what was written, and the time. On
 * hover or focus the button to clear it takes the place of the time; cleared items have no such
 * button.
 */
function Row({ item, onClear }: { item: ActivityItem; onClear: () => void }) {
  const { t } = useTranslation('chat')
  const people = useChatPeople()
  const { data: channels } = useQuery(channelsQuery(useWorkspaceId()))
  // Somebody who isn't among the people of the chat is still listed, with "?" as the picture and
  // "Former colleague" as the name.
  const person = people.get(item.user_id)
  const { name, type } = channels?.find(({ id }) => id === item.channel_id) ?? {}
  // Empty for direct conversations and as long as the channels aren't loaded. A public channel
  // "glazes" gives "glazes"; a channel of type 'direct' gives '' even if it has a name.
  const channel = (type !== 'direct' && name) || ''
  const Icon = icons[item.type]
  // What was cleared no longer counts as new, even if it was never read.
  const isNew = !item.is_read && !item.is_cleared
  return (
    <li className="group/row relative border-b hover:bg-hover">
      <Way item={item}>
        <span className="relative h-fit">
          <Avatar name={person?.display_name ?? '?'} url={person?.avatar_url} size={28} />
          <span className="absolute -end-1.5 -bottom-1.5 flex size-4 items-center justify-center rounded-full bg-card text-[10px] text-muted-foreground ring-1 ring-border">
            {item.emoji ? <ReactionSign emoji={item.emoji} /> : <Icon size={10} aria-hidden />}
          </span>
        </span>
        <span className="min-w-0 flex-1">
          <span className={classes('block', isNew && 'font-medium')}>
            <MarkedText
              text={activitySentence(item, channel, t)}
              values={{ who: person?.shortName ?? t('formerColleague', 'Former colleague'), channel }}
              marks={{ b: <b className="font-semibold" /> }}
            />
            {isNew && <span className="ms-1.5 inline-block size-2 rounded-full bg-amber align-middle" />}
            {isNew && <span className="sr-only">{t('new', 'New')}</span>}
          </span>
          {item.content && (
            <span className="line-clamp-1 text-muted-foreground">
              <Snippet quoted={{ text: item.content }} />
            </span>
          )}
        </span>
      </Way>
      <span className="absolute end-3 top-2.5 text-xs text-subtle-foreground group-focus-within/row:invisible group-hover/row:invisible pointer-coarse:invisible">
        <Moment value={item.created_at} />
      </span>
      {!item.is_cleared && (
        <span className="absolute end-2 top-1.5 opacity-0 group-focus-within/row:opacity-100 group-hover/row:opacity-100 pointer-coarse:opacity-100">
          <IconButton icon={X} size="sm" label={t('activity.clear', 'Clear')} onClick={onClear} />
        </span>
      )}
    </li>
  )
}
