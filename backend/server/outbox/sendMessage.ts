import type { Sql } from '~/backend/server/database/database'

export type Message = {
  /** `service`: a request to an outside service, such as a payment or a print order. */
  kind: 'mail' | 'text' | 'call' | 'service'
  /** An address, a number, or the name of the service. */
  to: string
  subject?: string
  text?: string
  /** The designed form of a mail; `text` is what it says without it. */
  html?: string
  /** What all who get a mail read above it; without them it comes from the platform. */
  headers?: { from: string; to: string; cc?: string; 'reply-to'?: string }
  /** What the message asks to open. */
  link?: { label: string; href: string }
  /** A code to type. */
  code?: string
  /** What a service would be told. */
  details?: unknown
}

/** Sends mail, texts and calls. This machine has no account for any of them, so the outbox keeps and shows them. */
export async function sendMessage(sql: Sql, message: Message): Promise<void> {
  await sql.query('insert into outbox.messages (recipient, message) values ($1, $2)', [message.to, message])
}
