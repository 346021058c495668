import { MessageSquare, Paperclip, SendHorizontal, X } from 'lucide-react'
import { Suspense, useEffect, useRef, useState } from 'react'
import { callChat, type ShownMessage, useCallChat } from '~/modules/meetings/services/call/callChat'
import { useCall } from '~/modules/meetings/services/call/callState'
import { linkifyText } from '~/shared/markup/linkifyText'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { IconButton } from '~/shared/ui/IconButton'
import { Textarea } from '~/shared/ui/Textarea'
import { ChatAttachmentPreview } from '~/modules/meetings/services/chat/ChatAttachmentPreview'
import { MessageReactionChips, MessageReactionPicker } from './MessageReactions'
import { RoomPanel } from './RoomPanel'

// Guests have the signs of their own keyboard.
const EmojiButton = lazyPart(() => import('~/modules/chat/services/EmojiButton').then((file) => file.EmojiButton))

/** What people in the meeting write to each other. Whoever comes later reads all of it. */
export function MeetingChatPanel({ isOpen, onClose }: { isOpen: boolean; onClose: () => void }) {
  const { t } = useTranslation('meeting')
  const messages = useCallChat((chat) => chat.messages)
  const phase = useCallChat((chat) => chat.phase)
  const list = useRef<HTMLOListElement>(null)
  useEffect(() => {
    callChat.show(isOpen)
    return () => callChat.show(false)
  }, [isOpen])
  const count = messages.length
  useEffect(() => {
    list.current?.scrollTo({ top: list.current.scrollHeight })
  }, [count, isOpen])
  return (
    <RoomPanel title={t('meeting.chatTitle', 'Meeting chat')} {...{ isOpen, onClose }}>
      {phase === 'failed' ? (
        <ErrorState
          size="panel"
          title={t('meeting.chatFailed', 'The chat could not be loaded')}
          onRetry={callChat.read}
        />
      ) : count === 0 ? (
        <div className="min-h-0 flex-1">
          <EmptyState
            size="panel"
            icon={MessageSquare}
            title={t('meeting.chatEmpty', 'No messages yet')}
            text={t('meeting.chatUse', 'Everybody in the meeting reads them, also those who come later')}
          />
        </div>
      ) : (
        <ol ref={list} className="min-h-0 flex-1 overflow-y-auto px-4 pb-2">
          {messages.map((message, index) => (
            <Message key={message.id} message={message} isNext={messages[index - 1]?.personId === message.personId} />
          ))}
        </ol>
      )}
      <Writer />
    </RoomPanel>
  )
}

function Message({ message, isNext }: { message: ShownMessage; isNext: boolean }) {
  const { t, i18n } = useTranslation('meeting')
  const me = useCallChat((chat) => chat.me)
  const isOwn = message.personId === me
  const { senderName, content, attachments, files, state, createdAt } = message
  const react = (emoji: string) => void callChat.react(message, emoji)
  return (
    <li
      className={classes(
        'group/message relative flex flex-col',
        isNext ? 'pt-1' : 'pt-3',
        isOwn ? 'items-end' : 'items-start',
      )}
    >
      {!isNext && (
        <span className="flex gap-2 pb-0.5 text-xs text-muted-foreground">
          <span className="truncate font-medium">{isOwn ? t('you', 'You') : senderName}</span>
          <time dateTime={createdAt} className="tnum text-subtle-foreground">
            {new Date(createdAt).toLocaleTimeString(i18n.language, { timeStyle: 'short' })}
          </time>
        </span>
      )}
      <span className={classes('flex max-w-full items-center gap-1', !isOwn && 'flex-row-reverse')}>
        {!state && <MessageReactionPicker align={isOwn ? 'end' : 'start'} onPick={react} />}
        <span className="grid min-w-0 gap-1.5">
          {content && (
            <span
              className={classes(
                'rounded-lg px-3 py-1.5 text-sm wrap-anywhere whitespace-pre-wrap',
                isOwn ? 'bg-primary-soft' : 'bg-card',
                state && 'opacity-60',
              )}
            >
              {linkifyText(content, message.id)}
            </span>
          )}
          {attachments.map((attachment) => (
            <ChatAttachmentPreview key={attachment.url} attachment={attachment} />
          ))}
          {state &&
            files?.map(({ name }) => (
              <span key={name} className="truncate text-xs text-muted-foreground">
                {name}
              </span>
            ))}
        </span>
      </span>
      <MessageReactionChips
        reactions={message.reactions}
        selfUserId={me}
        onToggle={react}
        align={isOwn ? 'end' : 'start'}
      />
      {state === 'failed' && (
        <span role="alert" className="flex items-center gap-2 text-xs text-red-text">
          {t('meeting.chatNotSent', 'Not sent')}
          <Button size="xs" variant="link" onClick={() => callChat.sendAgain(message)}>
            {t('tryAgain', 'Try again')}
          </Button>
          <Button size="xs" variant="link" onClick={() => callChat.discard(message)}>
            {t('meeting.chatDiscard', 'Discard')}
          </Button>
        </span>
      )}
    </li>
  )
}

const largest = 50 * 1024 * 1024

function Writer() {
  const { t } = useTranslation('meeting')
  const isGuest = useCall((call) => call.isGuest)
  const [text, setText] = useState('')
  const [files, setFiles] = useState<File[]>([])
  const [isTooLarge, setTooLarge] = useState(false)
  const input = useRef<HTMLInputElement>(null)
  const add = (chosen: Iterable<File>) => {
    const all = [...chosen]
    setTooLarge(all.some(({ size }) => size > largest))
    setFiles([...files, ...all.filter(({ size }) => size <= largest)].slice(0, 10))
  }
  const send = () => {
    if (!text.trim() && files.length === 0) return
    callChat.write(text.trim(), files)
    setText('')
    setFiles([])
  }
  return (
    <div
      className="shrink-0 border-t p-3"
      onDragOver={(event) => event.preventDefault()}
      onDrop={(event) => {
        event.preventDefault()
        add(event.dataTransfer.files)
      }}
    >
      {files.length > 0 && (
        <ul className="mb-2 flex flex-wrap gap-1.5">
          {files.map((file, index) => (
            <li
              key={`${file.name} ${index}`}
              className="flex max-w-full items-center gap-1 rounded-sm bg-card ps-2 text-xs"
            >
              <span className="truncate">{file.name}</span>
              <IconButton
                icon={X}
                size="xs"
                label={t('meeting.chatRemoveFile', 'Remove {{name}}', { name: file.name })}
                onClick={() => setFiles(files.filter((one) => one !== file))}
              />
            </li>
          ))}
        </ul>
      )}
      {isTooLarge && (
        <p role="alert" className="mb-2 text-xs text-red-text">
          {t('meeting.chatTooLarge', 'Files may have up to 50 MB')}
        </p>
      )}
      <Textarea
        label={t('meeting.chatMessage', 'Message')}
        hideLabel
        placeholder={t('meeting.chatPlaceholder', 'Message everybody here')}
        rows={1}
        maxLength={4000}
        value={text}
        onChange={setText}
        onPaste={(event) => add(event.clipboardData.files)}
        onKeyDown={(event) => {
          if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
          event.preventDefault()
          send()
        }}
      />
      <div className="mt-1.5 flex items-center gap-0.5">
        <input
          ref={input}
          type="file"
          aria-label={t('meeting.chatAttach', 'Add files')}
          multiple
          hidden
          onChange={({ currentTarget }) => {
            add(currentTarget.files ?? [])
            currentTarget.value = ''
          }}
        />
        <IconButton
          icon={Paperclip}
          size="sm"
          label={t('meeting.chatAttach', 'Add files')}
          onClick={() => input.current?.click()}
        />
        {!isGuest && (
          <Suspense fallback={null}>
            <EmojiButton label={t('meeting.chatEmoji', 'Emoji')} onChoose={(sign) => setText(text + sign)} />
          </Suspense>
        )}
        <span className="flex-1" />
        <IconButton
          icon={SendHorizontal}
          size="sm"
          label={t('meeting.chatSend', 'Send')}
          disabled={!text.trim() && files.length === 0}
          onClick={send}
        />
      </div>
    </div>
  )
}
