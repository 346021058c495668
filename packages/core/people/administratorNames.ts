import type { QueryClient } from '@tanstack/react-query'
import { isRoleAtLeast } from '~/packages/core/rights/roles'
import { workspaceMembersQuery } from './membersData'

/** Whom to ask for a right: a few of those who run the workspace. */
export async function administratorNames(queryClient: QueryClient, workspaceId: string): Promise<string[]> {
  const members = await queryClient.fetchQuery(workspaceMembersQuery(workspaceId))
  return members.flatMap((one) => (isRoleAtLeast(one.role, 'admin') ? [one.display_name] : [])).slice(0, 3)
}
