import { useEffect, useEffectEvent, useState } from 'react'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceSwitch } from '~/packages/core/workspace/useWorkspaceSwitch'

/**
 * Opens the workspace of a design, so that its colleagues, colours and rights are those of the design. Answers whether
 * that is done. Who was only let in to this one design stays where they are, and who is refused opens it from there.
 */
export function useWorkspaceOfDesign(workspaceId: string | undefined): boolean {
  const current = useWorkspaceId()
  const { workspaces, loading } = useCurrentWorkspace()
  const { switchWorkspace } = useWorkspaceSwitch()
  const [refused, setRefused] = useState<string>()
  const isElsewhere = workspaces.some(({ id }) => id === workspaceId && id !== current && id !== refused)
  const enter = useEffectEvent((id: string) => switchWorkspace(id).then((isOpen) => isOpen || setRefused(id)))
  useEffect(() => {
    if (isElsewhere && workspaceId) void enter(workspaceId)
  }, [isElsewhere, workspaceId])
  return workspaceId !== undefined && !isElsewhere && !(loading && workspaceId !== current)
}
