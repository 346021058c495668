import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { keepBody, refreshMail } from '~/modules/mail/services/mailQueries'
import { useMomentEntries } from '~/shared/moments/useMomentEntries'
import { askedMail, type AskedMail } from '~/modules/mail/services/writeMail'
import { registerSaver } from '~/packages/core/boot/openWork'
import { withQuote } from '~/packages/core/mail/quoteBlock'
import { splitSignature } from '~/packages/core/mail/signatureBlock'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { htmlToText } from '~/shared/markup/htmlToText'
import { ownMailboxesQuery } from '~/shared/signatures/signaturesData'
import { useMailSignature } from '~/shared/signatures/useMailSignature'
import { showToast } from '~/shared/ui/showToast'
import type { ComposedMail } from '~/shared/writing/composer/composedMail'
import { EmailComposer } from '~/shared/writing/EmailComposer'
import { attachForwarded, ownTextOf, type MailStart } from './draftsData'
import { FromRow } from './FromRow'
import { closeMail, forgetMail, keepMail, keptMail, placeOf, type KeptMail } from './keptMails'
import { NoMailbox } from './NoMailbox'
import { polishText } from './polishText'
import { useDraftFiles } from './useDraftFiles'
import { useDraftSaver } from './useDraftSaver'
import { useMailContacts } from '~/modules/growth/services/useMailContacts'

const polish = { modes: ['edit' as const], run: polishText }

/** The mail that is being written, with all that keeping and sending it needs. */
export function MailWriter({ asked, start }: { asked: AskedMail; start: MailStart }) {
  const { t, i18n } = useTranslation('writing')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const refresh = useTableRefresh()
  const { workspaceId, name, to = '' } = asked
  const { draftId, quote, contactId, dealId, inReplyTo } = start
  const { data: mailboxes } = useQuery(ownMailboxesQuery(workspaceId))
  const [chosenId, setChosenId] = useState(start.mailboxId)
  const mailbox = mailboxes?.find(({ id }) => id === chosenId) ?? mailboxes?.[0]
  const signature = useMailSignature(workspaceId, mailbox, Boolean(inReplyTo))
  const people = useMailContacts(workspaceId)
  const { entriesFor, dialog } = useMomentEntries()
  /** The same mail tried again is the same request. */
  const request = useRef({ id: '', mail: '' })
  const written = useRef<KeptMail>(undefined)
  const { saver, saved } = useDraftSaver(asked, start)
  const keepDraft = async () => {
    const mail = written.current
    if (mail && !keptMail(asked)) keepMail(asked, mail)
    if (mail) saver.change(mail)
    await saver.flush()
  }
  const { files, add, whenStored } = useDraftFiles({ draftId, workspaceId }, start.files, keepDraft)

  const isUploading = files.items.some((file) => file.isUploading)
  useEffect(() => {
    if (!isUploading) return
    const hold = (event: BeforeUnloadEvent) => event.preventDefault()
    window.addEventListener('beforeunload', hold)
    return () => window.removeEventListener('beforeunload', hold)
  }, [isUploading])
  const saveAll = useEffectEvent(async () => {
    await whenStored()
    await saver.flush()
  })
  useEffect(() => registerSaver(() => saveAll()), [])

  // Closed, or another one was begun: what was written stays, and is one click away.
  const leave = useEffectEvent(() => {
    void saver.flush().then(
      () => refreshMail(queryClient),
      () => undefined,
    )
    const next = askedMail.get()
    if (!keptMail(asked) || (next && placeOf(next) === placeOf(asked))) return
    showToast({
      kind: 'info',
      title: t('composer.kept', 'Your email is kept'),
      action: { label: t('composer.reopen', 'Open'), onClick: () => askedMail.set(asked) },
    })
  })
  useEffect(() => () => leave(), [])

  const forward = useEffectEvent(async () => {
    if (!asked.forwards || start.isBegun) return
    try {
      await keepDraft()
      add(await attachForwarded(asked.forwards, draftId))
    } catch {
      showToast({ kind: 'error', title: t('files.notForwarded', 'The files of this mail could not be attached') })
    }
  })
  const isReady = mailboxes !== undefined
  useEffect(() => {
    if (isReady) void forward()
  }, [isReady])

  const keep = (next: ComposedMail & { mailboxId?: string }) => {
    // The signature is put together anew when the mail is opened again; only that it was removed is kept.
    const isSigned = splitSignature(next.bodyHtml).signature !== ''
    const isUnsigned = !isSigned && (signature.html ? true : start.isUnsigned)
    const mail: KeptMail = { ...next, bodyHtml: withQuote(next.bodyHtml, quote), isUnsigned, draftId }
    const before = written.current
    written.current = mail
    const hasWords = htmlToText(splitSignature(next.bodyHtml).body) !== ''
    const isTouched =
      mail.subject !== (asked.subject ?? '') || mail.to.join(', ') !== to || mail.cc.join(', ') !== (asked.cc ?? '')
    const isKept = hasWords || isTouched || mail.bcc.length > 0 || files.items.length > 0
    if (!isKept) return start.isBegun ? undefined : forgetMail(asked)
    // What opens as it was stored is no change, nor is a signature that arrives before anything was.
    const wordsOf = (one: KeptMail) => {
      const bodyHtml = saved ? one.bodyHtml : splitSignature(one.bodyHtml).body
      return JSON.stringify({ ...one, bodyHtml, isSaved: undefined })
    }
    const isSame = before ? wordsOf(before) === wordsOf(mail) : start.isBegun && !start.isUnsaved
    if (isSame && keptMail(asked)) return
    keepMail(asked, { ...mail, isSaved: isSame })
    if (!isSame) saver.change(mail)
  }
  const end = () => {
    forgetMail(asked)
    askedMail.set(undefined)
  }
  const discard = async () => {
    const mail = written.current
    await saver.end()
    end()
    const moveTo = (folder: string) =>
      backendClient.rpc('change_mail', { p_ids: [draftId], p_changes: { folder }, p_whole: false })
    const { error } = await moveTo('trash')
    if (error && onlineMonitor.online)
      return showToast({ kind: 'error', title: t('composer.notDiscarded', 'The draft could not be thrown away') })
    await refreshMail(queryClient)
    showToast({
      title: t('composer.discarded', 'Email discarded'),
      action: {
        label: t('common:undo', 'Undo'),
        onClick: async () => {
          await moveTo('drafts')
          if (mail) keepMail(asked, mail)
          askedMail.set({ ...asked, id: crypto.randomUUID() })
        },
      },
    })
  }
  const send = async (mail: ComposedMail, at?: Date) => {
    if (!onlineMonitor.online) {
      throw new Error(t('composer.offline', 'You are offline. What you typed is still here'))
    }
    await whenStored()
    await saver.end()
    const attachments = files.items.map(({ id }) => id)
    const content = JSON.stringify([mail, mailbox?.id, attachments, at])
    if (request.current.mail !== content) request.current = { id: crypto.randomUUID(), mail: content }
    const bodyHtml = withQuote(mail.bodyHtml, quote)
    let answer: { id: string; bodyHtml: string; isWaiting?: boolean }
    try {
      answer = await callFunction('mail-send', {
        ...mail,
        bodyHtml,
        workspaceId,
        mailboxId: mailbox?.id,
        requestId: request.current.id,
        // What is forwarded without a word speaks for itself.
        bodyText: ownTextOf(bodyHtml) || htmlToText(quote),
        replyTo: signature.replyTo,
        record: { contactId, dealId },
        attachments,
        draftId,
        inReplyToHeader: inReplyTo ?? undefined,
        scheduledAt: at?.toISOString(),
      })
    } catch (error) {
      saver.goOn()
      throw error
    }
    keepBody(queryClient, answer.id, answer.bodyHtml)
    end()
    const time = at?.toLocaleString(i18n.language, { weekday: 'long', hour: 'numeric', minute: '2-digit' })
    if (time) showToast({ title: t('composer.scheduled', 'Goes out on {{time}}', { time }) })
    else if (answer.isWaiting)
      showToast({
        kind: 'info',
        title: t('composer.waits', 'Your email waits in the outbox'),
        text: t('composer.waitsText', 'No mail server is connected yet.'),
        action: {
          label: t('composer.openSent', 'Open it'),
          onClick: () => void navigate(`/intelligence/mail?view=sent&message=${answer.id}`),
        },
      })
    else showToast({ title: t('composer.emailSent', 'Email sent') })
    await Promise.all([refreshMail(queryClient), refresh('hub_crm_activities')])
  }
  const stateWords = () => {
    if (isUploading) return t('composer.saving', 'Saving…')
    if (!saved) return undefined
    if (saved.name === 'unsaved') return t('composer.keptHere', 'Kept on this device')
    if (saved.name === 'saving') return t('composer.saving', 'Saving…')
    const time = saved.at.toLocaleTimeString(i18n.language, { timeStyle: 'short' })
    return t('composer.saved', 'Draft saved {{time}}', { time })
  }
  return (
    <>
      <EmailComposer
        open
        onClose={() => {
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
        files={mailbox && files}
        title={inReplyTo ? t('composer.reply', 'Reply') : undefined}
        status={stateWords()}
        below={quote && <Quote html={quote} />}
        aiAssist={polish}
        onChange={(mail) => keep({ ...mail, mailboxId: chosenId })}
        onDiscard={() => void discard()}
        from={
          mailboxes &&
          mailboxes.length > 1 && (
            <FromRow
              mailboxes={mailboxes}
              value={mailbox?.id}
              onChange={(mailboxId) => {
                setChosenId(mailboxId)
                const mail = written.current
                if (!mail) return
                written.current = { ...mail, mailboxId }
                if (keptMail(asked)) keepMail(asked, written.current)
                saver.change(written.current)
              }}
            />
          )
        }
        note={mailboxes?.length === 0 && <NoMailbox />}
      />
      {dialog}
    </>
  )
}

/** What is answered or forwarded goes along, and need not be in the way. */
function Quote({ html }: { html: string }) {
  const { t } = useTranslation('writing')
  return (
    <details className="mt-3 text-sm text-muted-foreground">
      <summary className="w-fit cursor-pointer rounded-sm bg-muted px-2 text-xs">
        {t('composer.showQuote', 'Show what goes along')}
      </summary>
      <p className="mt-2 border-s-2 ps-3 wrap-anywhere whitespace-pre-line">{htmlToText(html)}</p>
    </details>
  )
}
