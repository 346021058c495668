/*
 * Decides what Mail shows: the open mailbox, a skeleton, an error, or the invitation to make a
 * first mailbox. MailClient settles which mailbox is meant and handles a request to compose;
 * Client then draws list, reader and side panel for that one mailbox. What is open comes from
 * useMailPlace, and opening, closing and searching go back through its go function, so list,
 * reader and shortcuts follow the same place. Client reads the rows with the same arguments as
 * MailList does, which lets it step to neighbours, read ahead and know the state of the opened
 * row.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { MailPlus, Pencil } from 'lucide-react'
import { useEffect, useEffectEvent, useMemo, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useContactEnrichment } from '~/modules/mail/services/useContactEnrichment'
import { writeMail } from '~/shared/mail/writeMail'
import { usePageActions } from '~/shared/nav/pageActions'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Resizable } from '~/shared/ui/Resizable'
import { useIsMobile, useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { typeAhead } from '~/shared/writing/typeAhead'
import { conversationQuery, messagesOf } from '~/modules/mail/services/conversation'
import { mailFoldersQuery } from '~/modules/mail/services/mailFolders'
import { Answers } from './Answers'
import { ConversationBar } from './ConversationBar'
import { ConversationSkeleton } from './ConversationSkeleton'
import { GettingStarted } from './GettingStarted'
import { MailList, useMailRows } from './MailList'
import { MailListHeader } from './MailListHeader'
import { MailListSkeleton } from './MailListSkeleton'
import { MailPanel } from './MailPanel'
import { MailReader } from './MailReader'
import { NotConnected } from './NotConnected'
import { useAnswers } from './useAnswers'
import { useMailActions } from './useMailActions'
import { useMailPanel } from './useMailPanel'
import { useMailPlace, type MailPlace } from './useMailPlace'
import { useMailRealtime } from './useMailRealtime'
import { useMailSteps, useReadAhead, useReadMark } from './useMailSteps'
import { useMailShortcuts } from './useMailShortcuts'
import { useViewNames } from './useViewNames'

/**
 * Kept apart from promptPart so that the early load below and the drawing of the reader ask for
 * the same module, which is then fetched once.
 */
const loadConversation = () => import('./ConversationView').then((file) => file.ConversationView)
const ConversationView = promptPart(loadConversation, <ConversationSkeleton />)
const NewMailboxDialog = promptPart(() => import('./NewMailboxDialog').then((file) => file.NewMailboxDialog))
const TogetherLine = promptPart(() => import('~/modules/mail/together/TogetherLine').then((file) => file.TogetherLine))
const WaitingMails = promptPart(() => import('~/modules/mail/writing/WaitingMails').then((file) => file.WaitingMails))
const ShortcutHelp = promptPart(() => import('./ShortcutHelp').then((file) => file.ShortcutHelp))

const narrowest = 280
const widest = 560
/**
 * Stands for "no width chosen yet"; being falsy, it gives way to the default width further down.
 */
const noWidth = 0
/** The list comes first. */
const untilQuiet = 1500

/** List and reader of a mailbox. */
export function MailClient() {
  const { t } = useTranslation('comms')
  const place = useMailPlace()
  const { mailboxes, mailbox, go, isComposing } = place
  const [isMaking, setMaking] = useState(false)
  // An effect event, so it sees the current mailbox without making the effect below run again
  // whenever the mailbox changes. Clearing compose in the address keeps the same request from
  // opening a second message.
  const compose = useEffectEvent(() => {
    writeMail({ mailboxId: mailbox?.id })
    go({ compose: undefined }, true)
  })
  // Messages and answers open at once, also where the connection has gone meanwhile.
  useEffect(() => {
    const load = () => [
      loadConversation(),
      import('~/modules/mail/writing/OpenMail'),
      import('~/shared/writing/TextEditor'),
      import('~/shared/writing/composer/FormatRow'),
    ]
    // Waits 1.5 seconds so these parts don't compete with the first drawing of the page. A failed
    // load is swallowed here because it is only a head start.
    const timer = setTimeout(() => void Promise.all(load()).catch(() => undefined), untilQuiet)
    return () => clearTimeout(timer)
  }, [])
  // Composing waits until the mailboxes have loaded or failed; before that mailbox could still be
  // undefined, and the message would start without its sender.
  const canCompose = isComposing && !mailboxes.isPending
  useEffect(() => {
    if (canCompose) compose()
  }, [canCompose])
  // Comes before the checks on loading, so a known mailbox is shown whatever state its query is
  // in. The key builds Client anew for another mailbox, so no state of the previous one is carried
  // over.
  if (mailbox) return <Client key={mailbox.id} place={place} mailboxId={mailbox.id} />
  // A query that is pending but paused, as without a connection, would show the skeleton for as
  // long as the pause lasts; it goes on to the error with its retry button instead.
  if (mailboxes.isPending && !mailboxes.isPaused) return <MailListSkeleton />
  // Asks for missing data and not for an error: when only a refresh fails, the mailboxes loaded
  // before still count.
  if (!mailboxes.data) {
    return (
      <ErrorState
        title={t('mailboxesFailed', 'Your mailboxes could not be loaded')}
        onRetry={() => void mailboxes.refetch()}
      />
    )
  }
  return (
    <div className="flex-1 overflow-y-auto">
      <GettingStarted onSetUpMailbox={() => setMaking(true)} />
      <EmptyState
        icon={MailPlus}
        title={t('noMailbox', 'No mailbox yet')}
        text={t('noMailboxText', 'Make one to write and receive email here.')}
        actions={
          <Button variant="primary" icon={MailPlus} onClick={() => setMaking(true)}>
            {t('newMailbox', 'New Mailbox')}
          </Button>
        }
      />
      {isMaking && <NewMailboxDialog onClose={() => setMaking(false)} onMade={(id) => go({ mailbox: id })} />}
    </div>
  )
}

function Client({ place, mailboxId }: { place: MailPlace; mailboxId: string }) {
  const { t } = useTranslation('comms')
  const queryClient = useQueryClient()
  const isMobile = useIsMobile()
  const isWide = useMatchMedia('(min-width: 80rem)')
  const { view, query, messageId, go, mailboxes } = place
  // In lower case, so whoever compares with these has to lower the other address too.
  const own = (mailboxes.data ?? []).map(({ email_address }) => email_address.toLowerCase())
  const actions = useMailActions(mailboxId)
  // An answer to all still goes to the team where the person answers for themselves.
  const mine = (mailboxes.data ?? []).flatMap(({ id, user_id, email_address }) =>
    user_id || id === mailboxId ? email_address : [],
  )
  // With a personal mailbox A and the teams B and C, neither of which has a user_id, opening B
  // makes mine A and B. C stays out, so it isn't taken for an address of the person answering.
  const answering = useAnswers(mine, place.mailbox?.may_write)
  const isTogether = place.mailbox?.is_together ?? false
  const panel = useMailPanel(isTogether)
  useMailRealtime(mailboxId)
  // The same query as in MailList, so both share one cache entry: pages loaded by scrolling there
  // also lengthen what can be stepped through here.
  const { rows } = useMailRows(mailboxId, place)
  // Whoever sends spam may go by the address of somebody else.
  const received = useMemo(() => rows.filter((row) => !row.is_outbound && row.folder !== 'spam'), [rows])
  useContactEnrichment(mailboxId, received)
  const { data: folders = [] } = useQuery(mailFoldersQuery(mailboxId))
  // The query needs an id even while nothing is open; enabled keeps it from being sent then.
  const { data: conversation } = useQuery({ ...conversationQuery(messageId ?? ''), enabled: messageId !== undefined })
  // Stays 0 until somebody drags the edge. Until then the list takes 384 pixels on a wide window
  // with the panel closed and 320 otherwise; a dragged width wins over both.
  const [width, setWidth] = usePersistedState('zorvex:mail-list-width', noWidth)
  const { resolveViewTitle } = useViewNames()
  const listName = resolveViewTitle(view, folders).label
  const title = query ? t('keys.search', 'Search') : listName
  usePageTitle(title)

  const { at, opened, step, leave, move, remove } = useMailSteps({ rows, conversation, place, actions })
  const { messages } = conversation ? messagesOf(conversation) : { messages: [] }
  const newest = messages.at(-1)
  /** Whoever thanks means what the other person said last. */
  const replyWith = (text: string) => {
    // Of received, sent, received, sent, the third is answered. Where everything was sent, the
    // newest message serves, and an empty conversation does nothing.
    const last = messages.findLast(({ is_outbound }) => !is_outbound) ?? newest
    if (last) answering.replyWith(last, text)
  }
  /** Whoever goes through their mail by keys answers a message that is still on its way, too. */
  const answer = async (how: 'reply' | 'replyAll' | 'forward') => {
    if (!messageId) return
    // Called before the wait, because the keys that matter are those pressed while the
    // conversation is still loading. What it returns is called only where no message is found to
    // answer.
    const forgetTyped = typeAhead()
    // Takes the conversation from the cache or fetches it. A failed fetch becomes null and so ends
    // in forgetTyped, not in an unhandled rejection.
    const found = await queryClient.ensureQueryData(conversationQuery(messageId)).catch(() => null)
    const last = found && messagesOf(found).messages.at(-1)
    if (last) answering[how](last)
    else forgetTyped()
  }
  const canArchive = opened && !opened.is_outbound && opened.folder !== 'archive'
  // From whatever has focus inside a row up to its li and down to the element that opens the mail;
  // nothing comes back when focus is outside the list.
  const focused = () => document.activeElement?.closest('li')?.querySelector<HTMLElement>('[data-mail]')
  const { showHelp, setShowHelp } = useMailShortcuts({
    next: () => step(1),
    previous: () => step(-1),
    // Does nothing while a message is open. Otherwise the focused row is clicked, or the first one
    // drawn if none has focus.
    open: () => (messageId ? undefined : (focused() ?? document.querySelector<HTMLElement>('[data-mail]'))?.click()),
    reply: () => void answer('reply'),
    replyAll: () => void answer('replyAll'),
    forward: () => void answer('forward'),
    archive: () => canArchive && move(actions.archive),
    delete: remove,
    spam: () => opened && !opened.is_outbound && opened.folder !== 'spam' && move(actions.spam),
    // A message without a known row counts as not starred, so the key then sets the star; the flag
    // below works the same way.
    star: () => messageId && actions.star([messageId], !opened?.is_starred),
    flag: () => messageId && actions.flag([messageId], !opened?.is_flagged),
    // Only a row known to be unread is marked read. A read row, or a message that isn't among the
    // loaded rows, gives false and is marked unread.
    toggleRead: () => messageId && actions.read([messageId], rows[at]?.is_read === false),
    // Clicks the row's own input, so the choice takes the same path as one made by pointer.
    // MailList draws only rows near the view, so an open message scrolled far away has nothing to
    // click.
    select: () =>
      (messageId ? document.querySelector(`[data-mail="${messageId}"]`) : focused())
        ?.closest('li')
        ?.querySelector('input')
        ?.click(),
    compose: () => writeMail({ mailboxId }),
    escape: () => messageId && go({ message: undefined }, true),
  })
  usePageActions([
    { label: t('newMessage', 'New message'), icon: Pencil, shortcut: 'C', onSelect: () => writeMail({ mailboxId }) },
  ])

  // Past the last loaded row the second id is undefined.
  useReadAhead(messageId, rows[at + 1]?.id)
  useReadMark(messageId, actions)

  // The key on MailList starts it afresh when view, search or its scope changes. Without it,
  // chosen rows, the active chip and the scroll position would carry over into a different list.
  const list = (
    <section aria-label={title} className="flex min-h-0 min-w-0 flex-1 flex-col bg-card [--ground:hsl(var(--card))]">
      <MailListHeader {...{ place, mailboxId, title, listName, actions }} />
      <WaitingMails mailboxId={mailboxId} />
      <MailList
        key={`${view} ${query} ${place.isWithin}`}
        mailboxId={mailboxId}
        place={place}
        actions={actions}
        onGone={leave}
        onOpen={(row) => (row.is_draft ? writeMail({ draftId: row.id }) : go({ message: row.id }))}
      >
        {!query && <GettingStarted />}
        {!query && (view === 'sent' || view === 'scheduled') && <NotConnected />}
      </MailList>
    </section>
  )
  // False while nothing is open, which the layout below relies on. The bar is drawn before the
  // conversation has arrived, so it has to cope without one. With 25 rows, at 0 allows only
  // stepping on and at 24 only stepping back.
  const reader = messageId !== undefined && (
    <MailReader
      bar={
        <ConversationBar
          id={messageId}
          conversation={conversation ?? undefined}
          folders={folders}
          actions={actions}
          onMove={move}
          onDelete={remove}
          onReply={replyWith}
          canAnswer={answering.canAnswer}
          onStep={step}
          canStep={{ back: at > 0, on: at < rows.length - 1 }}
          panel={panel}
          back={isMobile ? { label: title, onClick: () => go({ message: undefined }, true) } : undefined}
        />
      }
      foot={
        isMobile && newest && newest.folder !== 'scheduled' && <Answers isFoot message={newest} answering={answering} />
      }
      line={
        isTogether && conversation?.thread_id && <TogetherLine {...{ messageId, threadId: conversation.thread_id }} />
      }
    >
      <ConversationView messageId={messageId} own={own} actions={actions} answering={answering} />
    </MailReader>
  )
  // The list stays where it is, whatever is read beside it or, on phones, over it.
  return (
    <div className="flex min-h-0 flex-1">
      <div className={isMobile && reader ? 'hidden' : 'contents'}>
        <Resizable
          label={t('messageList', 'Message list')}
          width={width || (isWide && !panel.isOpen ? 384 : 320)}
          min={narrowest}
          max={widest}
          isAlone={!reader || isMobile}
          onChange={setWidth}
        >
          <div className={classes('flex min-h-0 flex-1 flex-col', reader && 'md:border-e')}>{list}</div>
        </Resizable>
      </div>
      {reader}
      {messageId && <MailPanel messageId={messageId} panel={panel} />}
      {showHelp && <ShortcutHelp onClose={() => setShowHelp(false)} />}
    </div>
  )
}
