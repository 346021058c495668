import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'

/** How many documents lie in each folder, and how many the AI knows. */
export const documentCountsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['hub-ai-doc-count', workspaceId],
    queryFn: ({ signal }) =>
      fetchAllRows(() =>
        backendClient.rpc('count_documents', { p_workspace_id: workspaceId }).order('folder_id').abortSignal(signal),
      ),
    enabled: workspaceId !== '',
    refetchOnMount: 'always',
  })
