import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef } from 'react'
import { refreshMail } from '~/modules/mail/services/mailQueries'
import { askedMail, type AskedMail } from '~/shared/mail/writeMail'
import { registerSaver } from '~/packages/core/boot/openWork'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { withQuote } from '~/packages/core/mail/quoteBlock'
import { splitSignature } from '~/packages/core/mail/signatureBlock'
import { textOf } from '~/packages/core/markup/textOf'
import type { OwnMailbox } from '~/shared/signatures/signaturesData'
import { showToast } from '~/shared/ui/showToast'
import type { ComposedFile, ComposedMail } from '~/shared/writing/composer/composedMail'
import { contentAtStart, contentOf, queueFile, type MailStart } from './draftsData'
import { forgetMail, keepMail, keptMail, placeOf, type KeptMail } from './keptMails'
import { useDraftFiles } from './useDraftFiles'
import { useDraftSaver } from './useDraftSaver'

/** Keeps a mail while it is written: in this browser with each key, and as a draft with its files. */
export function useKeptMail(
  asked: AskedMail,
  start: MailStart,
  { signature, mailbox }: { signature?: string; mailbox?: OwnMailbox },
) {
  const { t } = useTranslation('writing')
  const queryClient = useQueryClient()
  const { workspaceId, to = '' } = asked
  const { draftId, quote } = start
  const written = useRef<KeptMail>(undefined)
  const { saver, saved } = useDraftSaver(asked, start)
  const keepDraft = async () => {
    const mail = written.current
    if (mail && !keptMail(asked)) keepMail(asked, mail)
    if (mail) saver.change(mail)
    await saver.flush()
  }
  const userId = useUserId()
  const { files, forwards, copyFiles, whenKept } = useDraftFiles(start, {
    workspaceId,
    keepDraft,
    queue: async (chosen) => {
      const mail = written.current
      if (!mailbox || !mail) throw new Error('There is no mailbox to keep the draft in')
      await queueFile({ ...start, id: draftId, workspaceId, userId }, mailbox, mail, chosen)
    },
  })

  const isUploading = files.items.some((file) => file.isUploading)
  useEffect(() => {
    if (!isUploading) return
    const hold = (event: BeforeUnloadEvent) => event.preventDefault()
    window.addEventListener('beforeunload', hold)
    return () => window.removeEventListener('beforeunload', hold)
  }, [isUploading])
  const saveAll = useEffectEvent(async () => {
    await whenKept()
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

  /** What goes along belongs to the mail as its words do, where no server can be asked for it. */
  const alongWith = {
    files: files.items.filter(({ problem }) => !problem).map(({ id, name, size }) => ({ id, name, size })),
    forwards,
  }
  const keepFiles = useEffectEvent(() => {
    const idsOf = (items: ComposedFile[]) => items.map(({ id }) => id).join()
    const isOther = idsOf(files.items) !== idsOf(start.files)
    const withFiles = (mail: KeptMail) => ({ ...mail, ...alongWith, ...(isOther && { requestId: undefined }) })
    if (written.current) written.current = withFiles(written.current)
    const mail = keptMail(asked)
    if (mail) keepMail(asked, withFiles(mail))
  })
  useEffect(() => keepFiles(), [files.items, forwards])

  const keep = (next: ComposedMail & { mailboxId?: string }) => {
    // The signature is put together anew when the mail is opened again; only that it was removed is kept.
    const isSigned = splitSignature(next.bodyHtml).signature !== ''
    const isUnsigned = !isSigned && (signature ? true : start.isUnsigned)
    const mail: KeptMail = {
      ...next,
      bodyHtml: withQuote(next.bodyHtml, quote),
      isUnsigned,
      draftId,
      ...alongWith,
      // Changed, it is another mail.
      requestId:
        start.requestId && contentOf(next, files.items) === contentAtStart(start) ? start.requestId : undefined,
    }
    const before = written.current
    written.current = mail
    const hasWords = textOf(splitSignature(next.bodyHtml).body) !== ''
    const isTouched =
      mail.subject !== (asked.subject ?? '') || mail.to.join(', ') !== to || mail.cc.join(', ') !== (asked.cc ?? '')
    const isKept = hasWords || isTouched || mail.bcc.length > 0 || files.items.length > 0
    if (!isKept) return start.isBegun ? undefined : forgetMail(asked)
    // What opens as it was stored is no change, nor is a signature that arrives before anything was.
    const wordsOf = (one: KeptMail) => {
      const bodyHtml = saved ? one.bodyHtml : splitSignature(one.bodyHtml).body
      return JSON.stringify({ ...one, bodyHtml, isSaved: undefined, files: undefined, forwards: undefined })
    }
    const isSame = before ? wordsOf(before) === wordsOf(mail) : start.isBegun && !start.isUnsaved
    if (isSame && keptMail(asked)) return
    keepMail(asked, { ...mail, isSaved: isSame })
    if (!isSame) saver.change(mail)
  }
  return {
    files,
    copyFiles,
    whenKept,
    saver,
    keep,
    /** The mail as it was kept last. */
    current: () => written.current,
    keepMailbox: (mailboxId: string) => {
      const mail = written.current
      if (!mail) return
      written.current = { ...mail, mailboxId, requestId: undefined }
      if (keptMail(asked)) keepMail(asked, written.current)
      saver.change(written.current)
    },
    end: () => {
      forgetMail(asked)
      askedMail.set(undefined)
    },
    state: isUploading ? { name: 'saving' as const } : saved,
  }
}

export type KeptWriting = ReturnType<typeof useKeptMail>
