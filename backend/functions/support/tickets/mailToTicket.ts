import { randomUUID } from 'node:crypto'
import type { Backend } from '~/backend/server/backend'
import { service, type Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { writerOf } from '~/packages/core/mail/writerOf'
import { withoutQuote } from '~/packages/core/mail/withoutQuote'
import { spokenName } from '~/packages/core/people/spokenName'
import { copyFiles } from '~/backend/server/storage/copyFiles'
import { hearCustomer } from './hearCustomer'

type SupportMail = {
  workspace_id: string
  subject: string
  from_name: string | null
  from_address: string | null
  reply_to: string | null
  body_text: string | null
  received_at: string
  files: { name: string; type: string | null; size_bytes: number | null; storage_path: string }[]
}

const read = `
  select e.*, (select reply_to from mail_messages where id = e.message_id), (select coalesce(jsonb_agg(f order by f.created_at, f.id), '[]') from mail_attachments f where f.message_id = e.message_id) as files
  from support_inbound_emails e where id = $1`

/** A mail belongs to one ticket, whoever else is about to give it to another. */
const hold = 'select from support_inbound_emails where id = $1 and linked_ticket_id is null for update'
const link = `
  update support_inbound_emails set linked_ticket_id = $2, became_ticket = $3, status = 'archived', is_read = true where id = $1`

const make = `
  insert into hub_support_tickets (id, workspace_id, created_by, created_at, subject, description, status, category, channel, source,
    customer_name, customer_email, contact_id, attachments)
  values ($1, $2, $3, $4, $5, $6, 'new', 'general', 'email', 'inbound_email', $7, $8,
    (select id from hub_contacts where workspace_id = $2 and lower(email) = lower($8) and deleted_at is null order by created_at limit 1), $9)`

type Wish = {
  emailId: string
  /** Without one the mail becomes a ticket of its own. */
  ticketId?: string
  /** Who decided it, where nobody's rule did. */
  userId?: string | null
}

/** Makes a ticket of a mail, or puts it into the history of one, with its files. Answers which ticket that is. */
export async function mailToTicket(backend: Backend, { emailId, ticketId, userId = null }: Wish): Promise<string> {
  const [mail] = await backend.database.transaction(service, (sql) => sql.query<SupportMail>(read, [emailId]))
  if (!mail) throw new FunctionProblem(404, 'This mail no longer exists')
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
  const keep = async (sql: Sql) => {
    const [held] = await sql.query(hold, [emailId])
    if (!held) throw new FunctionProblem(409, 'This mail belongs to a ticket already')
    if (ticketId) {
      const payload = {
        channel: 'email',
        body_text: withoutQuote(body_text ?? ''),
        customer_name: from_name ? spokenName(from_name, from_address) : from_address,
        attachments,
      }
      await hearCustomer(sql, { id: emailId, ticketId, payload, at: received_at })
    } else {
      // A web form writes for a customer, who is the one to be answered.
      const writer = from_address && writerOf({ from: { email: from_address }, replyTo: reply_to ?? undefined })
      const name = writer === from_address && from_name ? spokenName(from_name, from_address) : null
      const text = [subject.trim() || '(no subject)', body_text, name, writer]
      await sql.query(make, [id, workspace_id, userId, received_at, ...text, JSON.stringify(attachments)])
    }
    await sql.query(link, [emailId, id, !ticketId])
  }
  await copyFiles(copies, service, backend, keep)
  return id
}
