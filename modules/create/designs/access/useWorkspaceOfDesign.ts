import { useEffect, useEffectEvent } from 'react'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceSwitch } from '~/packages/core/workspace/useWorkspaceSwitch'

/**
 * Opens the workspace of a design, so that its colleagues, colours and rights are those of the design. Answers whether
 * that is done. Who was only let in to this one design stays where they are.
 */
export function useWorkspaceOfDesign(workspaceId: string | undefined): boolean {
  const current = useWorkspaceId()
  const { workspaces, loading } = useCurrentWorkspace()
  const { switchWorkspace } = useWorkspaceSwitch()
  const isElsewhere = workspaces.some(({ id }) => id === workspaceId && id !== current)
  const enter = useEffectEvent(() => workspaceId && switchWorkspace(workspaceId))
  useEffect(() => {
    if (isElsewhere) void enter()
  }, [isElsewhere, workspaceId])
  return workspaceId !== undefined && !isElsewhere && !(loading && workspaceId !== current)
}
