import { useQuery } from '@tanstack/react-query'
import { useAuthUser } from '~/packages/core/identity/useAuthUser'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'

/** Employees of the workspace and its shareholders, both by account or address. */
async function isStaffOf(workspaceId: string, userId: string, email: string): Promise<boolean> {
  const employees = () => backendClient.from('employees').select('id').eq('workspace_id', workspaceId).limit(1)
  const held = backendClient.rpc('my_holder_records').select('id').eq('workspace_id', workspaceId).limit(1)
  for (const query of [employees().eq('user_id', userId), employees().eq('email', email), held]) {
    const { data } = await query
    if (data?.length) return true
  }
  return false
}

/** Whether the signed-in person works for the workspace, and so has the pages for its own people. */
export function useIsStaff() {
  const { user } = useAuthUser()
  const workspaceId = useWorkspaceId()
  const email = user?.email ?? ''
  const { data, isPending } = useQuery({
    queryKey: ['is-staff', workspaceId, email],
    queryFn: () => isStaffOf(workspaceId, user?.id ?? '', email),
    enabled: workspaceId !== '' && email !== '',
    staleTime: 5 * 60_000,
  })
  return { isStaff: data ?? false, isLoading: isPending }
}
