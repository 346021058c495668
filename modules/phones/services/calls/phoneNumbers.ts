/*
 * Loads the phone numbers of a workspace, either those assigned to one member or all of them. The
 * member's query stands apart from its hook, so that code outside of rendering can fetch it under
 * the same key and share the cached answer. Both lists are sorted by primary number first and then
 * by age, and wait until the ids are known.
 */
import { queryOptions, useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'

/** The numbers from which a member calls. */
export const assignedNumbersQuery = (workspaceId: string, userId: string) =>
  queryOptions({
    queryKey: ['user-assigned-phones', workspaceId, userId],
    // The signal ends the request when nobody waits for it any more, and a database error is
    // thrown so that the query counts as failed.
    queryFn: async ({ signal }) => {
      const found = backendClient
        .from('user_phone_numbers')
        .select('id, phone_number, country_code')
        .eq('workspace_id', workspaceId)
        .eq('assigned_to', userId)
        .order('is_primary', { ascending: false })
        .order('created_at')
      return (await found.abortSignal(signal).throwOnError()).data
    },
    enabled: workspaceId !== '' && userId !== '',
    staleTime: 300_000,
  })

export function useAssignedPhoneNumbers() {
  // The list is empty while it loads too, so `hasNumbers` being false proves nothing until
  // `isLoading` has ended.
  const { data: numbers = [], isLoading } = useQuery(assignedNumbersQuery(useWorkspaceId(), useUserId()))
  return { numbers, isLoading, hasNumbers: numbers.length > 0 }
}

/** All numbers of the workspace, its usual one first. */
export function useCallPhoneNumbers() {
  const workspaceId = useWorkspaceId()
  const query = useQuery({
    queryKey: ['call-phone-numbers', workspaceId],
    queryFn: async ({ signal }) => {
      const found = backendClient
        .from('user_phone_numbers')
        .select('id, phone_number, country_code, is_primary, friendly_name, assigned_to, records_calls')
        .eq('workspace_id', workspaceId)
        .order('is_primary', { ascending: false })
        .order('created_at')
      return (await found.abortSignal(signal).throwOnError()).data
    },
    enabled: workspaceId !== '',
  })
  const { data: phoneNumbers = [], isLoading } = query
  // Without a primary number the oldest one stands in; null means that there is none, or none yet.
  const defaultNumber = phoneNumbers.find(({ is_primary }) => is_primary) ?? phoneNumbers[0] ?? null
  return { phoneNumbers, defaultNumber, isLoading, query }
}
