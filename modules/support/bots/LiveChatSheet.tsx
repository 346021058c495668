import { Bot, Hand, Mail, SendHorizontal } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { Link } from 'react-router'
import { contactAddress } from '~/modules/growth/services/contact'
import { writeMail } from '~/modules/mail/services/writeMail'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { Sheet } from '~/shared/ui/Sheet'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Textarea } from '~/shared/ui/Textarea'
import { useNow } from '~/shared/ui/useNow'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { holderOf, isUnseen, linesOf, readClock, type LiveChat, type SaidLine } from './bots'
import { useChatState, visitorName } from './LiveChats'
import { useLiveChat } from './webchatData'

/** What a visitor and the AI have said, and where a colleague goes on in its place. */
export function LiveChatSheet({ chat, onClose }: { chat: LiveChat; onClose: () => void }) {
  const { t } = useTranslation('bots')
  const userId = useUserId()
  const { canAccess } = useModuleAccess()
  const { takeOver, resume } = useLiveChat(chat.id)
  const { tone, words } = useChatState()(chat)
  const now = useNow()
  const isMine = holderOf(chat)?.id === userId
  const mayAnswer = canAccess('support', 'contribute') || canAccess('crm', 'contribute')
  return (
    <Sheet
      isModal={false}
      title={visitorName(chat, t('visitor', 'Visitor'))}
      onClose={onClose}
      footer={
        mayAnswer &&
        (isMine ? (
          <ReplyField chatId={chat.id} />
        ) : (
          <Button variant="primary" icon={Hand} loading={takeOver.isPending} onClick={() => takeOver.mutate()}>
            {t('takeOver', 'Take over')}
          </Button>
        ))
      }
    >
      <div className="flex items-center gap-3 border-b px-4 py-2 text-sm">
        <StatusBadge status="open" variant={tone} label={words} />
        {chat.contact && (
          <Link to={contactAddress(chat.contact.id)} className="text-primary-text hover:underline">
            {t('openContact', 'Open contact')}
          </Link>
        )}
        <span className="flex-1" />
        {isMine && (
          <Button size="sm" icon={Bot} loading={resume.isPending} onClick={() => resume.mutate()}>
            {t('handBack', 'Hand back to the AI')}
          </Button>
        )}
      </div>
      <Said lines={linesOf(chat.transcript)} />
      {isUnseen(chat, now) && (
        <div className="flex items-center gap-3 px-4 pb-4 text-sm text-muted-foreground">
          <p className="flex-1">{t('unseen', 'The visitor left without seeing your answer')}</p>
          {chat.contact && chat.from_number && (
            <Button
              size="sm"
              icon={Mail}
              onClick={() => writeMail({ to: chat.from_number ?? '', contactId: chat.contact?.id })}
            >
              {t('writeMail', 'Write an email')}
            </Button>
          )}
        </div>
      )}
    </Sheet>
  )
}

function Said({ lines }: { lines: SaidLine[] }) {
  const { t, i18n } = useTranslation('bots')
  const end = useRef<HTMLLIElement>(null)
  useEffect(() => {
    end.current?.scrollIntoView({ block: 'end' })
  }, [lines.length])
  const names = { Visitor: t('visitor', 'Visitor'), AI: t('byAi', 'AI'), Agent: t('team', 'Your team') }
  return (
    <ol aria-live="polite" className="grid gap-3 p-4">
      {lines.map(({ speaker, clock, text }, index) => (
        <li
          key={`${clock} ${index}`}
          ref={index === lines.length - 1 ? end : undefined}
          className={classes('max-w-[85%] text-sm', speaker !== 'Visitor' && 'justify-self-end')}
        >
          <p className="mb-1 text-xs text-muted-foreground">
            {names[speaker]} · <span className="tnum">{readClock(clock, i18n.language)}</span>
          </p>
          <p
            className={classes(
              'rounded-lg px-3 py-2 wrap-anywhere whitespace-pre-line',
              speaker === 'Visitor' ? 'bg-muted' : speaker === 'AI' ? 'bg-purple-soft' : 'bg-primary-soft',
            )}
          >
            {text}
          </p>
        </li>
      ))}
    </ol>
  )
}

/** What was typed stays until it has arrived. */
function ReplyField({ chatId }: { chatId: string }) {
  const { t } = useTranslation('bots')
  const { reply } = useLiveChat(chatId)
  const [draft, setDraft, forget] = usePersistedState(`zorvex:chat-reply:${useUserId()}:${chatId}`, '')
  const send = () => {
    const text = draft.trim()
    if (text && !reply.isPending) reply.mutate(text, { onSuccess: forget })
  }
  return (
    <form
      className="flex w-full items-end gap-2"
      onSubmit={(event) => {
        event.preventDefault()
        send()
      }}
    >
      <div className="min-w-0 flex-1">
        <Textarea
          hideLabel
          rows={2}
          label={t('reply', 'Reply')}
          placeholder={t('replyHint', 'Write to the visitor')}
          maxLength={4000}
          value={draft}
          onChange={setDraft}
          onKeyDown={(event) => {
            if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
            event.preventDefault()
            send()
          }}
        />
      </div>
      <Button type="submit" variant="primary" icon={SendHorizontal} loading={reply.isPending} disabled={!draft.trim()}>
        {t('send', 'Send')}
      </Button>
    </form>
  )
}
