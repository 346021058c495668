/*
 * Loads the people who now belong to the workspace, each with a name that can be shown. Two reads
 * follow one another: first the ids of the memberships without a leaving date, then the profiles
 * for those ids. Nothing is asked while the workspace id is empty.
 */
import { wholeName } from '~/packages/core/people/wholeName'
import { useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { queryInBatches } from '~/packages/db/queryInBatches'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { WorkspaceMemberLite } from '~/modules/meetings/notes/recordings'

/**
 * One shared array stands in until data arrives, so members keeps its identity between renders.
 */
const nobody: WorkspaceMemberLite[] = []

/** The colleagues whom notes may call by one of their names. */
export function useWorkspaceMembersLite(enabled = true) {
  const workspaceId = useWorkspaceId()
  const { data: members = nobody, isLoading } = useQuery({
    queryKey: ['notetaker-ws-members-lite', workspaceId],
    queryFn: async ({ signal }): Promise<WorkspaceMemberLite[]> => {
      const { data: rows } = await backendClient
        .from('memberships')
        .select('user_id')
        .eq('workspace_id', workspaceId)
        .is('left_at', null)
        .abortSignal(signal)
        .throwOnError()
      const ids = [...new Set(rows.map(({ user_id }) => user_id))]
      const { data } = await queryInBatches(
        ids,
        (some) =>
          backendClient
            .from('profiles')
            .select('user_id, display_name, first_name, last_name, email, avatar_url')
            .in('user_id', some),
        { signal },
      )
      // The double bars pass over empty strings as well as null: with an empty display_name and
      // nothing from wholeName, the email is shown.
      return data.map((person) => ({
        ...person,
        display_name: person.display_name || wholeName(person) || person.email || 'Unknown',
      }))
    },
    enabled: enabled && workspaceId !== '',
    staleTime: 300_000,
  })
  return { members, isLoading }
}
