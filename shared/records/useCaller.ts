import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'

/** In whose name and for which workspace a change is made. Without both nothing is written. */
export function useCaller() {
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  return () => {
    if (!workspaceId || !userId) throw new Error('Missing context')
    return { workspaceId, userId }
  }
}
