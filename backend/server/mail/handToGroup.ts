import type { Sql } from '~/backend/server/database/database'
import { sharedLimiter } from '~/backend/server/limiter'
import { sendMessage, type Message } from '~/backend/server/outbox/sendMessage'
import { textToHtml } from '~/packages/core/markup/textToHtml'
import type { ArrivingMail } from './arrivingMail'
import { fullAddress, listOf } from './fullAddress'
import { isAwayNote, isBulkMail } from './judgeMail'
import { receiveMail, type Mailbox } from './receiveMail'
import { whereMailGoes, type Handing } from './whereMailGoes'

const answersADay = sharedLimiter('group answer', 1, 24 * 60 * 60_000)

/**
 * Sends a mail on to the members of a group who read theirs elsewhere. It comes from the group, as our signature counts only for
 * its domain, and answers go to who wrote it. `mailId` hears what became of it.
 */
export async function handToGroup(
  sql: Sql,
  { group, outside }: Handing,
  mail: ArrivingMail,
  mailId?: string,
): Promise<void> {
  const { from, replyTo, to, cc, messageId, inReplyTo, references, subject, text, html, files } = mail
  const submitted = mail.headers['auto-submitted']?.[0]
  const message: Omit<Message, 'to'> = {
    kind: 'mail',
    workspace_id: group.workspace_id,
    subject,
    text,
    ...(html && { html }),
    headers: {
      from: fullAddress(`${from.name || from.email} (${group.name})`, group.email_address),
      'reply-to': replyTo ?? fullAddress(from.name, from.email),
      to: listOf(to) || group.email_address,
      ...(cc.length > 0 && { cc: listOf(cc) }),
      'message-id': messageId,
      ...(inReplyTo && { 'in-reply-to': inReplyTo }),
      ...(references.length > 0 && { references: references.join(' ') }),
      ...(submitted && { 'auto-submitted': submitted }),
      'x-loop': group.email_address,
    },
    ...(files.length > 0 && {
      attachments: files.map(({ name, type, storage_path, content_id }) => ({
        name,
        type,
        path: storage_path,
        ...(content_id && { cid: content_id }),
      })),
    }),
  }
  // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
  for (const address of outside) await sendMessage(sql, { ...message, to: address }, mailId)
}

type Answering = { id: string; workspace_id: string; name: string; email: string; text: string }

/** Sends what an address answers by itself: to people, never to programs, and to each once a day. */
async function answerByItself(sql: Sql, { id, workspace_id, name, email, text }: Answering, mail: ArrivingMail) {
  const to = (mail.replyTo ?? mail.from.email).toLowerCase()
  if (!to.includes('@') || to === email.toLowerCase() || isBulkMail(mail.headers, mail.from.email)) return
  if (isAwayNote(mail.subject) || !(await answersADay.take(sql, `${id} ${to}`))) return
  const answer: ArrivingMail = {
    from: { email, name },
    to: [{ email: to }],
    cc: [],
    subject: `Re: ${mail.subject.replace(/^(re:\s*)+/i, '')}`,
    text,
    html: textToHtml(text),
    messageId: `<${crypto.randomUUID()}@${email.split('@')[1]}>`,
    inReplyTo: mail.messageId,
    references: [...mail.references, mail.messageId],
    headers: { 'auto-submitted': ['auto-replied'] },
    files: [],
  }
  const { known, mailboxes } = await whereMailGoes(sql, [to], answer)
  for (const mailbox of mailboxes) await receiveMail(sql, mailbox, answer)
  if (known.has(to)) return
  await sendMessage(sql, {
    kind: 'mail',
    workspace_id,
    to,
    subject: answer.subject,
    text,
    html: answer.html ?? undefined,
    headers: {
      from: fullAddress(name, email),
      to,
      'message-id': answer.messageId,
      'in-reply-to': mail.messageId,
      references: answer.references.join(' '),
      'auto-submitted': 'auto-replied',
    },
  })
}

export async function answerForGroup(sql: Sql, { group }: Handing, mail: ArrivingMail): Promise<void> {
  const text = group.auto_reply_enabled && group.auto_reply_message?.trim()
  if (text) await answerByItself(sql, { ...group, email: group.email_address, text }, mail)
}

/** While somebody is away, by the days of their workspace. What came by a group or a list was not written to them. */
const awayReply = `
  select b.id, b.workspace_id, coalesce(b.display_name, p.display_name, '') as name, b.email_address as email, r.message as text
  from mail_auto_replies r join mail_mailboxes b on b.id = r.mailbox_id
  join memberships m on m.workspace_id = b.workspace_id and m.user_id = b.user_id and is_live(m) join profiles p on p.user_id = b.user_id
  where r.mailbox_id = $1 and r.is_on and (now() at time zone internal.zone_of(b.workspace_id))::date between r.first_day and coalesce(r.last_day, 'infinity')
    and (lower(b.email_address) = any ($2) or exists (select from mail_aliases a where a.mailbox_id = b.id and a.email_address = any ($2)))`

/** The same for the owner of a mailbox. */
export async function answerForMailbox(sql: Sql, { id }: Mailbox, mail: ArrivingMail): Promise<void> {
  const named = [...mail.to, ...mail.cc].map(({ email }) => email.toLowerCase())
  const [answering] = await sql.query<Answering>(awayReply, [id, named])
  if (answering) await answerByItself(sql, answering, mail)
}
