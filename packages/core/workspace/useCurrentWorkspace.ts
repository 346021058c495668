import { useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { rememberLast } from '~/packages/core/rememberLast'
import { isRoleAtLeast } from '~/packages/core/rights/roles'
import { useSharedQuery } from '~/packages/db/useSharedQuery'
import { readSupportViewSession } from './supportView'
import { updateWorkspace } from './updateWorkspace'
import { useWorkspaceId } from './useWorkspaceId'
import { switchWorkspace } from './useWorkspaceSwitch'
import { type MyMembership, myMembershipsQuery, workspaceQuery } from './workspacesData'

/** Whoever looks at a workspace in another role has that one there, and no rights of their own beside it. */
const inRole = rememberLast((membership: MyMembership, role: string): MyMembership => ({
  ...membership,
  role,
  custom_role_id: null,
  custom_role: null,
  module_permissions: {},
}))

/**
 * The workspace worked in, and the person's membership of it. A query needs only its id: `useWorkspaceId` has that
 * before the workspace itself is read.
 */
export function useCurrentWorkspace() {
  const queryClient = useQueryClient()
  const userId = useUserId()
  const workspaceId = useWorkspaceId()
  const memberships = useSharedQuery(myMembershipsQuery(userId), userId !== '')
  const held = memberships.data?.find((membership) => membership.workspace_id === workspaceId) ?? null
  const view = readSupportViewSession()
  const previewedRole = view?.workspaceId === workspaceId ? view.simulatedRole : null
  const currentMembership = held && previewedRole ? inRole(held, previewedRole) : held
  const isVisit = memberships.isSuccess && !held && workspaceId !== ''
  const visited = useSharedQuery(workspaceQuery(workspaceId), isVisit)
  return {
    currentWorkspace: currentMembership?.workspace ?? visited.data ?? null,
    currentMembership,
    /** The person belongs to none, as a guest or somebody who runs the platform may. */
    isWithoutWorkspace: memberships.data?.length === 0 && !view,
    /** Every workspace that the person belongs to. */
    workspaces: memberships.data?.map((membership) => membership.workspace) ?? [],
    isAdmin: isRoleAtLeast(currentMembership?.role, 'admin'),
    canEdit: isRoleAtLeast(currentMembership?.role, 'editor'),
    loading: memberships.isPending || (isVisit && visited.isPending),
    /** Opens another workspace; answers whether it is open. */
    selectWorkspace: (id: string) => switchWorkspace(queryClient, id),
    /** Stores what changes, and shows it. */
    updateWorkspace: async (...change: Parameters<typeof updateWorkspace>) => {
      await updateWorkspace(...change)
      await queryClient.invalidateQueries({ queryKey: ['workspaces'] })
    },
  }
}
