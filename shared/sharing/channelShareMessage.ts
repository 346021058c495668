import { text } from '~/packages/core/text'

const messages = {
  copy: text('chat:team.channelLinkCopied', 'Link copied'),
  qr: text('chat:team.channelQrDownloaded', 'QR code downloaded'),
  sms: text('chat:team.channelSentViaSms', 'Sent via SMS'),
  native: text('chat:team.channelSharedViaDevice', 'Shared via device'),
}
const otherwise = text('chat:team.channelShared', 'Shared')

/** What to say once the link to a conversation was shared in some way. */
export function channelShareMessage(method: string, translate: (key: string, english: string) => string): string {
  const { key, english } = Object.entries(messages).find(([name]) => name === method)?.[1] ?? otherwise
  return translate(key, english)
}
