import { useQuery } from '@tanstack/react-query'
import { isEmail } from '~/packages/core/people/isEmail'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/**
 * The language of somebody outside: the one they wish, else the one in which they were written to last. Null where nothing is known,
 * missing while it is asked. It is read once, as what somebody writes meanwhile would change with it.
 */
export function useWrittenLanguage(address: string | null | undefined): string | null | undefined {
  const workspaceId = useWorkspaceId()
  const reader = address?.trim() ?? ''
  const query = backendQuery(
    ['written-language', workspaceId, isEmail(reader) ? reader : ''],
    () => backendClient.rpc('written_language', { p_workspace_id: workspaceId, p_address: reader }, { get: true }),
    { staleTime: Infinity, gcTime: 0 },
  )
  const { data, isLoading } = useQuery(query)
  return isLoading ? undefined : (data ?? null)
}
