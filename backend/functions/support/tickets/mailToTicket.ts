import { randomUUID } from 'node:crypto'
import type { Backend } from '~/backend/server/backend'
import { service, type Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import type { MailAddress } from '~/backend/server/mail/arrivingMail'
import { writerOf } from '~/packages/core/mail/writerOf'
import { withoutQuote } from '~/packages/core/mail/withoutQuote'
import { spokenName } from '~/packages/core/people/spokenName'
import { copyFiles } from '~/backend/server/storage/copyFiles'
import { hearCustomer } from './hearCustomer'
import { writeAnswer } from './writeAnswer'

type SupportMail = {
  workspace_id: string
  subject: string
  from_name: string | null
  from_address: string | null
  reply_to: string | null
  body_text: string | null
  received_at: string
  is_outbound: boolean
  /** Whoever of us wrote it. */
  written_by: string | null
  to_addresses: MailAddress[] | null
  /** The ticket in which its conversation goes on. */
  ticket_id: string | null
  files: { name: string; type: string | null; size_bytes: number | null; storage_path: string }[]
}

const read = `
  select e.*, m.reply_to, coalesce(m.is_outbound, false) as is_outbound, m.created_by as written_by, m.to_addresses, c.ticket_id,
    (select coalesce(jsonb_agg(f order by f.created_at, f.id), '[]') from mail_attachments f where f.message_id = m.id
      and not (m.is_outbound and f.content_id is not null)) as files
  from support_inbound_emails e left join mail_messages m on m.id = e.message_id left join mail_threads c on c.id = m.thread_id
  where e.id = $1`

/** A mail belongs to one ticket, whoever else is about to give it to another. */
const hold = 'select from support_inbound_emails where id = $1 and linked_ticket_id is null for update'
/** Two mails of one conversation never become two tickets. */
const holdConversation = `
  select ticket_id from mail_threads where id = (
    select thread_id from mail_messages where id = (select message_id from support_inbound_emails where id = $1)) for update`
const link = `
  update support_inbound_emails set linked_ticket_id = $2, became_ticket = $3, status = 'archived', is_read = is_read or $4 where id = $1`

const make = `
  insert into hub_support_tickets (id, workspace_id, created_by, created_at, subject, description, status, category, channel, source,
    customer_name, customer_email, contact_id, attachments)
  values ($1, $2, $3, $4, $5, $6, 'new', 'general', 'email', 'inbound_email', $7, $8,
    (select id from hub_contacts where workspace_id = $2 and lower(email) = lower($8) and deleted_at is null order by created_at limit 1), $9)`

/** Whoever else writes to us about a ticket is tied to it where we know them, so that their own page leads there, too. */
const tieWriter = `
  insert into support_ticket_links (ticket_id, workspace_id, entity_type, entity_id)
  select t.id, t.workspace_id, 'contact', c.id from hub_support_tickets t cross join lateral (
    select id from hub_contacts where workspace_id = t.workspace_id and mail_key(email) = mail_key($2) and deleted_at is null
    order by created_at limit 1) c
  where t.id = $1 and not internal.askers_of(t) && array[mail_key($2)] on conflict do nothing`

type Wish = {
  emailId: string
  /** Without one the mail goes on in the ticket of its conversation, or becomes a ticket of its own. */
  ticketId?: string
  /** Who decided it, where nobody's rule did. */
  userId?: string | null
  /** Those who read the mailbox have not seen it yet, and may work there. */
  staysUnread?: boolean
}

/** Makes a ticket of a mail, or puts it into the history of one, with its files. Answers which ticket that is, and whether it is new. */
export async function mailToTicket(backend: Backend, wish: Wish): Promise<{ id: string; isNew: boolean }> {
  const { emailId, userId = null, staysUnread = false } = wish
  const [mail] = await backend.database.transaction(service, (sql) => sql.query<SupportMail>(read, [emailId]))
  if (!mail) throw new FunctionProblem(404, 'This email no longer exists')
  const ticketId = mail.ticket_id ?? wish.ticketId
  if (wish.ticketId && ticketId !== wish.ticketId) {
    throw new FunctionProblem(409, 'This conversation belongs to another ticket already')
  }
  const id = ticketId ?? randomUUID()
  const { workspace_id, subject, from_name, from_address, reply_to, body_text, received_at } = mail
  const files = mail.files.map((file) => ({ ...file, key: `${workspace_id}/tickets/${id}/${randomUUID()}` }))
  const copies = files.map(({ storage_path, key }) => ({
    source: { bucket: 'mail_assets', name: storage_path },
    target: { bucket: 'support-attachments', name: key },
  }))
  const attachments = files.map(({ name, type, size_bytes, key }) => ({
    filename: name,
    size: size_bytes,
    content_type: type,
    storage_key: key,
    bucket: 'support-attachments',
  }))
  const said = { channel: 'email', body_text: withoutQuote(body_text ?? ''), attachments }
  let isOvertaken = false
  const keep = async (sql: Sql) => {
    const [conversation] = await sql.query<{ ticket_id: string | null }>(holdConversation, [emailId])
    isOvertaken = Boolean(conversation?.ticket_id) && conversation?.ticket_id !== id
    const [held] = await sql.query(hold, [emailId])
    if (!held || isOvertaken) throw new FunctionProblem(409, 'This email belongs to a ticket already')
    if (ticketId && mail.is_outbound) {
      const payload = { ...said, subject, to: mail.to_addresses?.map(({ email }) => email).join(', ') }
      await writeAnswer(sql, { id: emailId, ticketId, userId: mail.written_by, payload })
    } else if (ticketId) {
      const customer_name = from_name ? spokenName(from_name, from_address) : from_address
      await hearCustomer(sql, { id: emailId, ticketId, payload: { ...said, customer_name }, at: received_at })
      if (from_address) await sql.query(tieWriter, [ticketId, from_address])
    } else {
      // A web form writes for a customer, who is the one to be answered.
      const writer = from_address && writerOf({ from: { email: from_address }, replyTo: reply_to ?? undefined })
      const name = writer === from_address && from_name ? spokenName(from_name, from_address) : null
      const text = [subject.trim() || 'Email Inquiry', body_text, name, writer]
      await sql.query(make, [id, workspace_id, userId, received_at, ...text, JSON.stringify(attachments)])
    }
    await sql.query(link, [emailId, id, !ticketId, !staysUnread])
  }
  try {
    await copyFiles(copies, service, backend, keep)
  } catch (error) {
    // Another mail of the same conversation has become a ticket meanwhile: this one goes on there.
    if (isOvertaken) return mailToTicket(backend, wish)
    throw error
  }
  return { id, isNew: !ticketId }
}
