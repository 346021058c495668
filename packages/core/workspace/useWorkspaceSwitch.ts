import { useIsMutating, useQueryClient, type QueryClient } from '@tanstack/react-query'
import { ensureSessionTenant } from '~/packages/core/identity/bootstrapSession'
import { translations } from '~/packages/core/translations'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { enterWorkspace } from './currentWorkspace'
import { omnarContextQuery } from './omnarContextData'
import { myMembershipsQuery } from './workspacesData'

const mutationKey = ['switch-workspace']

/** Leaves the page in view for one that is open in both workspaces, at the moment in which the other one opens. */
type Land = () => unknown

/**
 * Opens another workspace of the person once its rights are known and the backend's tokens name it, so that no page
 * shows or sends anything of the old one. Until then, and when the new one refuses them, they stay where they are.
 */
async function openWorkspace(queryClient: QueryClient, workspaceId: string, land?: Land): Promise<void> {
  const userId = getOmnarSession()?.user_id ?? ''
  const query = myMembershipsQuery(userId)
  const find = async (staleTime: number) => {
    const memberships = await queryClient.fetchQuery({ ...query, staleTime })
    return memberships.find((membership) => membership.workspace_id === workspaceId)
  }
  // They may have joined a moment ago.
  const membership = (await find(Infinity)) ?? (await find(0))
  if (!membership) throw new Error('You are not a member of this workspace')
  const [isNamed] = await Promise.all([
    ensureSessionTenant(workspaceId),
    queryClient.prefetchQuery(omnarContextQuery(userId, workspaceId)),
  ])
  if (!isNamed) throw new Error('The backend did not open this workspace')
  await land?.()
  enterWorkspace(membership)
}

/** Answers whether it is open. Why it is not, the person is told. */
export function switchWorkspace(queryClient: QueryClient, workspaceId: string, land?: Land): Promise<boolean> {
  const mutation = queryClient.getMutationCache().build(queryClient, {
    mutationKey,
    mutationFn: (id: string) => openWorkspace(queryClient, id, land),
    meta: { failureTitle: translations.t('common:workspace.notOpened', 'Failed to switch workspace') },
  })
  return mutation.execute(workspaceId).then(
    () => true,
    () => false,
  )
}

export function useWorkspaceSwitch() {
  const queryClient = useQueryClient()
  return {
    switchWorkspace: (workspaceId: string, land?: Land) => switchWorkspace(queryClient, workspaceId, land),
    isTransitioning: useIsMutating({ mutationKey }) > 0,
  }
}
