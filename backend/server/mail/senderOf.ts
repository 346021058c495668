import { mailHost } from '~/backend/functions/mail/domains/records'
import type { Message } from '~/backend/server/outbox/sendMessage'
import { fullAddress } from './fullAddress'

export const addressIn = (sender: string) => /<([^<>]+)>\s*$/.exec(sender)?.[1] ?? sender

/** Whom a mail names as its sender: a mailbox, or else the platform at its own address, where it writes for a company under that name. */
export function senderOf({ headers, company }: Pick<Message, 'headers' | 'company'>, address: string): string {
  if (headers?.from) return headers.from
  const own = process.env.MAIL_FROM || `Zorvex <no-reply@${mailHost(address)}>`
  return company ? fullAddress(company, addressIn(own)) : own
}
