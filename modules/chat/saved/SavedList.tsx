import { useQuery } from '@tanstack/react-query'
import { AlarmClock, AlarmClockOff, Bookmark, BookmarkX } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useMomentEntries } from '~/shared/moments/useMomentEntries'
import { Avatar } from '~/shared/ui/Avatar'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { channelTitle } from '~/modules/chat/channels/channel'
import { channelsQuery } from '~/modules/chat/channels/channelsData'
import { useChatPeople } from '~/modules/chat/channels/useChatPeople'
import { useMessageActions } from '~/modules/chat/conversation/useMessageActions'
import { ChatLink } from '~/modules/chat/hosts/ChatLink'
import { placeOfMessage } from '~/modules/chat/hosts/chatPlace'
import { formatReminderLabel } from '~/modules/chat/later/formatReminderLabel'
import { ScheduledList } from '~/modules/chat/later/ScheduledList'
import { useScheduled } from '~/modules/chat/later/useScheduled'
import type { ChatMessage } from '~/modules/chat/messages/chatMessage'
import { plainMessage } from '~/modules/chat/services/messageBlocks'
import { remindersQuery } from './savedData'
import { useSaved } from './useSaved'

/** What a person wants to come back to: at a time they chose, or some time. */
export function SavedList() {
  const { t } = useTranslation('chat')
  const { saved, toggleSaved } = useSaved()
  const { data: reminders = [] } = useQuery(remindersQuery(useWorkspaceId()))
  const { data: scheduled = [] } = useScheduled().scheduled
  return (
    <div className="min-h-0 flex-1 overflow-y-auto">
      {scheduled.length > 0 && (
        <section aria-label={t('later.title', 'Scheduled messages')}>
          <Heading>{t('later.title', 'Scheduled messages')}</Heading>
          <ScheduledList messages={scheduled} />
        </section>
      )}
      <Reminders />
      {reminders.length + scheduled.length > 0 && <Heading>{t('i18n.saved', 'Saved')}</Heading>}
      <QueryView
        query={saved}
        size="panel"
        errorTitle={t('saved.failed', 'Saved messages could not be loaded')}
        empty={
          <EmptyState
            size="panel"
            icon={Bookmark}
            title={t('saved.nothing', 'Nothing saved yet')}
            text={t('saved.use', 'Save a message to find it here later')}
          />
        }
      >
        {(messages) => (
          <ul>
            {messages.map((message) => (
              <KeptMessage key={message.id} message={message}>
                <IconButton
                  icon={BookmarkX}
                  size="sm"
                  label={t('saved.remove', 'Remove from saved')}
                  onClick={() => void toggleSaved(message)}
                />
              </KeptMessage>
            ))}
          </ul>
        )}
      </QueryView>
    </div>
  )
}

const Heading = ({ children }: { children: string }) => (
  <h2 className="border-b px-4 pt-5 pb-2 text-sm font-semibold">{children}</h2>
)

function Reminders() {
  const { t } = useTranslation('chat')
  const query = useQuery(remindersQuery(useWorkspaceId()))
  const { remind } = useMessageActions()
  const { entriesFor, dialog } = useMomentEntries()
  return (
    <QueryView
      query={query}
      size="panel"
      skeleton={<></>}
      errorTitle={t('reminder.notLoaded', 'Your reminders could not be loaded')}
      empty={<></>}
    >
      {(reminders) => (
        <section aria-label={t('reminder.all', 'Reminders')}>
          <Heading>{t('reminder.all', 'Reminders')}</Heading>
          <ul>
            {reminders.map(({ message, remind_at }) => (
              <KeptMessage key={message.id} message={message} note={formatReminderLabel(new Date(remind_at))}>
                <DropdownMenu
                  align="end"
                  trigger={<IconButton icon={AlarmClock} size="sm" label={t('reminder.change', 'Change reminder')} />}
                  entries={[
                    ...entriesFor({
                      title: t('reminder.remind', 'Remind me'),
                      action: t('reminder.action', 'Set reminder'),
                      first: new Date(remind_at),
                      onChoose: (at) => void remind(message, at),
                    }),
                    'line',
                    {
                      label: t('reminder.remove', 'Remove reminder'),
                      icon: AlarmClockOff,
                      onSelect: () => void remind(message, null),
                    },
                  ]}
                />
              </KeptMessage>
            ))}
          </ul>
          {dialog}
        </section>
      )}
    </QueryView>
  )
}

type KeptProps = { message: ChatMessage; note?: string; children: ReactNode }

/** A message out of its conversation, which a click opens, with what can be done beside it. */
function KeptMessage({ message, note, children }: KeptProps) {
  const { t } = useTranslation('chat')
  const userId = useUserId()
  const people = useChatPeople()
  const { data: channels } = useQuery(channelsQuery(useWorkspaceId()))
  const person = people.get(message.user_id)
  const channel = channels?.find(({ id }) => id === message.channel_id)
  return (
    <li className="relative border-b hover:bg-hover">
      <ChatLink place={placeOfMessage(message)} className="ring-inset-focus flex gap-3 py-2.5 ps-4 pe-12 text-sm">
        <Avatar name={person?.display_name ?? '?'} url={person?.avatar_url} size={28} />
        <span className="min-w-0 flex-1">
          <span className="flex gap-1.5">
            <span className="truncate font-semibold">
              {person?.shortName ?? t('formerColleague', 'Former colleague')}
            </span>
            <span className="truncate text-muted-foreground">{channel && channelTitle(channel, userId, people)}</span>
            <span className="shrink-0 text-xs leading-5 text-subtle-foreground">
              <Moment value={message.created_at} />
            </span>
          </span>
          <span className="line-clamp-3">{plainMessage(message.content) || message.attachments[0]?.name}</span>
          {note && <span className="tnum block text-xs text-muted-foreground">{note}</span>}
        </span>
      </ChatLink>
      <span className="absolute end-2 top-2">{children}</span>
    </li>
  )
}
