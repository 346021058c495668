import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import type { AskedMail } from '~/shared/mail/writeMail'
import { splitQuote } from '~/packages/core/mail/quoteBlock'
import { splitSignature } from '~/packages/core/mail/signatureBlock'
import { draftQuery, type MailStart } from './draftsData'
import { keptMail } from './keptMails'
import { MailWriter } from './MailWriter'
import { queuedFiles } from './queuedFiles'
import { filesUnderWay } from './useDraftFiles'

/** Opens a mail as it was left: in this browser, or wherever it was written last. */
export function OpenMail({ asked }: { asked: AskedMail }) {
  const [kept] = useState(() => keptMail(asked))
  const draftId = kept?.draftId ?? asked.draftId
  const isNewest = kept !== undefined && !kept.isSaved
  const stored = useQuery({ ...draftQuery(draftId ?? ''), enabled: draftId !== undefined })
  const { data: queued } = useQuery({
    queryKey: ['queued-mail-files', draftId],
    queryFn: () => queuedFiles(draftId ?? ''),
    enabled: draftId !== undefined,
    networkMode: 'always',
    gcTime: 0,
  })
  // Asked before the draft is read, so that each file is in one of both.
  const [underWay] = useState(() => filesUnderWay(draftId ?? ''))
  const [newId] = useState(() => crypto.randomUUID())
  if (draftId && (!queued || (stored.isPending && !stored.isPaused))) return null
  // What was never stored, or cannot be read, is only here. A draft that is gone was sent or thrown away elsewhere.
  const local = isNewest || stored.data === undefined ? kept : undefined
  const content = local ?? stored.data ?? undefined
  const { text, quote } = splitQuote(content?.bodyHtml ?? '')
  const { body, signature } = splitSignature(text)
  // A mail that begins anew has none of those that went out with the one before.
  const files = content ? [...(stored.data?.files ?? local?.files ?? []), ...(queued ?? []), ...underWay] : []
  const start: MailStart = {
    draftId: content ? (draftId ?? newId) : newId,
    to: content?.to.join() ?? asked.to ?? '',
    cc: content?.cc.join() ?? asked.cc ?? '',
    bcc: content?.bcc.join() ?? asked.bcc ?? '',
    subject: content?.subject ?? asked.subject ?? '',
    body: content ? body : asked.body,
    quote: content ? quote : (asked.quote ?? ''),
    isUnsigned: local ? local.isUnsigned === true : content !== undefined && signature === '',
    mailboxId: content?.mailboxId ?? asked.mailboxId,
    files: files.filter(({ id }, index) => files.findIndex((other) => other.id === id) === index),
    inReplyTo: stored.data?.inReplyTo ?? asked.answers?.header,
    threadId: stored.data?.threadId ?? asked.answers?.threadId,
    contactId: stored.data?.contactId ?? asked.contactId,
    dealId: stored.data?.dealId ?? asked.dealId,
    forwards: content ? kept?.forwards : asked.forwards,
    isBegun: content !== undefined,
    isUnsaved: local !== undefined && isNewest,
    requestId: local?.requestId,
  }
  return <MailWriter asked={asked} start={start} />
}
