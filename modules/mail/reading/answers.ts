import type { MailToWrite } from '~/shared/mail/writeMail'
import type { Message } from '~/modules/mail/services/conversation'
import type { Address } from './mail'
import { forwardedHtml, plainMailHtml } from './mailBody'
import { buildQuotedBlock } from './quotedBlock'

type Said = { body_html: string | null; body_text: string | null } | undefined

/** Addresses as the database keeps them: objects, or only the address. */
export function addressesOf(value: unknown): Address[] {
  if (!Array.isArray(value)) return []
  return value.flatMap((one) => {
    if (typeof one === 'string') return [{ email: one }]
    return one && typeof one === 'object' && 'email' in one ? [one as Address] : []
  })
}

export const senderOf = ({ from_name, from_address }: Pick<Message, 'from_name' | 'from_address'>): string =>
  from_name || from_address || ''

/** "Re: Re: Price list" is about the price list, in whatever language the programs of others answer. */
export const withoutPrefixes = (subject: string): string =>
  subject.replace(
    /^((re|fwd?|sv|vs|vl|aw|wg|antw|doorst|tr|rv|res|enc|odp|pd|ynt|απ|πρθ|השב|הועבר|回复|答复|转发|回覆|轉寄)\s*[:：]\s*)+/i,
    '',
  )

/** What a message says, clean, with the pictures that came along. */
function markupOf({ mail_attachments }: Message, said: Said): string {
  const pictures = mail_attachments.flatMap(({ content_id }) => content_id ?? [])
  return forwardedHtml(said?.body_html || plainMailHtml(said?.body_text ?? ''), pictures)
}

const quoteOf = (message: Message, said: Said, kind: 'forward' | 'reply'): string =>
  buildQuotedBlock(
    {
      fromName: senderOf(message),
      fromAddress: message.from_address ?? '',
      date: message.sent_at ?? message.received_at,
      subject: message.subject,
      html: markupOf(message, said),
    },
    kind,
  )

/** An answer to a message: to its sender, or to everybody who has it, but never to oneself. */
export function answerTo(message: Message, said: Said, own: string[], toAll = false): MailToWrite {
  const mine = new Set(own.map((address) => address.toLowerCase()))
  const others = (addresses: Address[]) =>
    addresses.map(({ email }) => email).filter((one) => !mine.has(one.toLowerCase()))
  const to = addressesOf(message.to_addresses)
  // After one's own mail the talk goes on with whom it was for.
  const first = message.is_outbound ? to.map(({ email }) => email) : [message.reply_to || message.from_address || '']
  const rest = others([...(message.is_outbound ? [] : to), ...addressesOf(message.cc_addresses)])
  return {
    to: first.join(', '),
    name: message.is_outbound ? undefined : senderOf(message),
    cc: toAll ? rest.filter((one) => !first.includes(one)).join(', ') : undefined,
    subject: `Re: ${withoutPrefixes(message.subject)}`,
    quote: quoteOf(message, said, 'reply'),
    mailboxId: message.mailbox_id,
    answers: { id: message.id, header: message.message_id_header, threadId: message.thread_id },
  }
}

/** The message for somebody else, as it was, with its files. */
export const forwardOf = (message: Message, said: Said): MailToWrite => ({
  subject: `Fwd: ${withoutPrefixes(message.subject)}`,
  quote: quoteOf(message, said, 'forward'),
  mailboxId: message.mailbox_id,
  forwards: message.id,
})
