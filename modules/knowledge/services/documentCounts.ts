import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** How many documents lie in each folder, and how many the AI knows. */
export const documentCountsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['hub-ai-doc-count', workspaceId],
    queryFn: async ({ signal }) => {
      const counting = backendClient.rpc('count_documents', { p_workspace_id: workspaceId }).abortSignal(signal)
      const { data } = await counting.throwOnError()
      return data
    },
    enabled: workspaceId !== '',
    refetchOnMount: 'always',
  })
