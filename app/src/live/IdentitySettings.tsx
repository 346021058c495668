import { useQuery } from '@tanstack/react-query'
import { omnarSettingsQuery } from '~/packages/core/workspace/omnarSettings'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'

/** Reads what the identity service says of the workspace, for `getCachedOmnarSettings`. */
export function IdentitySettings() {
  const workspaceId = useWorkspaceId()
  useQuery({ ...omnarSettingsQuery(workspaceId), enabled: workspaceId !== '' })
  return null
}
