import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { chooseWorkspace, enterWorkspace } from './currentWorkspace'
import { readSupportViewSession } from './supportView'
import { useWorkspaceId } from './useWorkspaceId'
import { subscribeWorkspaceAccess } from './workspaceAccess'
import { myMembershipsQuery } from './workspacesData'

/** For the frame: sees to it that a workspace is open, and keeps the person's rights in it current. */
export function useOpenWorkspace() {
  const userId = useUserId()
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const memberships = useQuery({ ...myMembershipsQuery(userId), enabled: userId !== '' })
  const isVisit = readSupportViewSession() !== null
  const chosen = isVisit ? undefined : chooseWorkspace(memberships.data ?? [], workspaceId)

  useEffect(() => {
    if (chosen) enterWorkspace(chosen)
  }, [chosen])
  useEffect(() => {
    if (userId && workspaceId) return subscribeWorkspaceAccess(queryClient, workspaceId, userId)
  }, [queryClient, userId, workspaceId])

  const isWithout = memberships.data?.length === 0 && !isVisit
  return { memberships, isOpen: workspaceId !== '' && !isWithout, isWithout }
}
