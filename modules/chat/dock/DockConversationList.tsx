import { useQuery } from '@tanstack/react-query'
import { AtSign, MessageCircle } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { classes } from '~/shared/ui/classes'
import { QueryView } from '~/shared/ui/QueryView'
import { CountBadge } from '~/shared/ui/CountBadge'
import { EmptyState } from '~/shared/ui/EmptyState'
import { type ChatChannel, channelTitle, isGroup, type People } from '~/modules/chat/channels/channel'
import { ChannelMark } from '~/modules/chat/channels/ChannelMark'
import { channelsQuery } from '~/modules/chat/channels/channelsData'
import { useChatPeople } from '~/modules/chat/channels/useChatPeople'
import { ChatLink } from '~/modules/chat/hosts/ChatLink'
import { useUnread } from '~/modules/chat/unread/useUnread'
import { useChatDock } from './chatDockStore'
import { groupConversations, type LastMessage, previewText } from './dockList'

/** Who waits for an answer first, then all others by their last message. */
export function DockConversationList() {
  const { t } = useTranslation('chat')
  const people = useChatPeople()
  const { quickFilter } = useChatDock()
  const query = useQuery(channelsQuery(useWorkspaceId()))
  const { vip, others } = groupConversations(query.data ?? [], quickFilter, useUnread())
  const groups = [
    { title: t('vipUnreads', 'VIP unreads'), rows: vip },
    { title: t('everythingElse', 'Everything else'), rows: others },
  ]
  if (!query.data)
    return (
      <QueryView
        query={query}
        size="panel"
        skeleton={
          <output className="block px-2 py-3 text-sm text-muted-foreground">
            {t('loadingConversations', 'Loading conversations...')}
          </output>
        }
      >
        {() => null}
      </QueryView>
    )
  if (vip.length + others.length === 0) {
    const title =
      quickFilter === 'mentions'
        ? t('noUnreadMentions', 'No unread mentions.')
        : t('noConversations', 'No conversations yet.')
    return <EmptyState size="panel" icon={quickFilter === 'mentions' ? AtSign : MessageCircle} title={title} />
  }
  return groups.map(
    ({ title, rows }) =>
      rows.length > 0 && (
        <section key={title}>
          <h3 className="px-2 pt-2 pb-1 text-xs font-medium text-subtle-foreground">
            {title} · <span className="tnum">{rows.length}</span>
          </h3>
          {rows.map((channel) => (
            <ConversationRow key={channel.id} channel={channel} people={people} />
          ))}
        </section>
      ),
  )
}

function ConversationRow({ channel, people }: { channel: ChatChannel; people: People }) {
  const userId = useUserId()
  const { isUnread, personal, mentions } = useUnread()
  const preview = usePreview(channel, people)
  const isNew = isUnread(channel.id) && channel.notification_preference !== 'none'
  return (
    <ChatLink
      place={{ channelId: channel.id }}
      className="flex items-center gap-2.5 rounded-md px-2 py-1.5 text-sm hover:bg-hover"
    >
      <ChannelMark channel={channel} people={people} userId={userId} />
      <span className="min-w-0 flex-1">
        <span className={classes('block truncate', isNew ? 'font-semibold' : 'font-medium')}>
          {channelTitle(channel, userId, people)}
        </span>
        <span className="block truncate-name text-xs text-muted-foreground">{preview}</span>
      </span>
      {mentions(channel.id) > 0 && <AtSign size={14} className="text-amber-text" aria-hidden />}
      {isNew && <CountBadge count={personal(channel.id)} isUnread />}
    </ChatLink>
  )
}

/** The last message, with its writer where several people write. */
function usePreview(channel: ChatChannel, people: People): string {
  const { t } = useTranslation('chat')
  const userId = useUserId()
  const last = channel.last_message as LastMessage | null
  if (!last) return t('channel.noMessagesYet', 'No messages yet')
  const said = previewText(last)
  const body =
    'text' in said
      ? said.text
      : t('channel.filesCount', {
          count: said.files,
          defaultValue_one: '{{count}} file',
          defaultValue_other: '{{count}} files',
        })
  if (last.user_id === userId) return t('channel.dmPreviewYou', 'You: {{body}}', { body })
  const name = people.get(last.user_id)?.shortName
  const hasSeveral = channel.type !== 'direct' || isGroup(channel)
  return hasSeveral && name ? t('channel.dmPreviewSender', '{{name}}: {{body}}', { name, body }) : body
}
