import type { QueryClient } from '@tanstack/react-query'
import type { Attachment, ChatMessage, Loaded } from '~/modules/chat/messages/chatMessage'
import { placeKey } from '~/modules/chat/messages/messagesData'
import { isShownImage } from '~/packages/core/files/isShownImage'

export type ShownFile = { file: Attachment; message: ChatMessage }

/** Pictures and films are looked at here; other files are downloaded. */
export const isLookedAt = ({ type }: Pick<Attachment, 'type'>) => isShownImage(type) || type.startsWith('video/')

/** The pictures and films of the conversation in which a message stands, as far as it is loaded. */
export function shownFiles(queryClient: QueryClient, message: ChatMessage): ShownFile[] {
  const place = { channelId: message.channel_id, parentId: message.parent_id ?? undefined }
  const loaded = queryClient.getQueryData<Loaded>(placeKey(place))?.messages ?? []
  const messages = loaded.some(({ id }) => id === message.id) ? loaded : [message]
  return messages.flatMap((one) =>
    one.attachments.filter(isLookedAt).map((file) => ({ file, message: one.id === message.id ? message : one })),
  )
}
