import * as v from 'valibot'

const id = v.pipe(v.string(), v.uuid())
const address = v.pipe(v.string(), v.trim(), v.email('This is not a mail address'))
const addresses = v.pipe(v.array(address), v.maxLength(100))

/** What `mail-send` is asked for. Whatever it doesn't know yet it refuses, or a draft would be sent. */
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
  /** The customer records on whose pages it was written. */
  record: v.optional(v.strictObject({ contactId: v.optional(id), dealId: v.optional(id) }), {}),
})

export type MailToSend = v.InferOutput<typeof mailToSend>
