import type { Sql } from '~/backend/server/database/database'
import { sharedLimiter } from '~/backend/server/limiter'
import { sendMessage, type Message } from '~/backend/server/outbox/sendMessage'
import { textToHtml } from '~/packages/core/markup/textToHtml'
import type { ArrivingMail } from './arrivingMail'
import { fullAddress, listOf } from './fullAddress'
import { isBulkMail } from './judgeMail'
import { receiveMail } from './receiveMail'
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

/** Sends what a group answers by itself: to people, never to programs, and to each once a day. */
export async function answerForGroup(sql: Sql, { group }: Handing, mail: ArrivingMail): Promise<void> {
  const to = (mail.replyTo ?? mail.from.email).toLowerCase()
  const text = group.auto_reply_enabled && group.auto_reply_message?.trim()
  if (!text || !to.includes('@') || isBulkMail(mail.headers, mail.from.email)) return
  if (!(await answersADay.take(sql, `${group.id} ${to}`))) return
  const answer: ArrivingMail = {
    from: { email: group.email_address, name: group.name },
    to: [{ email: to }],
    cc: [],
    subject: `Re: ${mail.subject.replace(/^(re:\s*)+/i, '')}`,
    text,
    html: textToHtml(text),
    messageId: `<${crypto.randomUUID()}@${group.email_address.split('@')[1]}>`,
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
    workspace_id: group.workspace_id,
    to,
    subject: answer.subject,
    text,
    html: answer.html ?? undefined,
    headers: {
      from: fullAddress(group.name, group.email_address),
      to,
      'message-id': answer.messageId,
      'in-reply-to': mail.messageId,
      references: answer.references.join(' '),
      'auto-submitted': 'auto-replied',
    },
  })
}
