import type { QueryClient } from '@tanstack/react-query'

/** Writes in a conversation from another page, as from its own field. */
export async function postMessage(
  queryClient: QueryClient,
  userId: string,
  message: { channelId: string; content: string },
): Promise<void> {
  const { sendMessage } = await import('~/modules/chat/messages/sendMessage')
  await sendMessage(queryClient, userId, { ...message, files: [] })
}
