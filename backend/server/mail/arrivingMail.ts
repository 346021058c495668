import type { MailHeaders } from './judgeMail'

export type MailAddress = { email: string; name?: string }

/** A file in the bucket of mail. Whoever stored it may open it by its name. */
export type MailFile = {
  name: string
  type: string | null
  size_bytes: number
  storage_path: string
  content_id: string | null
  created_by: string | null
}

export type ArrivingMail = {
  from: MailAddress
  replyTo?: string
  to: MailAddress[]
  cc: MailAddress[]
  subject: string
  text: string
  html: string | null
  sentAt?: string
  messageId: string
  inReplyTo?: string
  references: string[]
  headers: MailHeaders
  files: MailFile[]
  /** Of a mail that another provider took some time ago, and has told of only now. */
  earlier?: { receivedAt: string; isRead: boolean; /** As the provider names the conversation. */ thread?: string }
}

/** The first words of a text, as lists show them. */
export const previewOf = (text: string): string | null => text.replace(/\s+/g, ' ').trim().slice(0, 180) || null

const endings: Record<string, string> = { calendar: 'ics', rfc822: 'eml', plain: 'txt', jpeg: 'jpg', 'svg+xml': 'svg' }

/** Invitations and forwarded mails often come without a name. By the ending of theirs, devices know what opens them. */
export function nameOfFile(name: string | null | undefined, type: string, index: number): string {
  if (name) return name
  const [, kind = ''] = type.toLowerCase().split('/')
  const ending = endings[kind] ?? (/^[a-z\d]{2,4}$/.test(kind) ? kind : undefined)
  return `attachment-${index + 1}${ending ? `.${ending}` : ''}`
}
