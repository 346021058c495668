import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { bestFirst } from './bestFirst'

/** Records of the workspace that fit the text, as far as the person may read them. */
export function recordSearchQuery(workspaceId: string, text: string) {
  return queryOptions({
    queryKey: ['record-search', workspaceId, text],
    queryFn: async ({ signal }) => {
      const search = { p_workspace_id: workspaceId, p_query: text }
      const { data } = await backendClient.rpc('search_workspace', search).abortSignal(signal).throwOnError()
      return bestFirst(data, text)
    },
    enabled: workspaceId !== '' && text !== '',
    placeholderData: keepPreviousData,
  })
}
