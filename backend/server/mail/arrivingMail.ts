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
