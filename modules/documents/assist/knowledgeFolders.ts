import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { foldersForAi } from '~/packages/core/knowledge/foldersForAi'

type Folder = { id: string; name: string; parent_id: string | null; exclude_from_ai: boolean | null }

/** Folders of the company's knowledge that an AI may read. None for those who don't work with Knowledge. */
export const knowledgeFoldersQuery = (workspaceId: string) => ({
  ...backendQuery<Folder[]>(
    ['assist-knowledge-folders', workspaceId],
    () =>
      backendClient
        .from('knowledge_folders')
        .select('id, name, parent_id, exclude_from_ai')
        .eq('workspace_id', workspaceId)
        .is('deleted_at', null)
        .order('name'),
    { staleTime: 60_000 },
  ),
  select: foldersForAi<Folder>,
})
