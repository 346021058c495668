import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import type { MailFile } from '~/backend/server/mail/arrivingMail'
import { deliverMail } from '~/backend/server/mail/deliverMail'
import { fullAddress } from '~/backend/server/mail/fullAddress'
import { plainPartOf } from '~/backend/server/mail/plainPart'
import { sendCopies } from '~/backend/server/mail/sendCopies'
import type { Message } from '~/backend/server/outbox/sendMessage'
import { companyLines } from './companyLines'
import { namesOf } from './customers'
import { storeMail } from './storeMail'

type Mailbox = {
  id: string
  email_address: string
  display_name: string
  reply_to: string | null
  is_of_department: boolean
}

type Letter = Record<'to' | 'cc' | 'bcc', string[]> & {
  workspaceId: string
  userId: string
  subject: string
  html: string
  /** What it says without markup and signature. */
  text: string
  file: Omit<MailFile, 'content_id' | 'created_by'>
  departments: string[]
  /** Stands for whoever gets the mail: copies go without it. */
  link?: Message['link']
}

/**
 * Writes to a customer or supplier as somebody writes any mail: it stands in Sent, and answers come to the same mailbox. Answers the
 * mail, or nothing where there is no mailbox to write from. The transaction is in the name of the person.
 */
export async function writeAsPerson(sql: Sql, backend: Backend, letter: Letter): Promise<string | undefined> {
  const { workspaceId, userId, departments, link, html, text, file, ...addressed } = letter
  const [mailbox] = await sql.query<Mailbox>('select * from mailbox_to_write_from($1, $2)', [workspaceId, departments])
  if (!mailbox) return undefined
  const { id: mailboxId, email_address: email, display_name: name, reply_to } = mailbox
  const sender = { email, name, replyTo: reply_to ?? undefined }
  const mail = { ...addressed, workspaceId, mailboxId, requestId: crypto.randomUUID(), bodyHtml: html, bodyText: text }
  const whole = { ...mail, attachments: [], record: {} }
  const composed = {
    mail: whole,
    hasDraft: false,
    sender,
    html: await companyLines(sql, whole, sender, userId, backend.address),
    // Colleagues read of it, too, who don't read this mailbox: that is written beside the mail.
    customers: [],
    names: await namesOf(sql, whole),
    // Nobody owns it: whoever reads the mail opens it.
    files: [{ ...file, content_id: null, created_by: null }],
  }
  await storeMail(sql, composed, userId)
  await deliverMail(sql, mail.requestId)
  // Of what a department writes copies are made on the way. This is the company's, too, from whichever mailbox.
  if (!mailbox.is_of_department) {
    const { to, cc, bcc, subject } = mail
    const sentTo = [...to, ...cc, ...bcc].map((address) => address.toLowerCase())
    const attachments = [{ name: file.name, type: file.type, path: file.storage_path }]
    const headers = { from: fullAddress(name, email), to: to.join(', ') }
    const copy = { subject, text: plainPartOf(composed.html), html: composed.html, headers, attachments, link }
    await sendCopies(sql, { workspaceId, sentTo }, { kind: 'mail', workspace_id: workspaceId, ...copy })
  }
  return mail.requestId
}
