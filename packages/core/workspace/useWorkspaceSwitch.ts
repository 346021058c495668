import { useIsMutating, useMutation, useQueryClient, type QueryClient } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { enterWorkspace } from './currentWorkspace'
import { omnarContextQuery } from './omnarContextData'
import { myMembershipsQuery } from './workspacesData'

const mutationKey = ['switch-workspace']

/** Opens another workspace of the person once its rights are known, so that no page shows the rights of the old one. */
async function switchWorkspace(queryClient: QueryClient, workspaceId: string): Promise<void> {
  const userId = getOmnarSession()?.user_id ?? ''
  const query = myMembershipsQuery(userId)
  const find = async (staleTime: number) => {
    const memberships = await queryClient.fetchQuery({ ...query, staleTime })
    return memberships.find((membership) => membership.workspace_id === workspaceId)
  }
  // They may have joined a moment ago.
  const membership = (await find(Infinity)) ?? (await find(0))
  if (!membership) throw new Error('You do not belong to this workspace')
  await queryClient.prefetchQuery(omnarContextQuery(userId, workspaceId))
  enterWorkspace(membership)
  // The next sign-in, perhaps on another device, opens the same workspace.
  void backendClient.functions.invoke('set-workspace-context', { body: { workspace_id: workspaceId } })
}

export function useWorkspaceSwitch() {
  const queryClient = useQueryClient()
  const { mutate } = useMutation({ mutationKey, mutationFn: (id: string) => switchWorkspace(queryClient, id) })
  return { switchWorkspace: mutate, isTransitioning: useIsMutating({ mutationKey }) > 0 }
}
