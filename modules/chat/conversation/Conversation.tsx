import { Upload } from 'lucide-react'
import { useState, type DragEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { Composer } from '~/modules/chat/composer/Composer'
import { addDraftFile } from '~/modules/chat/composer/drafts'
import { type ChatCommand } from '~/modules/chat/composer/useSending'
import { useChatSuggestions } from '~/modules/chat/composer/useChatSuggestions'
import { useChatHost } from '~/modules/chat/hosts/chatHost'
import { ScheduledLine } from '~/modules/chat/later/ScheduledLine'
import { useScheduled } from '~/modules/chat/later/useScheduled'
import type { ChatMessage } from '~/modules/chat/messages/chatMessage'
import { useChatMessages } from '~/modules/chat/messages/useChatMessages'
import { type Place, placeKey } from '~/modules/chat/messages/messagesData'
import { type Activity, tellWhileFilming } from './activity'
import { ConversationContext, useConversation } from './conversationContext'
import { MessageList } from './MessageList'
import { PlanMeeting } from './PlanMeeting'
import { ToMention } from './ToMention'
import { TypingLine } from './TypingLine'
import { useActivity } from './useActivity'
import { useSend } from './useSend'
import type { ReactNode } from 'react'

type Props = {
  place: Place
  newSince?: string
  target?: { id: string }
  label: string
  start?: ReactNode
  onSeen?: (messageId: string) => void
  /** Absent where the person may only read. */
  canWrite?: boolean
}

/** Messages and the field below them: a channel, or a thread in it. */
export function Conversation({ place, newSince, target, label, start, onSeen, canWrite = true }: Props) {
  const { t } = useTranslation('chat')
  const scope = useConversation()
  const userId = useUserId()
  const { takesFocus } = useChatHost()
  const messages = useChatMessages(place, newSince)
  const { send, edit } = useSend(place)
  const { schedule } = useScheduled()
  const [edited, setEdited] = useState<ChatMessage>()
  const [isOver, setOver] = useState(false)
  const suggestions = useChatSuggestions(scope.people, scope.channels, scope.channel)
  const ownName = scope.people.get(userId)?.display_name ?? 'User'
  const { typing, recording, filming, startTyping, stopTyping, setRecording } = useActivity(
    place.channelId,
    place.parentId,
    ownName,
  )
  const namesOf = (some: Activity[]) =>
    some.map(({ user_id, display_name }) => scope.people.get(user_id)?.shortName ?? display_name)
  const [isPlanning, setPlanning] = useState(false)
  const obey = (command: ChatCommand, words: string) => {
    if (command === 'meet') return setPlanning(true)
    const last = messages.data?.messages.findLast((one) => !one._state && !one.is_deleted)
    if (last) scope.createTicket(last, words)
  }
  const [ownScope, setOwnScope] = useState({ scope, value: { ...scope, edit: setEdited } })
  if (ownScope.scope !== scope) setOwnScope({ scope, value: { ...scope, edit: setEdited } })

  const draftKey = placeKey(place).slice(1).join(':')
  const takesFiles = !useMatchMedia('(hover: none) and (pointer: coarse)') && canWrite
  const drop = async (event: DragEvent) => {
    event.preventDefault()
    setOver(false)
    const files = takesFiles ? [...event.dataTransfer.files] : []
    for (const file of files) await addDraftFile(draftKey, file)
  }
  const editLast = () => {
    const last = messages.data?.messages.findLast((one) => one.user_id === userId && !one._state && !one.is_deleted)
    if (last) setEdited(last)
  }
  return (
    <ConversationContext value={ownScope.value}>
      <div
        onDragOver={(event) => {
          event.preventDefault()
          setOver(takesFiles && event.dataTransfer.types.includes('Files'))
        }}
        onDragLeave={(event) => !event.currentTarget.contains(event.relatedTarget as Node | null) && setOver(false)}
        onDrop={(event) => void drop(event)}
        className="relative flex min-h-0 flex-1 flex-col"
      >
        <QueryView
          query={messages}
          errorTitle={t('messagesFailed', 'The messages could not be loaded')}
          skeleton={
            <div className="flex-1 px-4 pt-4 md:px-6">
              <Skeleton size="panel" rows={8} />
            </div>
          }
        >
          {(loaded) => (
            <MessageList
              key={[...placeKey(place), newSince].join()}
              place={place}
              loaded={loaded}
              newSince={newSince}
              target={target}
              start={start}
              onSeen={onSeen}
            />
          )}
        </QueryView>
        {!place.parentId && <ToMention />}
        {canWrite && (
          <div className="px-4 pb-1 md:px-6">
            <ScheduledLine place={place} />
            {edited ? (
              <Composer
                key={edited.id}
                content={edited.content}
                label={t('editMessage', 'Edit message')}
                suggestions={suggestions}
                hasFocus
                onSend={(content) => {
                  setEdited(undefined)
                  void edit(edited, content)
                }}
                onCancel={() => setEdited(undefined)}
              />
            ) : (
              <Composer
                key={placeKey(place).join()}
                draftKey={draftKey}
                label={label}
                suggestions={suggestions}
                hasFocus={takesFocus}
                onType={startTyping}
                onSend={(...message) => {
                  stopTyping()
                  send(...message)
                }}
                onSendLater={(at, content, files, attachments, remindAt) =>
                  schedule(at, { ...place, content, files, attachments, remindAt })
                }
                onEditLast={editLast}
                onRecord={setRecording}
                onFilm={(film) =>
                  tellWhileFilming(
                    { channelId: place.channelId, threadId: place.parentId },
                    { id: userId, name: ownName },
                    film,
                  )
                }
                onCommand={obey}
              />
            )}
            <TypingLine names={namesOf(typing)} recording={namesOf(recording)} filming={namesOf(filming)} />
          </div>
        )}
        {isPlanning && <PlanMeeting channel={scope.channel} people={scope.people} onClose={() => setPlanning(false)} />}
        {isOver && (
          <div className="pointer-events-none absolute inset-2 flex flex-col items-center justify-center gap-2 rounded-lg border-2 border-dashed border-primary bg-primary-soft text-lg font-medium text-primary-text">
            <Upload size={28} aria-hidden />
            {t('message.dropFilesToUpload', 'Drop files to upload')}
          </div>
        )}
      </div>
    </ConversationContext>
  )
}
