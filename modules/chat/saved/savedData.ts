import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { normalizeChatMessage } from '~/modules/chat/messages/chatMessage'

/** What the person wants to come back to, the latest first. What they may no longer read is left out. */
export const savedQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['chat-saved', workspaceId],
    queryFn: async () => {
      const rows = await fetchAllRows(() =>
        backendClient
          .from('chat_saved_messages')
          .select('id, message:chat_messages(*)')
          .eq('workspace_id', workspaceId)
          .order('created_at', { ascending: false })
          .order('id'),
      )
      return rows.flatMap(({ message }) => (message && !message.is_deleted ? [normalizeChatMessage(message)] : []))
    },
    enabled: workspaceId !== '',
    staleTime: 5 * 60_000,
  })

/** Messages that will come back to the person, the next one first. */
export const remindersQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['chat-reminders', workspaceId],
    queryFn: async () => {
      const rows = await fetchAllRows(() =>
        backendClient
          .from('chat_message_reminders')
          .select('id, remind_at, message:chat_messages(*)')
          .eq('workspace_id', workspaceId)
          .eq('is_triggered', false)
          .order('remind_at')
          .order('id'),
      )
      return rows.flatMap(({ remind_at, message }) =>
        message && !message.is_deleted ? [{ remind_at, message: normalizeChatMessage(message) }] : [],
      )
    },
    enabled: workspaceId !== '',
  })

/** Brings a message back at that time, in place of an earlier one; without a time not at all. */
export async function remindOfMessage(workspaceId: string, messageId: string, at: Date | null): Promise<void> {
  const table = backendClient.from('chat_message_reminders')
  if (at) {
    const row = { workspace_id: workspaceId, message_id: messageId, remind_at: at.toISOString(), is_triggered: false }
    await table.upsert(row, { onConflict: 'user_id,message_id' }).throwOnError()
  } else await table.delete().eq('message_id', messageId).throwOnError()
}

export async function setSaved(workspaceId: string, messageId: string, isSaved: boolean): Promise<void> {
  const table = backendClient.from('chat_saved_messages')
  const row = { workspace_id: workspaceId, message_id: messageId }
  if (isSaved) await table.upsert(row, { onConflict: 'user_id,message_id', ignoreDuplicates: true }).throwOnError()
  else await table.delete().eq('message_id', messageId).throwOnError()
}
