import { useQuery } from '@tanstack/react-query'
import { useQuiet } from '~/packages/core/boot/useQuiet'
import { omnarSettingsQuery } from '~/packages/core/workspace/omnarSettings'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'

/** Reads what the identity service says of the workspace, for `getCachedOmnarSettings`. */
export function IdentitySettings() {
  const workspaceId = useWorkspaceId()
  const isQuiet = useQuiet()
  useQuery({ ...omnarSettingsQuery(workspaceId), enabled: isQuiet && workspaceId !== '' })
  return null
}
