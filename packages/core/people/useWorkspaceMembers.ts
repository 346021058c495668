import { useQuery } from '@tanstack/react-query'
import { isRoleAtLeast } from '~/packages/core/rights/roles'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { workspaceMembersQuery, type Member } from './membersData'

const nobody: Member[] = []

/** The people of the current workspace by name. */
export function useWorkspaceMembers() {
  const workspaceId = useWorkspaceId()
  const { data: members = nobody, isPending } = useQuery({
    ...workspaceMembersQuery(workspaceId),
    enabled: workspaceId !== '',
  })
  return {
    members,
    /** Those who run the workspace, with the time they were last active. */
    administrators: members.filter((member) => isRoleAtLeast(member.role, 'admin')),
    isLoading: isPending,
  }
}
