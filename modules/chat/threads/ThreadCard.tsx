import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { Moment } from '~/shared/ui/Moment'
import { Said } from '~/modules/chat/catchUp/Said'
import type { Quoted } from '~/modules/chat/catchUp/triage'
import { type ChatChannel, channelTitle, type People } from '~/modules/chat/channels/channel'
import { Composer } from '~/modules/chat/composer/Composer'
import { readDraft } from '~/modules/chat/composer/drafts'
import { useChatSuggestions } from '~/modules/chat/composer/useChatSuggestions'
import { SendingState } from '~/modules/chat/conversation/SendingState'
import { useSend } from '~/modules/chat/conversation/useSend'
import { ChatLink } from '~/modules/chat/hosts/ChatLink'
import { ScheduledLine } from '~/modules/chat/later/ScheduledLine'
import { useScheduled } from '~/modules/chat/later/useScheduled'
import type { ChatMessage } from '~/modules/chat/messages/chatMessage'
import { placeKey } from '~/modules/chat/messages/messagesData'
import { useChatMessages } from '~/modules/chat/messages/useChatMessages'
import type { FollowedThread } from './threadListData'
import { ThreadRowMenu } from './ThreadRowMenu'
import { useThreadActions } from './useThreadActions'

type Props = { thread: FollowedThread; channels: ChatChannel[]; people: People }

/** A thread with its last answers, and a field for the next one. */
export function ThreadCard({ thread, channels, people }: Props) {
  const { t } = useTranslation('chat')
  const userId = useUserId()
  const actions = useThreadActions()
  const { thread_id, channel_id, channel_name, parent, replies, reply_count, has_unread } = thread
  const channel = channels.find(({ id }) => id === channel_id)
  const place = { channelId: channel_id, thread: thread_id }
  const ownName = people.get(userId)?.display_name
  const more = reply_count - replies.length
  return (
    <li className="grid gap-2 rounded-lg border bg-card p-3 text-sm shadow-xs">
      <div className="flex items-center gap-1.5 text-xs text-subtle-foreground">
        {has_unread && (
          <span className="size-2 shrink-0 rounded-full bg-primary">
            <span className="sr-only">{t('threads.new', 'New replies')}</span>
          </span>
        )}
        <span className="flex min-w-0 flex-1">
          <ChatLink place={place} className="truncate rounded-xs font-medium text-muted-foreground hover:underline">
            {channel_name ? `#${channel_name}` : channel && channelTitle(channel, userId, people)}
          </ChatLink>
        </span>
        <Moment value={replies.at(-1)?.created_at ?? parent.created_at} />
        <ThreadRowMenu thread={thread} {...actions} />
      </div>
      <Said part={parent} people={people} hasName ownName={ownName} />
      {more > 0 && (
        <ChatLink place={place} className="w-fit rounded-xs text-xs font-medium text-primary-text hover:underline">
          {t('triage.moreReplies', {
            count: more,
            defaultValue_one: '{{count}} more reply',
            defaultValue_other: '{{count}} more replies',
          })}
        </ChatLink>
      )}
      {replies.length > 0 && (
        <div className="grid gap-2 border-s-2 ps-3">
          {replies.map((reply) => (
            <Said key={reply.id} part={reply} people={people} hasName ownName={ownName} />
          ))}
        </div>
      )}
      {thread.is_open && channel && <ReplyField {...{ thread, channel, channels, people }} />}
    </li>
  )
}

const fieldName = ({ channel_id: channelId, thread_id: parentId }: FollowedThread) =>
  placeKey({ channelId, parentId }).slice(1).join(':')

const quoteOf = ({ id, user_id, created_at, content, event_timestamps, attachments }: ChatMessage): Quoted => ({
  id,
  user_id,
  created_at,
  text: content,
  times: event_timestamps,
  file: attachments[0]?.name,
})

/** A field of its own for each of many threads comes once somebody wants to write there. */
function ReplyField(props: Props & { channel: ChatChannel }) {
  const { t } = useTranslation('chat')
  const [isBegun] = useState(() => readDraft(fieldName(props.thread)) !== '')
  const [isOpen, setOpen] = useState(false)
  if (isBegun || isOpen) return <OpenField {...props} hasFocus={isOpen} />
  return (
    <button
      type="button"
      onClick={() => setOpen(true)}
      className="h-9 rounded-lg border border-input px-3 text-start text-subtle-foreground hover:bg-hover pointer-coarse:h-11"
    >
      {t('replyTo', 'Reply')}
    </button>
  )
}

type FieldProps = Props & { channel: ChatChannel; hasFocus: boolean }

function OpenField({ thread, channel, channels, people, hasFocus }: FieldProps) {
  const { t } = useTranslation('chat')
  const place = { channelId: channel.id, parentId: thread.thread_id }
  const { data: loaded } = useChatMessages(place)
  const last = thread.replies.at(-1)
  /** What the list doesn't show yet, such as an answer on its way. */
  const news = (loaded?.messages ?? []).filter(
    ({ id, created_at, _state }) =>
      thread.replies.every((reply) => reply.id !== id) &&
      (_state || !last || Date.parse(created_at) > Date.parse(last.created_at)),
  )
  const { send } = useSend(place)
  const { schedule } = useScheduled()
  const suggestions = useChatSuggestions(people, channels, channel)
  return (
    <>
      {news.map((message) => (
        <div key={message.id} className="border-s-2 ps-3">
          <Said part={quoteOf(message)} people={people} hasName />
          <div className="ps-9">
            <SendingState message={message} />
          </div>
        </div>
      ))}
      <ScheduledLine place={place} />
      <Composer
        draftKey={fieldName(thread)}
        label={t('replyTo', 'Reply')}
        suggestions={suggestions}
        hasFocus={hasFocus}
        onSend={send}
        onSendLater={(at, content, files, attachments, remindAt) =>
          schedule(at, { ...place, content, files, attachments, remindAt })
        }
      />
    </>
  )
}
