import { useQueryClient } from '@tanstack/react-query'
import { useRef } from 'react'
import { useNavigate } from 'react-router'
import { keepBody, refreshMail } from '~/modules/mail/services/mailQueries'
import { askedMail, type AskedMail } from '~/shared/mail/writeMail'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { withQuote } from '~/packages/core/mail/quoteBlock'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { queueWrite, writeRow } from '~/packages/core/offline/writeQueue'
import { callFunction } from '~/packages/db/callFunction'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { textOf } from '~/packages/core/markup/textOf'
import type { OwnMailbox } from '~/shared/signatures/signaturesData'
import { showToast } from '~/shared/ui/showToast'
import type { ComposedFile, ComposedMail } from '~/shared/writing/composer/composedMail'
import { contentAtStart, contentOf, ownTextOf, type MailStart } from './draftsData'
import { keepMail } from './keptMails'
import { isDraftWaiting, whenQueuedFilesAreStored } from './queuedFiles'
import type { KeptWriting } from './useKeptMail'
import { queueMail } from './waitingMails'

type Options = { asked: AskedMail; start: MailStart; kept: KeptWriting; mailbox?: OwnMailbox; replyTo?: string }

/** The two ends of a mail: it is sent, or thrown away. */
export function useMailEnd({ asked, start, kept, mailbox, replyTo }: Options) {
  const { t, i18n } = useTranslation('writing')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const refresh = useTableRefresh()
  const { draftId, quote, contactId, dealId, inReplyTo } = start
  const keyOf = (content: string, mailboxId = '', at?: Date) => JSON.stringify([content, mailboxId, at])
  /** The same mail tried again is the same request, also where it has waited for a connection since. */
  const request = useRef({
    id: start.requestId ?? '',
    mail: start.requestId ? keyOf(contentAtStart(start), start.mailboxId) : '',
  })
  const discard = async () => {
    const mail = kept.current()
    await kept.saver.end()
    kept.end()
    const moveTo = async (folder: string) => {
      const values = { p_ids: [draftId], p_changes: { folder }, p_whole: false }
      const label = mail?.subject || t('composer.new', 'New email')
      const change = { kind: 'call', resource: 'change_mail', label, madeId: draftId, values } as const
      // What waits to be stored would lie among the drafts again.
      await ((await isDraftWaiting(draftId)) ? queueWrite(change) : writeRow(change))
    }
    try {
      await moveTo('trash')
    } catch (error) {
      console.error('[mail] discard', error)
      return showToast({ kind: 'error', title: t('composer.notDiscarded', 'The draft could not be discarded') })
    }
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
  /** Without a connection the mail waits in this browser, with its files, and leaves by itself. */
  const wait = async (request: ReturnType<typeof requestOf>, items: ComposedFile[]) => {
    const files = items.map(({ id, name, size }) => ({ id, name, size }))
    await queueMail(request, { asked: { ...asked, quote: undefined }, files })
    kept.end()
    showToast({
      kind: 'info',
      title: t('composer.waitsForConnection', 'Your email waits for a connection'),
      text: t('composer.leavesByItself', 'It goes out by itself. Until then you find it above your email.'),
    })
  }
  const requestOf = (mail: ComposedMail, files: ComposedFile[], at?: Date) => {
    const mailboxId = mailbox?.id ?? ''
    const key = keyOf(contentOf(mail, files), mailboxId, at)
    if (request.current.mail !== key) request.current = { id: crypto.randomUUID(), mail: key }
    const bodyHtml = withQuote(mail.bodyHtml, quote)
    return {
      ...mail,
      bodyHtml,
      workspaceId: asked.workspaceId,
      mailboxId,
      requestId: request.current.id,
      // What is forwarded without a word speaks for itself.
      bodyText: ownTextOf(bodyHtml) || textOf(quote),
      replyTo,
      record: { contactId, dealId },
      attachments: files.map(({ id }) => id),
      draftId,
      inReplyToHeader: inReplyTo ?? undefined,
      scheduledAt: at?.toISOString(),
    }
  }
  const send = async (mail: ComposedMail, at?: Date) => {
    const goOn = (error: unknown) => {
      kept.saver.goOn()
      throw error
    }
    if (onlineMonitor.online) {
      await kept.whenKept()
      await whenQueuedFilesAreStored(draftId)
    }
    const files = await kept.whenKept()
    await kept.saver.end()
    const wanted = requestOf(mail, files, at)
    if (!onlineMonitor.online) return wait(wanted, files).catch(goOn)
    let answer: { id: string; bodyHtml: string; isWaiting?: boolean }
    try {
      answer = await callFunction('mail-send', wanted)
    } catch (error) {
      // Whether it has arrived is not known: the same request counts once.
      if (isNetworkFailure(error)) return wait(wanted, files).catch(goOn)
      return goOn(error)
    }
    keepBody(queryClient, answer.id, answer.bodyHtml)
    kept.end()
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
  return { send, discard }
}
