import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { inviteGroupsQuery } from './groupsData'
import { useWorkspaceMembers } from './useWorkspaceMembers'

/** Whom one can invite or show something to: the groups of the workspace, and everyone. */
export function useInviteGroups() {
  const workspaceId = useWorkspaceId()
  const groups = useQuery({ ...inviteGroupsQuery(workspaceId), enabled: workspaceId !== '' })
  const { members, isLoading } = useWorkspaceMembers()
  return {
    groups: groups.data ?? [],
    allMemberIds: members.map((member) => member.user_id),
    isLoading: groups.isPending || isLoading,
  }
}
