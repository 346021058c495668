/*
 * Loads a conversation by the id of one of its messages and lays it out as one column: subject and
 * star, a line for older messages that are held back, the messages with colleagues' notes between
 * them, the answers and the drafts. The query passes through QueryView, which hands the result to
 * Messages; a result without a conversation becomes an empty state. Messages keeps which messages
 * are unfolded and whether the older ones are shown, and works out the rest on each render.
 * Opening the mail editor elsewhere hides the answers and drafts here, through the shared
 * `askedMail`.
 */
import { useQuery } from '@tanstack/react-query'
import { ChevronsUpDown, Pencil, Star } from 'lucide-react'
import { Fragment, useState } from 'react'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askedMail, writeMail } from '~/shared/mail/writeMail'
import { useObservable } from '~/shared/editor/observable'
import { Avatar } from '~/shared/ui/Avatar'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { conversationQuery, messagesOf, type Conversation, type Message } from '~/modules/mail/services/conversation'
import { Answers } from './Answers'
import { ConversationSkeleton } from './ConversationSkeleton'
import { useMailTime } from './MailTime'
import { useWriter } from './useWriter'
import { MessageView } from './MessageView'
import type { MailActions } from './useMailActions'
import type { Answering } from './useAnswers'

const InternalNotes = promptPart(() =>
  import('~/modules/mail/together/InternalNotes').then((file) => file.InternalNotes),
)

type Props = { messageId: string; own: string[]; actions: MailActions; answering: Answering }

/** A conversation with its newest message open, and the older ones folded. */
export function ConversationView({ messageId, own, actions, answering }: Props) {
  const { t } = useTranslation('comms')
  // Messages gets `messageId` as its key, so going to another message mounts it anew. Without the
  // key, the unfolded messages and the "show all" of the previous conversation would carry over.
  const conversation = useQuery(conversationQuery(messageId))
  return (
    <QueryView
      query={conversation}
      errorTitle={t('conversationFailed', 'The conversation could not be loaded')}
      skeleton={<ConversationSkeleton />}
    >
      {(found) =>
        found ? (
          <Messages key={messageId} conversation={found} own={own} actions={actions} answering={answering} />
        ) : (
          <EmptyState
            title={t('messageGone', 'This message can’t be found')}
            text={t('messageGoneText', 'It may have been deleted, or it is in a mailbox that you can’t open.')}
          />
        )
      }
    </QueryView>
  )
}

/**
 * Takes a conversation that has certainly loaded, so its state can start from the id of the
 * conversation without waiting for a query.
 */
function Messages({
  conversation,
  own,
  actions,
  answering,
}: { conversation: Conversation } & Omit<Props, 'messageId'>) {
  const { t } = useTranslation('comms')
  const { messages, drafts } = messagesOf(conversation)
  // The last entry counts as the newest, which relies on `messagesOf` giving the messages from old
  // to new. It is undefined when there are no messages, and then no answers are offered.
  const newest = messages.at(-1)
  // True while a mail is asked for, whichever one it is. Answers and drafts then step aside, so
  // that a draft can't be opened from here next to the one being written.
  const isWriting = useObservable(askedMail) !== undefined
  const isMobile = useIsMobile()
  // Whoever comes by a search wants to see what was found.
  const [opened, setOpened] = useState<ReadonlySet<string>>(() => new Set([conversation.id]))
  // Goes from false to true and has no way back but a fresh mount.
  const [isAllShown, showAll] = useState(false)
  // The newest message is open whatever the set holds. That is why it gets no `onFold` below:
  // taking it out of the set would change nothing.
  const isOpen = ({ id }: Message) => id === newest?.id || opened.has(id)
  // Works on a copy, because React compares state by reference and would skip the redraw if the
  // same set came back. `delete` tells whether the id was there: if so it is now folded, if not it
  // is added and thereby open.
  const toggle = ({ id }: Message) => {
    const next = new Set(opened)
    if (!next.delete(id)) next.add(id)
    setOpened(next)
  }
  /** The oldest ones wait behind one line, as far as none of them is open. */
  const firstOpen = messages.findIndex(isOpen)
  // At least the last two messages stay visible. With 6 messages and just the newest open,
  // `firstOpen` is 5 and 4 are hidden; if the third is open too, `firstOpen` is 2 and the 2 before
  // it are hidden. With fewer than two messages, or none, the result is negative and the next line
  // turns it into 0.
  const hiddenCount = isAllShown ? 0 : Math.min(firstOpen, messages.length - 2)
  // A single hidden message would take a line to announce and save none, so it is shown. With 3
  // messages and just the newest open the count is min(2, 1) = 1, which becomes 0.
  const hidden = hiddenCount > 1 ? hiddenCount : 0
  // The star belongs to the message by which the conversation was found, the same id that the
  // button passes on, and not to the newest one.
  const { is_starred } = conversation
  /** What colleagues said meanwhile stands between the messages. */
  const notesBefore = (next?: Message, last?: Message) => {
    // A note goes after `last` and before `next`, with the start included and the end not. For
    // messages at 09:00 and 11:00, a note from exactly 09:00 stands after the first and one from
    // 11:00 after the second, so none appears twice. A missing bound leaves that side open: the
    // call before the first visible message also gathers the notes from between the hidden ones.
    // The times are compared as text, which needs them in one common format.
    const meanwhile = (conversation.mail_threads?.mail_internal_notes ?? [])
      .filter(({ created_at: at }) => (!last || at >= last.received_at) && (!next || at < next.received_at))
      .toSorted((a, b) => a.created_at.localeCompare(b.created_at))
    // Gives false when there is nothing to show, which React renders as nothing.
    return meanwhile.length > 0 && <InternalNotes messageId={conversation.id} notes={meanwhile} />
  }
  return (
    <>
      <div className="flex items-center gap-3 px-4 pt-4 pb-3 md:px-6">
        <h2 className="heading min-w-0 flex-1 text-xl wrap-anywhere">
          {conversation.mail_threads?.subject || conversation.subject || t('noSubject', '(no subject)')}
        </h2>
        <span className={classes('contents', is_starred && '[&_svg]:fill-current [&_svg]:text-amber')}>
          <IconButton
            icon={Star}
            size="sm"
            label={is_starred ? t('unstar', 'Remove star') : t('star', 'Star')}
            shortcut="S"
            aria-pressed={is_starred}
            onClick={() => actions.star([conversation.id], !is_starred)}
          />
        </span>
      </div>
      {hidden > 0 && (
        <button
          type="button"
          onClick={() => showAll(true)}
          className="ring-inset-focus flex h-9 w-full items-center gap-3 border-t px-4 text-sm text-muted-foreground hover:bg-hover md:px-6 pointer-coarse:h-11"
        >
          <span className="flex w-6 justify-center">
            <ChevronsUpDown size={14} aria-hidden />
          </span>
          {t('earlier', '{{count}} earlier messages', { count: hidden })}
        </button>
      )}
      {notesBefore(messages[hidden])}
      {messages.slice(hidden).map((message, index, shown) => (
        <Fragment key={message.id}>
          {isOpen(message) ? (
            <MessageView
              message={message}
              own={own}
              answering={answering}
              onFold={message === newest ? undefined : () => toggle(message)}
            />
          ) : (
            <FoldedMessage message={message} onOpen={() => toggle(message)} />
          )}
          {notesBefore(shown[index + 1], message)}
        </Fragment>
      ))}
      {!isMobile && !isWriting && newest && newest.folder !== 'scheduled' && (
        <Answers message={newest} answering={answering} />
      )}
      {(isWriting ? [] : drafts).map((draft) => (
        <button
          key={draft.id}
          type="button"
          onClick={() => writeMail({ draftId: draft.id })}
          className="ring-inset-focus flex h-11 w-full items-center gap-3 border-t px-4 text-start text-sm hover:bg-hover md:px-6"
        >
          <span className="flex w-6 justify-center text-subtle-foreground">
            <Pencil size={14} aria-hidden />
          </span>
          <span className="shrink-0 font-medium text-amber-text">{t('draft', 'Draft')}</span>
          <span className="min-w-0 flex-1 truncate-name text-muted-foreground">{draft.body_preview}</span>
        </button>
      ))}
    </>
  )
}

/**
 * The closed form of a message, one line high. A press on it adds the message to the opened ones
 * in Messages, which then draws the full view in its place.
 */
function FoldedMessage({ message, onOpen }: { message: Message; onOpen: () => void }) {
  const timeOf = useMailTime()
  const { name, face, url } = useWriter()(message)
  return (
    <button
      type="button"
      aria-expanded={false}
      onClick={onOpen}
      className="ring-inset-focus flex h-11 w-full items-center gap-3 border-t px-4 text-start text-sm hover:bg-hover md:px-6"
    >
      <Avatar name={face} url={url} size={24} />
      <span className={classes('shrink-0 font-medium', !message.is_read && 'font-semibold')}>{name}</span>
      <span className="min-w-0 flex-1 truncate-name text-muted-foreground">{message.body_preview}</span>
      <time dateTime={message.received_at} className="tnum shrink-0 text-xs text-subtle-foreground">
        {timeOf(message.received_at)}
      </time>
    </button>
  )
}
