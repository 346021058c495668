import { companyLines } from '~/backend/functions/mail/sending/companyLines'
import { namesOf } from '~/backend/functions/mail/sending/customers'
import { storeMail } from '~/backend/functions/mail/sending/storeMail'
import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import type { MailFile } from '~/backend/server/mail/arrivingMail'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { deliverMail } from '~/backend/server/mail/deliverMail'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'
import { textToHtml } from '~/packages/core/markup/textToHtml'
import { writeAnswer } from './writeAnswer'

/** What the customer has written last, wherever that lies. */
const lastMail = (address: string) => `(select message_id_header from support_inbound_emails
  where linked_ticket_id = $1 and mail_key(from_address) = mail_key(${address}) and message_id_header like '<%>' order by received_at desc limit 1)`

type Mailbox = { id: string; email: string; name: string; reply_to: string | null; answered: string | null }

/** The mailbox of this ticket, with the mail of the conversation to answer. */
const findMailbox = `
  select id, email, name, reply_to, coalesce(answered, ${lastMail('$3')}) as answered from internal.mailbox_of_ticket($1, $2)`

type Letter = {
  /** Names the answer and its mail: sent again it is still the same one. */
  id: string
  ticketId: string
  workspaceId: string
  to: string
  subject: string
  text: string
  /** Who writes; nobody where that happens by itself. */
  userId: string | null
  /** As the ticket shows them, and as the mail takes them along. */
  attachments?: object[]
  files?: MailFile[]
}

const mailOf = ({ id, workspaceId, to, subject, text }: Letter, { id: mailboxId, answered }: Mailbox) => ({
  workspaceId,
  mailboxId,
  requestId: id,
  to: [to],
  cc: [],
  bcc: [],
  subject: subject.replaceAll(/\s+/g, ' ').trim(),
  bodyHtml: textToHtml(text),
  bodyText: text,
  inReplyToHeader: answered ?? undefined,
  attachments: [],
  record: {},
})

const senderOf = ({ email, name, reply_to }: Mailbox) => ({ email, name, replyTo: reply_to ?? undefined })

/** From where a letter leaves, and what it says with the signature of the company. The transaction is in the name of whoever writes. */
export async function prepareLetter(sql: Sql, { address }: Backend, letter: Letter) {
  const [mailbox] = await sql.query<Mailbox>(findMailbox, [letter.ticketId, letter.userId, letter.to])
  if (!mailbox) return undefined
  const html = await companyLines(sql, mailOf(letter, mailbox), senderOf(mailbox), letter.userId ?? undefined, address)
  return { mailbox, html }
}

/**
 * Writes to the customer of a ticket, once. The mail goes on in the conversation that they have with us, so that it stands in Sent, and
 * what they answer finds both. Only where the workspace has no mailbox for that it leaves in the name of the company.
 */
export async function mailCustomer(
  sql: Sql,
  letter: Letter,
  prepared: Awaited<ReturnType<typeof prepareLetter>>,
): Promise<void> {
  const { id, ticketId, workspaceId, to, subject, text, userId, attachments = [], files = [] } = letter
  const payload = { to, subject, body_text: text, attachments }
  if (!(await writeAnswer(sql, { id, ticketId, userId, payload }))) return
  if (!prepared) {
    const taken = files.map(({ name, type, storage_path: path }) => ({ name, type, path }))
    const [last] = await sql.query<{ id: string | null }>(`select ${lastMail('$2')} as id`, [ticketId, to])
    const mail = {
      answer: id,
      answers: last?.id ?? undefined,
      subject: subject.replaceAll(/\s+/g, ' '),
      text,
      ...(taken.length > 0 && { attachments: taken }),
    }
    return sendToCustomer(sql, workspaceId, to, mail)
  }
  const { mailbox, html } = prepared
  const mail = mailOf(letter, mailbox)
  const composed = {
    mail,
    hasDraft: false,
    sender: senderOf(mailbox),
    html,
    customers: [],
    names: await namesOf(sql, mail),
  }
  // Another mail that has this id already is none of ours to send.
  if (!(await storeMail(sql, { ...composed, files, isAutomatic: !userId }, userId))) {
    throw new FunctionProblem(409, 'This email was sent already, from another window')
  }
  // Before it leaves, so that nobody takes it to the ticket once more.
  await sql.query('select internal.enter_support_mail(m, $2) from mail_messages m where id = $1', [id, ticketId])
  await deliverMail(sql, id)
  // Whoever answers has read what was asked.
  if (userId) await sql.query(markRead, [id])
}

const markRead = `
  update mail_messages set is_read = true where not is_read and not is_outbound
    and thread_id = (select thread_id from mail_messages where id = $1)`
