import type { Sql } from '~/backend/server/database/database'
import { runLater } from '~/backend/server/jobs/runLater'
import { directionOf } from '~/packages/core/languages/directionOf'
import { languageWritten } from '~/packages/core/languages/languageWritten'
import { lineOf } from '~/packages/core/markup/textOf'

export type Message = {
  /** `service`: a request to an outside service, such as a payment or a print order. */
  kind: 'mail' | 'text' | 'call' | 'service'
  /** An address, a number, or the name of the service. */
  to: string
  subject?: string
  /** In which workspace it was written. */
  workspace_id?: string
  /** The company for which the platform writes to somebody outside, where no mailbox of theirs does. */
  company?: string
  /** Which of several companies of the workspace writes. */
  entity_id?: string | null
  /** Written by the platform itself about accounts and joining: whoever runs it may read the subject. */
  isOfPlatform?: boolean
  text?: string
  /** The designed form of a mail; `text` is what it says without it. */
  html?: string
  /** What all who get a mail read above it; without a sender it comes from the platform. */
  headers?: {
    from?: string
    to: string
    cc?: string
    'reply-to'?: string
    'message-id'?: string
    'in-reply-to'?: string
    references?: string
    'auto-submitted'?: string
    /** The group that has handed the mail on, so that it does not come there again. */
    'x-loop'?: string
    /** Where mail programs unsubscribe by one click. */
    'list-unsubscribe'?: string
  }
  /** Files in the bucket of mail; the text shows those with a `cid` by that name. */
  attachments?: { name: string; type: string | null; path: string; cid?: string }[]
  /** An event for the calendar of whoever gets the mail: a file as RFC 5545 has it. */
  calendar?: { method: string; file: string }
  /** What the message asks to open. */
  link?: { label: string; href: string }
  /** A second way, below the first. */
  otherLink?: Message['link']
  /** A code to type. */
  code?: string
  /** The agreement about a grant of shares that it takes along, which hears if nobody takes the mail. */
  agreement?: string
  /** The invitation into a workspace, whose sender hears if nobody takes the mail. */
  invitation?: string
  /** The document of one person to whom it leads, whose sender hears if nobody takes the mail. */
  signable?: string
  /** The answer to a ticket that it is, which says there if nobody takes the mail. */
  answer?: string
  /** What a service would be told. */
  details?: unknown
}

/** Mail programs read from the left what does not say otherwise. Whole pages say it themselves. */
export const inDirection = (html: string): string =>
  html.includes('<html') || directionOf(languageWritten(lineOf(html))) === 'ltr' ? html : `<div dir="rtl">${html}</div>`

/**
 * Sends mail, texts and calls. The outbox keeps and shows them all. Mail goes on to the mail server and texts to their
 * provider, where this copy has one; `mailId` is the message in a mailbox that hears what became of it, `recipientId` that of a campaign.
 */
export async function sendMessage(sql: Sql, message: Message, mailId?: string, recipientId?: string): Promise<void> {
  const { html } = message
  const [kept] = await sql.query<{ id: string }>(
    'insert into outbox.messages (recipient, message, mail_id, recipient_id) values ($1, $2, $3, $4) returning id',
    [message.to, { ...message, ...(html && { html: inDirection(html) }) }, mailId ?? null, recipientId ?? null],
  )
  const waiting = { id: String(kept?.id), workspace_id: message.workspace_id }
  if (message.kind === 'mail' && process.env.SMTP_URL) {
    // Somebody waits for a code or a link, and passes by what goes to many.
    const isAwaited = message.isOfPlatform && !message.headers?.['list-unsubscribe']
    const single = isAwaited ? 'hand-over-account-mail' : 'hand-over-mail'
    await runLater(sql, recipientId ? 'hand-over-campaign-mail' : single, waiting)
  }
  if (message.kind === 'text' && process.env.TEXTS_ADDRESS) await runLater(sql, 'hand-over-text', waiting)
}
