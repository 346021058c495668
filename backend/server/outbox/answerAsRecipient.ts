import type { Backend, Visit } from '~/backend/server/backend'
import { service } from '~/backend/server/database/database'
import { html } from '~/backend/server/pages/html'
import type { MailAddress } from '~/backend/server/mail/arrivingMail'
import { receiveMail, type Mailbox } from '~/backend/server/mail/receiveMail'
import type { Message } from './sendMessage'

type Sent = Mailbox & { message: Message; mailbox_address: string; to_addresses: MailAddress[] }

/** Lets the person at this machine try conversations: what they write arrives as if the recipient had answered. */
export async function answerAsRecipient({ request }: Visit, { database }: Backend): Promise<Response> {
  // No other page may write in somebody's name.
  if (request.headers.get('sec-fetch-site') !== 'same-origin') return new Response('Not from here', { status: 403 })
  const form = new URLSearchParams(await request.text())
  const text = form.get('text')?.trim() ?? ''
  const [sent] = await database.query<Sent>(
    `select o.message, coalesce(m.to_addresses, '[]') as to_addresses, b.id, b.workspace_id, b.email_address as mailbox_address
     from outbox.messages o left join mail_messages m on m.id = o.mail_id
     join mail_mailboxes b on b.email_address = lower(substring(o.message #>> '{headers,from}' from '([^<> ]+)>?$'))
     where o.id::text = $1`,
    [form.get('id')],
  )
  if (!sent) return new Response('The mailbox that sent this is gone', { status: 404 })
  const { message, mailbox_address, to_addresses } = sent
  const answered = message.headers?.['message-id']
  if (text) {
    await database.transaction(service, (sql) =>
      receiveMail(sql, sent, {
        from: to_addresses.find(({ email }) => email === message.to) ?? { email: message.to },
        to: [{ email: mailbox_address }],
        cc: [],
        subject: `Re: ${message.subject?.replace(/^(re:\s*)+/i, '') ?? ''}`,
        text,
        html: html`<div style="white-space: pre-line">${text}</div>`.markup,
        messageId: `<${crypto.randomUUID()}@${message.to.split('@')[1]}>`,
        inReplyTo: answered,
        references: answered ? [answered] : [],
        headers: {},
        files: [],
      }),
    )
  }
  return new Response(null, { status: 303, headers: { location: `/outbox?to=${encodeURIComponent(message.to)}` } })
}
