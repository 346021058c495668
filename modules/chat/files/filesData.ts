import { getCurrentWorkspaceId } from '~/packages/core/workspace/currentWorkspace'
import { backendClient } from '~/packages/db/backendClient'

export const filePageSize = 50

export type FileSearch = { workspaceId: string; query: string; fileType: string; channelId?: string }

export async function fetchFiles({ workspaceId, query, fileType, channelId }: FileSearch, offset: number) {
  const { data } = await backendClient
    .rpc('list_workspace_files', {
      p_workspace_id: workspaceId,
      p_query: query,
      p_file_type: fileType,
      ...(channelId && { p_channel_id: channelId }),
      p_limit: filePageSize,
      p_offset: offset,
    })
    .throwOnError()
  return data
}

/** Remembers that the person has opened a file; the last time counts. */
export async function recordView(fileId: string, messageId: string): Promise<void> {
  const row = { file_id: fileId, message_id: messageId, workspace_id: getCurrentWorkspaceId() }
  const view = { ...row, viewed_at: new Date().toISOString() }
  await backendClient.from('chat_file_views').upsert(view, { onConflict: 'user_id,file_id' }).throwOnError()
}
