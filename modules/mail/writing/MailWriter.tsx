/*
 * Joins the composer with the hooks that keep, sign, send and discard a mail. The opening content
 * comes from start and is passed as defaults; from then on each change flows from the composer
 * into useKeptMail. useMailEnd receives that same kept object, together with the mailbox and the
 * reply address of the signature. The chosen mailbox ties these together, and without one there is
 * neither sending nor attaching.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import { useMailContacts } from '~/shared/customers/useMailContacts'
import { askedMail, type AskedMail } from '~/shared/mail/writeMail'
import { promptPart } from '~/packages/core/boot/promptPart'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { useOnline } from '~/packages/core/offline/useOnline'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useMomentEntries } from '~/shared/moments/useMomentEntries'
import { ownMailboxesQuery, writingMailboxes } from '~/shared/signatures/signaturesData'
import { useMailSignature } from '~/shared/signatures/useMailSignature'
import { showToast } from '~/shared/ui/showToast'
import { EmailComposer } from '~/shared/writing/EmailComposer'
import type { MailStart } from './draftsData'
import { FromRow } from './FromRow'
import { closeMail } from './keptMails'
import { NoMailbox } from './NoMailbox'
import { useKeptMail } from './useKeptMail'
import { useMailEnd } from './useMailEnd'
import { useMailTemplates } from './useMailTemplates'
import { useWritingHelp } from './useWritingHelp'

const QuotedMail = promptPart(() => import('~/modules/mail/reading/QuotedMail').then((file) => file.QuotedMail))

/** The mail that is being written, with all that keeping and sending it needs. */
export function MailWriter({ asked, start }: { asked: AskedMail; start: MailStart }) {
  const { t, i18n } = useTranslation('writing')
  const { workspaceId, name, to = '' } = asked
  const { quote, inReplyTo } = start
  // Undefined while loading, and empty where the person has no mailbox to write from. The two are
  // kept apart below: the hint about a missing mailbox appears only for the empty list.
  const { data: mailboxes } = useQuery({ ...ownMailboxesQuery(workspaceId), select: writingMailboxes })
  const [chosenId, setChosenId] = useState(start.mailboxId)
  // A chosen id that is not in the list falls back to the first mailbox: 'c' with only a and b
  // gives a. The fallback is not written to chosenId, so the chosen mailbox is used again should
  // it turn up in a later list.
  const mailbox = mailboxes?.find(({ id }) => id === chosenId) ?? mailboxes?.[0]
  const signature = useMailSignature(workspaceId, mailbox, Boolean(inReplyTo))
  const people = useMailContacts(workspaceId)
  const templates = useMailTemplates(workspaceId)
  const { entriesFor, dialog } = useMomentEntries()
  const kept = useKeptMail(asked, start, { signature: signature.html, mailbox })
  const { send, discard } = useMailEnd({ asked, start, kept, mailbox, replyTo: signature.replyTo })
  const writingHelp = useWritingHelp(asked, start)
  const hasMailbox = mailbox !== undefined
  const { flush } = kept.saver
  // What was written before there was a mailbox.
  useEffect(() => {
    // The dependency is a boolean, so changing from one mailbox to another does not by itself
    // flush again. The result is ignored here, and the catch keeps a failure from becoming an
    // unhandled rejection.
    if (hasMailbox) void flush().catch(() => undefined)
  }, [hasMailbox, flush])

  // An effect event, so the effect below uses the current kept object without depending on it. As
  // a dependency, a new object on a later render would start the copying again.
  const copyFiles = useEffectEvent(() => {
    kept.copyFiles().catch(() => {
      // They come along once there is a connection, at the latest when the mail is sent.
      if (!onlineMonitor.online) return
      showToast({ kind: 'error', title: t('files.notForwarded', 'The files of this email could not be attached') })
    })
  })
  const isOnline = useOnline()
  // Copying waits for the list of mailboxes and for a connection. Losing the connection turns this
  // false, and its return turns it true again, which runs the effect once more and gives files
  // that failed meanwhile another try.
  const isReady = mailboxes !== undefined && isOnline
  useEffect(() => {
    if (isReady) copyFiles()
  }, [isReady])

  // The first two names are dealt with before the time is read, since what remains is the saved
  // state with its moment in at. Saved at 14:05, it reads "Draft saved 2:05 PM" in American
  // English. Without a state there are no words at all.
  const stateWords = () => {
    if (!kept.state) return undefined
    if (kept.state.name === 'unsaved') return t('composer.keptHere', 'Kept on this device')
    if (kept.state.name === 'saving') return t('composer.saving', 'Saving…')
    const time = kept.state.at.toLocaleTimeString(i18n.language, { timeStyle: 'short' })
    return t('composer.saved', 'Draft saved {{time}}', { time })
  }
  return (
    <>
      <EmailComposer
        open
        onClose={() => {
          // Clearing askedMail is what takes the writer off the screen, because MailDock renders
          // it only while a mail is set. useThreadPresence watches the same value, so colleagues
          // also stop seeing this person as answering.
          closeMail()
          askedMail.set(undefined)
        }}
        contacts={name ? [{ email: to, name }, ...people.contacts] : people.contacts}
        onSearch={people.search}
        defaultTo={start.to}
        defaultCc={start.cc}
        defaultBcc={start.bcc}
        defaultSubject={start.subject}
        defaultBody={start.body}
        signature={start.isUnsigned ? undefined : signature.html}
        onRealSend={mailbox && send}
        later={(sendAt) =>
          entriesFor({
            title: t('composer.later', 'Send later'),
            action: t('composer.schedule', 'Schedule'),
            onChoose: sendAt,
          })
        }
        files={mailbox && kept.files}
        title={inReplyTo ? t('composer.reply', 'Reply') : undefined}
        status={stateWords()}
        below={quote && <Quote html={quote} />}
        aiAssist={writingHelp}
        templates={templates}
        onChange={(mail) => kept.keep({ ...mail, mailboxId: chosenId })}
        onDiscard={() => void discard()}
        from={
          mailboxes &&
          mailboxes.length > 1 && (
            <FromRow
              mailboxes={mailboxes}
              value={mailbox?.id}
              onChange={(mailboxId) => {
                // Both calls are needed. The state switches the address and the signature shown
                // here, while the kept mail has to be told separately, since picking a mailbox
                // happens outside the composer's own fields.
                setChosenId(mailboxId)
                kept.keepMailbox(mailboxId)
              }}
            />
          )
        }
        note={mailboxes?.length === 0 && ((fold) => <NoMailbox onLeave={fold} />)}
      />
      {dialog}
    </>
  )
}

/** What is answered or forwarded goes along, and need not be in the way. */
function Quote({ html }: { html: string }) {
  const { t } = useTranslation('writing')
  // Follows the details element, which opens and closes by itself and reports it through onToggle.
  // The quoted mail is rendered only while open, so a long one costs nothing until somebody wants
  // to see it.
  const [isOpen, setOpen] = useState(false)
  return (
    <details className="mt-3 text-sm" onToggle={(event) => setOpen(event.currentTarget.open)}>
      <summary className="mb-2 w-fit cursor-pointer list-none rounded-sm bg-muted px-2 text-xs text-muted-foreground [&::-webkit-details-marker]:hidden">
        {t('composer.showQuote', 'Show quoted text')}
      </summary>
      {isOpen && <QuotedMail html={html} />}
    </details>
  )
}
