import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { usePainted } from '~/packages/core/boot/usePainted'
import { useUserId } from '~/packages/core/identity/useUserId'
import { chooseWorkspace, enterWorkspace } from './currentWorkspace'
import { readSupportViewSession, readVisit } from './supportView'
import { useWorkspaceId } from './useWorkspaceId'
import { useWorkspaceSwitch } from './useWorkspaceSwitch'
import { subscribeWorkspaceAccess } from './workspaceAccess'
import { myMembershipsQuery, suspendedWorkspacesQuery } from './workspacesData'

/**
 * For the frame: sees to it that a workspace is open, and keeps the person's rights in it current. A link may name the
 * workspace that it belongs to; when that cannot be opened, the link is to be forgotten.
 */
export function useOpenWorkspace(linkedSlug: string | null, onRefused: () => void) {
  const userId = useUserId()
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const query = useQuery({
    ...myMembershipsQuery(userId),
    enabled: userId !== '',
    // Nothing tells somebody without a workspace that theirs was restored, or that they are in one by now.
    refetchInterval: ({ state }) => (state.data?.length === 0 ? 15_000 : false),
  })
  const memberships = query.data ?? []
  const isVisit = readSupportViewSession() !== null
  // Mails name it by its id, which stays when its addresses change.
  const linked = memberships.find(({ workspace }) => workspace.slug === linkedSlug || workspace.id === linkedSlug)
  const isLost = !isVisit && query.isSuccess && !memberships.some(({ workspace_id }) => workspace_id === workspaceId)
  const closed = useQuery({
    ...suspendedWorkspacesQuery(userId),
    enabled: userId !== '' && isLost && (workspaceId !== '' || memberships.length === 0),
  })
  const suspended = isLost
    ? (closed.data?.find(({ id }) => id === workspaceId) ?? (memberships.length === 0 ? closed.data?.[0] : undefined))
    : undefined
  // Nobody is led elsewhere before it is known why the workspace is gone.
  const isWaiting = isLost && closed.isLoading
  const own = isVisit || isWaiting || suspended ? undefined : chooseWorkspace(memberships, workspaceId)
  const arrivingAt = isVisit || linked?.workspace_id === workspaceId ? undefined : linked?.workspace_id
  const { switchWorkspace } = useWorkspaceSwitch()
  const arrive = useEffectEvent(async (id: string) => {
    if (!(await switchWorkspace(id))) onRefused()
  })

  useEffect(() => {
    if (own) enterWorkspace(own)
  }, [own])
  useEffect(() => {
    if (arrivingAt) void arrive(arrivingAt)
  }, [arrivingAt])
  // What was read while the workspace was closed to them was empty.
  const isClosed = isLost && workspaceId !== ''
  useEffect(() => {
    if (isClosed) return () => void queryClient.invalidateQueries()
  }, [isClosed, queryClient])
  const isPainted = usePainted()
  useEffect(() => {
    if (isPainted && userId && workspaceId && !readVisit())
      return subscribeWorkspaceAccess(queryClient, workspaceId, userId)
  }, [isPainted, queryClient, userId, workspaceId])

  const isWithout = query.data?.length === 0 && !isVisit && !isWaiting && !suspended
  const isElsewhere = linkedSlug !== null && !linked && !isVisit
  return {
    query,
    /** The workspace worked in, which the platform has closed for now. */
    suspended,
    /** The workspace that opens without the link. */
    own: own?.workspace,
    isWithout,
    /** The link belongs to a workspace that the person does not; they may have joined it since the last reading. */
    isForeign: isElsewhere && query.isSuccess && !query.isFetching,
    isOpen:
      workspaceId !== '' &&
      !isWithout &&
      !isWaiting &&
      !suspended &&
      !isElsewhere &&
      (!linked || linked.workspace_id === workspaceId),
  }
}
