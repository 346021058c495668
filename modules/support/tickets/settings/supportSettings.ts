import { queryOptions } from '@tanstack/react-query'
import { foldersForAi } from '~/packages/core/knowledge/foldersForAi'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'

export const supportSettingsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['support-settings', workspaceId],
    queryFn: async ({ signal }) => {
      const settings = backendClient
        .from('tenant_support_settings')
        .select('feedback_widget_config, knowledge_folder_ids')
        .eq('workspace_id', workspaceId)
      const { data } = await settings.abortSignal(signal).maybeSingle().throwOnError()
      return data ?? { feedback_widget_config: null, knowledge_folder_ids: [] }
    },
    enabled: workspaceId !== '',
  })

type Changes = { feedback_widget_config?: Json; knowledge_folder_ids?: string[] }

export async function saveSupportSettings(workspace_id: string, changes: Changes): Promise<void> {
  const row = backendClient
    .from('tenant_support_settings')
    .upsert({ workspace_id, ...changes }, { onConflict: 'workspace_id' })
  await row.select('id').single().throwOnError()
}

/** Folders of the knowledge base, without those that are kept out of AI, with the number of their pages. */
export const knowledgeSourceFoldersQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['kb-source-folders', workspaceId],
    queryFn: async ({ signal }) => {
      const folders = backendClient
        .from('knowledge_folders')
        .select('id, name, parent_id, exclude_from_ai, color, created_at, pages(count)')
        .eq('workspace_id', workspaceId)
        .is('deleted_at', null)
        .is('pages.deleted_at', null)
        .order('name')
      const { data } = await folders.abortSignal(signal).throwOnError()
      return foldersForAi(data).map(({ pages, parent_id, ...folder }) => ({
        ...folder,
        parent_folder_id: parent_id,
        document_count: pages[0]?.count ?? 0,
      }))
    },
    enabled: workspaceId !== '',
    staleTime: 5 * 60_000,
  })
