import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { Pencil, Send, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useMomentEntries } from '~/shared/moments/useMomentEntries'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { type ChatChannel, channelTitle, type People } from '~/modules/chat/channels/channel'
import { channelsQuery } from '~/modules/chat/channels/channelsData'
import { useChatPeople } from '~/modules/chat/channels/useChatPeople'
import { Composer } from '~/modules/chat/composer/Composer'
import { useChatSuggestions } from '~/modules/chat/composer/useChatSuggestions'
import { plainMessage } from '~/modules/chat/services/messageBlocks'
import { formatReminderLabel } from './formatReminderLabel'
import type { ScheduledMessage } from './scheduledData'
import { useScheduled } from './useScheduled'

const noChannels: ChatChannel[] = []

/** Messages that wait for their time, or could not be sent. */
export function ScheduledList({ messages }: { messages: ScheduledMessage[] }) {
  const people = useChatPeople()
  const { data: channels = noChannels } = useQuery(channelsQuery(useWorkspaceId()))
  return (
    <ul>
      {messages.map((message) => (
        <Scheduled key={message.id} message={message} people={people} channels={channels} />
      ))}
    </ul>
  )
}

type Props = { message: ScheduledMessage; people: People; channels: ChatChannel[] }

function Scheduled({ message, people, channels }: Props) {
  const { t } = useTranslation('chat')
  const userId = useUserId()
  const { reword, postpone, sendNow, cancel } = useScheduled()
  const { entriesFor, dialog } = useMomentEntries()
  const [isEdited, setEdited] = useState(false)
  const failure = useStoredRefusal(message.failure)
  const channel = channels.find(({ id }) => id === message.channel_id)
  const files = (Array.isArray(message.attachments) ? message.attachments : []) as { name: string }[]
  const text = plainMessage(message.content) || files.map(({ name }) => name).join(comma())
  const later = t('later.send', 'Send later')
  return (
    <li className="relative border-b px-4 py-2.5 text-sm">
      <p className="flex gap-1.5 pe-8 text-xs text-muted-foreground">
        {channel && <span className="truncate">{channelTitle(channel, userId, people)}</span>}
        <span className="tnum shrink-0">{formatReminderLabel(new Date(message.scheduled_at))}</span>
      </p>
      {isEdited && channel ? (
        <div className="mt-1.5">
          <EditedText
            message={message}
            channel={channel}
            people={people}
            channels={channels}
            onSave={(content) => {
              setEdited(false)
              void reword(message, content)
            }}
            onCancel={() => setEdited(false)}
          />
        </div>
      ) : (
        <p className="line-clamp-3 pe-8 wrap-anywhere">{text}</p>
      )}
      {failure && (
        <p className="mt-1 text-xs text-red-text">{t('later.notSent', 'Not sent: {{reason}}', { reason: failure })}</p>
      )}
      <span className="absolute end-2 top-2">
        <MoreMenu
          size="sm"
          name={text.slice(0, 60)}
          entries={[
            { label: t('later.now', 'Send now'), icon: Send, onSelect: () => void sendNow(message) },
            channel && { label: t('editMessage', 'Edit message'), icon: Pencil, onSelect: () => setEdited(true) },
            'line',
            { heading: later },
            ...entriesFor({
              title: later,
              action: t('later.schedule', 'Schedule'),
              first: message.status === 'pending' ? new Date(message.scheduled_at) : undefined,
              onChoose: (at) => void postpone(message, at),
            }),
            'line',
            { label: t('delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void cancel(message) },
          ]}
        />
      </span>
      {dialog}
    </li>
  )
}

type EditProps = Props & { channel: ChatChannel; onSave: (content: string) => void; onCancel: () => void }

function EditedText({ message, channel, people, channels, onSave, onCancel }: EditProps) {
  const { t } = useTranslation('chat')
  const suggestions = useChatSuggestions(people, channels, channel)
  return (
    <Composer
      content={message.content}
      label={t('editMessage', 'Edit message')}
      suggestions={suggestions}
      hasFocus
      onSend={onSave}
      onCancel={onCancel}
    />
  )
}
