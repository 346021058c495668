/*
 * Lists the workspace's huddles in two sections, live and past, with each row linking to its
 * conversation. Three queries feed it: channels give titles and types, open huddles give the live
 * rows, and a paged query gives the ended ones. buildHuddleHistory brings them into one shape, the
 * sections split that by status, and Row draws each item with the faces of its people. QueryView
 * follows only the paged query, so channels and open huddles count as empty lists until they
 * arrive.
 */
import { useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { Headphones } from 'lucide-react'
import { ListSectionHeader } from '~/modules/meetings/services/list/ListSectionHeader'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { AvatarStack } from '~/shared/ui/AvatarStack'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { channelTitle } from '~/modules/chat/channels/channel'
import { channelsQuery } from '~/modules/chat/channels/channelsData'
import { useChatPeople } from '~/modules/chat/channels/useChatPeople'
import { ChatLink } from '~/modules/chat/hosts/ChatLink'
import { facesOf } from './facesOf'
import { buildHuddleHistory, type HuddleHistoryItem } from './huddleHistory'
import { huddlesQuery, pastHuddlesQuery } from './huddlesData'
import { writeLength } from './writeLength'

/** All huddles in the person's conversations: those that go on, and those that are over. */
export function HuddleHistory() {
  const { t } = useTranslation('meeting')
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const people = useChatPeople()
  const { data: channels = [] } = useQuery(channelsQuery(workspaceId))
  const { data: open = [] } = useQuery(huddlesQuery(workspaceId))
  const past = useInfiniteQuery(pastHuddlesQuery(workspaceId))
  // Pages are joined in the order they were loaded, so asking for earlier ones adds rows at the
  // end.
  const ended = past.data?.pages.flat() ?? []
  // Channels that are archived by now have left the list.
  const names = new Map([
    ...ended.map((row) => [row.channel_id, row.channel_name ?? ''] as const),
    ...channels.map((channel) => [channel.id, channelTitle(channel, userId, people)] as const),
  ])
  // Built like the names above: of two entries with the same key a Map keeps the later one, so the
  // channel list wins over the ended huddle's own row. If the row says 'a' and the list says 'b',
  // the names give 'b'.
  const types = new Map([
    ...ended.map((row) => [row.channel_id, row.channel_type] as const),
    ...channels.map(({ id, type }) => [id, type] as const),
  ])
  // A running huddle is left out while its channel isn't in the list, which holds for all of them
  // until the channels have loaded. Only ended rows bring a name and type of their own to fall
  // back on.
  const running = open.filter(({ channelId }) => channels.some(({ id }) => id === channelId))
  // Recast into the shape that buildHuddleHistory takes. Only the number of people goes along,
  // which is why the rows below look up the ids in running again.
  const active = running.map((huddle) => ({
    id: huddle.id,
    channel_id: huddle.channelId,
    started_by: huddle.startedBy,
    started_at: huddle.startedAt,
    participant_count: huddle.people.length,
  }))
  const items = buildHuddleHistory(active, ended, userId, names, types)
  // Whatever isn't active counts as past, so ended, missed and unanswered huddles share the second
  // section. A section without items is not drawn.
  const sections = [
    { title: t('meetings.list.live', 'Live now'), items: items.filter(({ status }) => status === 'active') },
    { title: t('meetings.list.past', 'Past'), items: items.filter(({ status }) => status !== 'active') },
  ]
  return (
    <div className="@container min-h-0 flex-1 overflow-y-auto pb-6">
      <QueryView query={past} size="panel" errorTitle={t('huddle.historyFailed', 'Your huddles could not be loaded')}>
        {() =>
          items.length === 0 ? (
            <EmptyState
              icon={Headphones}
              title={t('huddle.none', 'No huddles yet')}
              text={t('huddle.use', 'Start one in any conversation, with the headphones above it')}
            />
          ) : (
            sections.map(
              ({ title, items: members }) =>
                members.length > 0 && (
                  <section key={title} aria-label={title}>
                    <ListSectionHeader label={title} count={members.length} />
                    <ul>
                      {members.map((item) => {
                        // Active items come out of buildHuddleHistory with empty participantIds,
                        // so their people are read from the open huddle. For an ended one the
                        // search finds nothing and the item's own ids are used.
                        const inside = running.find(({ id }) => id === item.huddleId)?.people ?? item.participantIds
                        return <Row key={item.huddleId} item={item} faces={facesOf(inside, people)} />
                      })}
                    </ul>
                  </section>
                ),
            )
          )
        }
      </QueryView>
      {past.hasNextPage && (
        <span className="flex justify-center pt-4">
          <Button size="sm" loading={past.isFetchingNextPage} onClick={() => past.fetchNextPage()}>
            {t('huddle.earlier', 'Show earlier ones')}
          </Button>
        </span>
      )}
    </div>
  )
}

/**
 * One row of either section. Its second line joins length and names and drops whichever is
 * missing: a running huddle has no length yet, so it shows the names alone.
 */
function Row({ item, faces }: { item: HuddleHistoryItem; faces: ReturnType<typeof facesOf> }) {
  const { t, i18n } = useTranslation('meeting')
  const { status, channelId, channelName, channelType, startedAt, durationSecs } = item
  // Joins the short names the way the person's language does. Without faces this is an empty
  // string, which the filter below removes together with its dot.
  const names = new Intl.ListFormat(i18n.language, { type: 'unit' }).format(faces.map(({ shortName }) => shortName))
  // Compares with null, so a huddle of 0 seconds is still handed to writeLength and only an
  // unknown length is left out.
  const length = durationSecs === null ? undefined : writeLength(durationSecs, i18n.language)
  return (
    <li>
      <ChatLink
        place={{ channelId }}
        className="ring-inset-focus flex min-h-14 items-center gap-3 px-4 py-2 hover:bg-hover"
      >
        <span
          className={classes(
            'flex size-9 shrink-0 items-center justify-center rounded-full',
            status === 'active' ? 'bg-green-soft text-green-text' : 'bg-muted text-muted-foreground',
          )}
        >
          <Headphones size={16} aria-hidden />
        </span>
        <span className="min-w-0 flex-1">
          <span className="flex items-center gap-2">
            <span className="truncate text-sm font-medium">
              {channelType === 'direct' ? channelName : `#${channelName}`}
            </span>
            {status === 'missed' && (
              <StatusBadge status="missed" label={t('huddle.wasMissed', 'Missed')} variant="red" />
            )}
            {status === 'unanswered' && (
              <StatusBadge status="unanswered" label={t('huddle.noAnswer', 'No answer')} variant="neutral" />
            )}
          </span>
          <span className="block truncate text-xs text-muted-foreground">
            {[length, names].filter(Boolean).join(' · ')}
          </span>
        </span>
        <span className="@max-md:hidden">
          <AvatarStack people={faces} />
        </span>
        <span className="tnum shrink-0 text-xs text-subtle-foreground">
          <Moment value={startedAt} />
        </span>
      </ChatLink>
    </li>
  )
}
