import * as v from 'valibot'
import { mailable } from '~/backend/server/mail/mailable'

const id = v.pipe(v.string(), v.uuid())
const address = v.pipe(v.string(), v.trim(), mailable())
const addresses = v.pipe(v.array(address), v.maxLength(100, 'An email goes to at most 100 addresses'))
const messageId = v.pipe(v.string(), v.maxLength(998), v.regex(/^<[^<>\s]+>$/))

/** What `mail-send` is asked for. Whatever it doesn't know it refuses, or people would believe that it was done. */
export const mailToSend = v.strictObject({
  workspaceId: id,
  mailboxId: id,
  /** Made by the page, once for each mail. */
  requestId: id,
  to: v.pipe(addresses, v.minLength(1, 'Say to whom the mail goes')),
  cc: v.optional(addresses, []),
  bcc: v.optional(addresses, []),
  replyTo: v.optional(address),
  subject: v.pipe(v.string(), v.maxLength(998), v.regex(/^[^\r\n]*$/)),
  bodyHtml: v.string(),
  /** What it says without markup and signature. */
  bodyText: v.optional(v.string(), ''),
  /** The mail that this one answers, by its Message-ID. */
  inReplyToHeader: v.optional(messageId),
  /** Files of mails that the caller may read: those of the draft, or of what is forwarded. */
  attachments: v.optional(v.pipe(v.array(id), v.maxLength(100)), []),
  /** The draft that it was until now. */
  draftId: v.optional(id),
  /** When it goes out; at once without it. */
  scheduledAt: v.optional(v.pipe(v.string(), v.isoTimestamp())),
  /** The customer records on whose pages it was written. */
  record: v.optional(v.strictObject({ contactId: v.optional(id), dealId: v.optional(id) }), {}),
})

export type MailToSend = v.InferOutput<typeof mailToSend>
