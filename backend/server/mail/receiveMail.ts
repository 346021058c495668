import type { Sql } from '~/backend/server/database/database'
import { runLater } from '~/backend/server/jobs/runLater'
import { withoutQuote } from '~/packages/core/mail/withoutQuote'
import { writerOf } from '~/packages/core/mail/writerOf'
import { previewOf, type ArrivingMail, type MailFile } from './arrivingMail'
import { isAwayNote, judgeMail } from './judgeMail'

export type Mailbox = { id: string; workspace_id: string }

/**
 * The conversation of this mailbox that a mail belongs to, by the mails that it names; else a new one. Where those lie in other
 * mailboxes of the workspace, it goes on in the same ticket.
 */
export async function findThread(
  sql: Sql,
  mailbox: Mailbox,
  { subject, answered, outsideId }: { subject: string; answered: (string | null | undefined)[]; outsideId?: string },
): Promise<string> {
  const [found] = await sql.query<{ thread_id: string }>(
    `select thread_id from mail_messages where mailbox_id = $1 and message_id_header = any ($2) and thread_id is not null
     order by received_at desc limit 1`,
    [mailbox.id, answered.filter(Boolean)],
  )
  if (found && outsideId) {
    await sql.query(
      `update mail_threads set outside_id = $2 where id = $1 and outside_id is null
         and not exists (select from mail_threads where mailbox_id = $3 and outside_id = $2)`,
      [found.thread_id, outsideId, mailbox.id],
    )
  }
  if (found) return found.thread_id
  const [made] = await sql.query<{ id: string }>(
    `insert into mail_threads (workspace_id, mailbox_id, subject, outside_id, ticket_id) values ($1, $2, $3, $4, (
       select linked_ticket_id from support_inbound_emails
       where workspace_id = $1 and message_id_header = any ($5) and linked_ticket_id is not null order by received_at desc limit 1))
     on conflict (mailbox_id, outside_id) where outside_id is not null do update set subject = mail_threads.subject returning id`,
    [mailbox.workspace_id, mailbox.id, subject, outsideId ?? null, answered.filter(Boolean)],
  )
  return made?.id ?? ''
}

export async function addFiles(sql: Sql, messageId: string, files: MailFile[]): Promise<void> {
  await sql.query(
    `insert into mail_attachments (message_id, name, type, size_bytes, storage_path, content_id, created_by)
     select $1, name, type, size_bytes, storage_path, content_id, created_by from json_populate_recordset(null::mail_attachments, $2::json)`,
    [messageId, JSON.stringify(files)],
  )
}

const day = 24 * 60 * 60_000

/** What a person wrote is told of on the devices of whoever owns the mailbox. */
const tellDevices = `
  select internal.run_later('push-mail', jsonb_build_object('message_id', $1::uuid, 'subscription_id', s.id))
  from mail_mailboxes b join push_subscriptions s on s.user_id = b.user_id and s.platform in ('web', 'android', 'ios')
  where b.id = $2`

/** Puts a mail into a mailbox, once however often it is brought. `marked` is spam that its workspace wants to see. */
export async function receiveMail(
  sql: Sql,
  mailbox: Mailbox,
  mail: ArrivingMail,
  suspicion: 'spam' | 'marked' | false = false,
): Promise<void> {
  const { focused, ai_priority, ai_category, wants_reply } = judgeMail(
    mail.headers,
    writerOf(mail),
    suspicion !== false,
  )
  // Nobody is told of it any more, and whoever waited for an answer has gone on.
  const isOld = mail.earlier !== undefined && Date.parse(mail.earlier.receivedAt) < Date.now() - day
  // The rules of the mailbox say where it lies, if it is no spam anyway.
  const [message] = await sql.query<{ id: string; isSpam: boolean; isSorted: boolean }>(
    `insert into mail_messages (workspace_id, mailbox_id, folder, subject, from_name, from_address, reply_to, to_addresses,
       cc_addresses, body_text, body_html, body_preview, sent_at, message_id_header, in_reply_to, references_header, headers,
       focused, ai_priority, ai_category, wants_reply, custom_folder_id, labels, is_read, received_at)
     select $1, $2, s.folder, $4, $5, $6, $7, $8, $9, $10, $11, $12, coalesce($13::timestamptz, now()), $14, $15, $16, $17,
       $18 and s.folder <> 'spam', case s.folder when 'spam' then 'low' else $19 end, case s.folder when 'spam' then 'spam' else $20 end,
       $21 and s.folder <> 'spam', s.custom_folder_id, s.labels, s.is_read or $22, coalesce($23::timestamptz, now())
     from internal.sort_mail($1, $2, $6, $4, $20, $3) s
     on conflict (mailbox_id, message_id_header) where not is_outbound do nothing
     returning id, folder = 'spam' as "isSpam", folder <> 'inbox' or custom_folder_id is not null or is_read as "isSorted"`,
    [
      mailbox.workspace_id,
      mailbox.id,
      suspicion === 'spam' ? 'spam' : 'inbox',
      mail.subject,
      mail.from.name ?? null,
      mail.from.email,
      mail.replyTo ?? null,
      JSON.stringify(mail.to),
      JSON.stringify(mail.cc),
      mail.text,
      mail.html,
      previewOf(withoutQuote(mail.text)),
      mail.sentAt ?? null,
      mail.messageId,
      mail.inReplyTo ?? null,
      mail.references,
      JSON.stringify(mail.headers),
      focused,
      ai_priority,
      ai_category,
      wants_reply && !isOld,
      mail.earlier?.isRead ?? false,
      mail.earlier?.receivedAt ?? null,
    ],
  )
  if (!message) return
  const answered = [mail.inReplyTo, ...mail.references]
  const threadId = await findThread(sql, mailbox, { subject: mail.subject, answered, outsideId: mail.earlier?.thread })
  // Only the newest of a conversation still waits.
  if (!isOld)
    await sql.query('update mail_messages set wants_reply = false where thread_id = $1 and wants_reply', [threadId])
  await sql.query('update mail_messages set thread_id = $2 where id = $1', [message.id, threadId])
  if (mail.files.length > 0) await addFiles(sql, message.id, mail.files)
  if (isOld) return
  // Their mail program answers an invitation by itself.
  if (!suspicion && !message.isSpam && mail.files.some(({ type }) => type?.toLowerCase().startsWith('text/calendar')))
    await runLater(sql, 'take-calendar-answer', { message_id: message.id })
  const isByProgram = ai_category !== null || isAwayNote(mail.subject)
  if (!suspicion && !message.isSpam && !isByProgram) {
    const writer = writerOf(mail).trim().toLowerCase()
    const named = answered.filter(Boolean)
    await sql.query('select internal.note_answer($1, $2, $3, $4)', [mailbox.workspace_id, writer, named, message.id])
  }
  if (focused && !isByProgram && !message.isSorted) await sql.query(tellDevices, [message.id, mailbox.id])
}
