import { useEffect, useState } from 'react'
import { askedMail, type AskedMail } from '~/shared/mail/writeMail'
import { splitQuote } from '~/packages/core/mail/quoteBlock'
import { splitSignature } from '~/packages/core/mail/signatureBlock'
import { onQueueChange } from '~/packages/core/offline/queueChanges'
import type { QueuedWrite } from '~/packages/core/offline/queuedWrite'
import { queuedWrites, queueWrite, removeWrite } from '~/packages/core/offline/writeQueue'
import type { ComposedFile, ComposedMail } from '~/shared/writing/composer/composedMail'
import { keepMail, keptMail } from './keptMails'

const sending = 'mail-send'

/** What `mail-send` is asked for, with what opens the mail again. */
type Sent = ComposedMail & { requestId: string; draftId: string; mailboxId: string; scheduledAt?: string }
type About = { asked: AskedMail; files: ComposedFile[] }

/** A mail that was sent without a connection. */
export type WaitingMail = { id: string; mail: Sent; about: About; problem?: string }

function read(write: QueuedWrite): WaitingMail[] {
  if (write.kind !== 'function' || write.resource !== sending) return []
  const problem = write.deadLetter ? (write.lastError ?? '') : undefined
  return [{ id: write.id, mail: write.values as Sent, about: write.about as About, problem }]
}

const all = async () => (await queuedWrites()).flatMap(read)

/** Has a mail sent once there is a connection, and once only: it takes the place of what waited of the same draft. */
export async function queueMail(mail: Sent, about: About): Promise<void> {
  const earlier = (await all()).filter((one) => one.mail.draftId === mail.draftId)
  const label = mail.subject || mail.to.join(', ')
  const request = { madeId: mail.requestId, values: mail, after: mail.draftId, about }
  await queueWrite({ kind: 'function', resource: sending, label, ...request })
  for (const { id } of earlier) await removeWrite(id)
}

/** Takes a mail back out of the queue, to be changed or thrown away. */
export async function openWaitingMail({ id, mail, about }: WaitingMail): Promise<void> {
  const asked = { ...about.asked, id: crypto.randomUUID(), draftId: mail.draftId }
  const { to, cc, bcc, subject, bodyHtml, mailboxId, draftId } = mail
  const isUnsigned = splitSignature(splitQuote(bodyHtml).text).signature === ''
  // It may have arrived before the connection was lost, and goes out once all the same.
  const requestId = mail.scheduledAt ? undefined : mail.requestId
  keepMail(asked, { to, cc, bcc, subject, bodyHtml, mailboxId, draftId, isUnsigned, files: about.files, requestId })
  // Where the browser has no room for it, it goes on waiting in place of being lost.
  if (!keptMail(asked)) return
  await removeWrite(id)
  askedMail.set(asked)
}

/** What waits in this browser to be sent from a mailbox. */
export function useWaitingMails(mailboxId: string): WaitingMail[] {
  const [mails, setMails] = useState<WaitingMail[]>([])
  useEffect(() => {
    const follow = () =>
      void all().then(
        (found) => setMails(found.filter(({ mail }) => mail.mailboxId === mailboxId)),
        () => undefined,
      )
    follow()
    return onQueueChange(follow)
  }, [mailboxId])
  return mails
}
