/*
 * Turns a customer's mail into an event in the history of the ticket whose number its subject
 * names. One query finds the ticket and checks the sender, the mailbox and that the mail is not
 * there yet. The attachments are then copied to the ticket's own place, and the event is written
 * along with that. Last, a solved ticket opens again and its assignee is told.
 */
import { randomUUID } from 'node:crypto'
import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { job } from '~/backend/server/jobs/job'
import { withoutQuote } from '~/backend/server/mail/withoutQuote'
import { copyFiles } from '~/backend/server/storage/copyFiles'

/**
 * The row that find gives: the ticket with its workspace, and the mail's text, time and files. The
 * list of files is empty, not null, for a mail without any.
 */
type Answer = {
  ticket_id: string
  workspace_id: string
  body_text: string | null
  received_at: string
  files: { name: string; type: string | null; size_bytes: number | null; storage_path: string }[]
}

/** The ticket whose number the mail names, if the mail is from whoever asked there. Also one that was merged since. */
const find = `
  select t.id as ticket_id, t.workspace_id, m.body_text, m.received_at,
    (select coalesce(jsonb_agg(f order by f.created_at, f.id), '[]') from mail_attachments f where message_id = m.id) as files
  from mail_messages m
  cross join lateral (select (regexp_match(m.subject, '\\[(TKT-[^][:space:]]+)\\]'))[1] as number) named
  join hub_support_tickets t on t.workspace_id = m.workspace_id and t.id = coalesce(
    (select id from hub_support_tickets where workspace_id = m.workspace_id and ticket_number = number),
    (select ticket_id from support_ticket_events where workspace_id = m.workspace_id and event_type = 'merged_into_ticket'
       and payload ->> 'source_ticket_number' = number limit 1))
  left join hub_contacts c on c.id = t.contact_id
  where m.id = $1 and lower(m.from_address) in (lower(t.customer_email), lower(t.custom_fields ->> 'customer_email'), lower(c.email))
    and exists (select from workspace_department_mailboxes where mailbox_id = m.mailbox_id and department = 'support')
    and not exists (select from support_ticket_events where id = m.id)`

/** Somebody who answers again has not been helped yet. */
const tellAssignee = `
  with answered as (
    update hub_support_tickets set status = case when is_solved(status) then 'open' else status end where id = $1
    returning id, workspace_id, assigned_to, subject
  )
  insert into notifications (user_id, workspace_id, type, title, message, related_entity_type, related_entity_id, link)
  select assigned_to, workspace_id, 'ticket_answered', 'A customer has answered', subject, 'support_ticket', id,
    '/customers/support/' || id
  from answered where assigned_to is not null`

/** Puts a customer's mail to the support mailbox into the history of the ticket that it answers. */
export default job(v.object({ message_id: v.string() }), async ({ message_id }, { asService, backend }) => {
  // A subject like "Re: [TKT-1042] Printer" gives the number TKT-1042. Without a number in
  // brackets no ticket joins, so there is no row and the job ends.
  const [answer] = await asService((sql) => sql.query<Answer>(find, [message_id]))
  if (!answer) return
  const { ticket_id, workspace_id, body_text, received_at } = answer
  // The new key is made once here, because the copy and the event's payload both have to name the
  // same one. Its random part keeps files with equal names apart.
  const files = answer.files.map((file) => ({ ...file, key: `${workspace_id}/tickets/${ticket_id}/${randomUUID()}` }))
  const copies = files.map(({ storage_path, key }) => ({
    source: { bucket: 'mail_assets', name: storage_path },
    target: { bucket: 'support-attachments', name: key },
  }))
  // Only the new text goes into the history, without the quoted mail below it. A mail with no text
  // gives an empty one and may still bring files.
  const payload = {
    channel: 'email',
    body_text: withoutQuote(body_text ?? ''),
    attachments: files.map(({ name, type, size_bytes, key }) => ({
      filename: name,
      size: size_bytes,
      content_type: type,
      storage_key: key,
      bucket: 'support-attachments',
    })),
  }
  await copyFiles(copies, service, backend, async (sql) => {
    // The event takes the mail's id as its own. That is what find looks for, so a mail already in
    // the history is not put there again. Its time is that of the mail's arrival, not of this job.
    await sql.query(
      `insert into support_ticket_events (id, ticket_id, workspace_id, event_type, actor_type, payload, created_at)
       values ($1, $2, $3, 'customer_message', 'customer', $4, $5)`,
      [message_id, ticket_id, workspace_id, payload, received_at],
    )
    // Opens only a ticket that counts as solved; any other status stays. Without an assignee the
    // ticket is still updated, but nobody is notified.
    await sql.query(tellAssignee, [ticket_id])
  })
})
