import { useUserId } from '~/packages/core/identity/useUserId'
import { hasEnded } from '~/packages/core/people/membersData'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useNow } from '~/shared/ui/useNow'

/** Says which recordings the person may delete: their own and, for administrators, those of whoever has left. */
export function useDeletable(): (recording: { user_id: string }) => boolean {
  const userId = useUserId()
  const now = useNow()
  const { isAdminOrOwner } = useModuleAccess()
  const { members, isLoading } = useWorkspaceMembers()
  const present = new Set(members.filter((member) => !hasEnded(member, now)).map((member) => member.user_id))
  return ({ user_id }) => user_id === userId || (isAdminOrOwner && !isLoading && !present.has(user_id))
}
