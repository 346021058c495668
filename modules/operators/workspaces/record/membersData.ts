import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'

/** Everyone who belongs or belonged to a workspace. */
export const membersQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['tenant-members', workspaceId],
    queryFn: async ({ signal }) => {
      const members = backendClient.rpc('tenant_members', { p_workspace_id: workspaceId })
      return (await members.abortSignal(signal).throwOnError()).data
    },
  })

export type Member = AnswerOf<typeof membersQuery>[number]

export const nameOfMember = ({ display_name, email, user_id }: Member): string => display_name || email || user_id

/** Where the account of the owner was deleted, a restored workspace has none. */
export const hasOwner = (members: Member[]): boolean => members.some((one) => one.role === 'owner' && one.has_access)

export async function countMembers(workspaceId: string): Promise<number> {
  const { data } = await backendClient.rpc('tenant_members', { p_workspace_id: workspaceId }).throwOnError()
  return data.length
}
