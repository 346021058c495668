import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** Who may open which document, page or folder that is not for everybody. */
export const aclQuery = (workspaceId: string) =>
  backendQuery(
    ['kb-acl', workspaceId],
    () =>
      backendClient
        .from('acl')
        .select('id, principal_type, principal_id, permission_level, resource_type, resource_id')
        .eq('workspace_id', workspaceId),
    { staleTime: 60_000 },
  )
