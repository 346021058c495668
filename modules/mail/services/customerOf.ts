import { writerOf } from '~/packages/core/mail/writerOf'
import { messagesOf, type Conversation } from './conversation'

export type Customer = {
  messageId: string
  email: string
  name: string
  /** Not where only we wrote. */
  hasWritten: boolean
}

/** Who is at the other end of a conversation, with the latest that they wrote: else the one whom we wrote to. */
export function customerOf(conversation: Conversation): Customer | undefined {
  const { messages } = messagesOf(conversation)
  const opened = messages.find(({ id, is_outbound }) => id === conversation.id && !is_outbound)
  const said = opened ?? messages.findLast(({ is_outbound }) => !is_outbound)
  if (said?.from_address) {
    const { from_address, from_name, reply_to } = said
    const email = writerOf({ from: { email: from_address }, replyTo: reply_to ?? undefined })
    // A form writes for somebody else, whose name it does not have.
    return { messageId: said.id, email, name: email === from_address ? (from_name ?? '') : '', hasWritten: true }
  }
  const sent = messages.at(-1)
  const [first] = Array.isArray(sent?.to_addresses) ? sent.to_addresses : []
  if (!sent || !first || typeof first !== 'object' || !('email' in first) || typeof first.email !== 'string')
    return undefined
  const name = typeof first.name === 'string' ? first.name : ''
  return { messageId: sent.id, email: first.email, name, hasWritten: false }
}
