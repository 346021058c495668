import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** Whether the person follows a thread; null where they don't. */
export const followingQuery = (threadId: string, userId: string) =>
  queryOptions({
    queryKey: ['thread-following', threadId, userId],
    queryFn: async () => {
      const rows = backendClient.from('chat_thread_participants').select('is_muted').eq('thread_id', threadId)
      return (await rows.eq('user_id', userId).maybeSingle().throwOnError()).data
    },
  })

type Wish = { isFollowing: boolean; isMuted: boolean }

/** Each asks for the row back: what the rules skip would read as done. */
export async function setFollowing(workspaceId: string, threadId: string, userId: string, wish: Wish): Promise<void> {
  const table = backendClient.from('chat_thread_participants')
  const row = { workspace_id: workspaceId, thread_id: threadId, user_id: userId, is_muted: wish.isMuted }
  if (wish.isFollowing) {
    await table.upsert(row, { onConflict: 'user_id,thread_id' }).select('id').single().throwOnError()
  } else await table.delete().match({ thread_id: threadId, user_id: userId }).select('id').single().throwOnError()
}

export async function markThreadRead(messageId: string): Promise<void> {
  await backendClient.rpc('mark_thread_read', { p_message_id: messageId }).throwOnError()
}
