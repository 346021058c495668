import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import type { MailFile } from '~/backend/server/mail/arrivingMail'
import { deliverMail } from '~/backend/server/mail/deliverMail'
import { companyLines } from './companyLines'
import { namesOf } from './customers'
import { storeMail } from './storeMail'

type Mailbox = { id: string; email_address: string; display_name: string; reply_to: string | null }

type Letter = Record<'to' | 'cc' | 'bcc', string[]> & {
  workspaceId: string
  userId: string
  subject: string
  html: string
  /** What it says without markup and signature. */
  text: string
  file: Omit<MailFile, 'content_id' | 'created_by'>
  departments: string[]
}

/**
 * Writes to a customer or supplier as somebody writes any mail: it stands in Sent, and answers come to the same mailbox. Answers the
 * mail, or nothing where there is no mailbox to write from. The transaction is in the name of the person.
 */
export async function writeAsPerson(sql: Sql, backend: Backend, letter: Letter): Promise<string | undefined> {
  const { workspaceId, userId, departments, html, text, file, ...addressed } = letter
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
  return mail.requestId
}
