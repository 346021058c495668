import { getCurrentWorkspaceId } from '~/packages/core/workspace/currentWorkspace'
import { backendClient } from '~/packages/db/backendClient'
import type { Attachment } from '~/modules/chat/messages/chatMessage'

export const filePageSize = 50

export type FileOrder = 'date' | 'name' | 'size'
export type FileSearch = {
  workspaceId: string
  query: string
  fileType: string
  channelId?: string
  /** Who sent them. */
  userId: string | null
  order: FileOrder
}

export async function fetchFiles(search: FileSearch, offset: number) {
  const { workspaceId, query, fileType, channelId, userId, order } = search
  const { data } = await backendClient
    .rpc('list_workspace_files', {
      p_workspace_id: workspaceId,
      p_query: query,
      p_file_type: fileType,
      ...(channelId && { p_channel_id: channelId }),
      ...(userId && { p_user_id: userId }),
      p_sort_by: order,
      // The newest and the largest first, and names from A on.
      p_sort_dir: order === 'name' ? 'asc' : 'desc',
      p_limit: filePageSize,
      p_offset: offset,
    })
    .throwOnError()
  return data
}

export type FoundFile = Awaited<ReturnType<typeof fetchFiles>>[number]

/** The files that the person has opened last, as far as their messages are still there. */
export async function fetchRecentViews(): Promise<FoundFile[]> {
  const { data } = await backendClient
    .from('chat_file_views')
    .select('file_id, message:chat_messages(id, parent_id, channel_id, user_id, created_at, attachments)')
    .order('viewed_at', { ascending: false })
    .limit(10)
    .throwOnError()
  return data.flatMap(({ file_id, message }) => {
    const file = (message?.attachments as Attachment[] | null)?.find(({ id }) => id === file_id)
    return message && file ? [{ ...message, ...file, file_id, message_id: message.id } as unknown as FoundFile] : []
  })
}

/** Remembers that the person has opened a file; the last time counts. */
export async function recordView(fileId: string, messageId: string): Promise<void> {
  const row = { file_id: fileId, message_id: messageId, workspace_id: getCurrentWorkspaceId() }
  const view = { ...row, viewed_at: new Date().toISOString() }
  await backendClient.from('chat_file_views').upsert(view, { onConflict: 'user_id,file_id' }).throwOnError()
}
