import { useAuthUser } from '~/packages/core/identity/useAuthUser'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'

/** Whoever sends a contract, who signs it for the company. */
export function useSender(): { name: string; email: string } {
  const userId = useUserId()
  const { user } = useAuthUser()
  const { members } = useWorkspaceMembers()
  const email = user?.email ?? ''
  return { name: members.find((one) => one.user_id === userId)?.display_name ?? email, email }
}
