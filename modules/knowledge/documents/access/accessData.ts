import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** Who may open which document, page or folder that is not for everybody. */
export const aclQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['kb-acl', workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('acl')
        .select('id, principal_type, principal_id, permission_level, resource_type, resource_id')
        .eq('workspace_id', workspaceId)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })
