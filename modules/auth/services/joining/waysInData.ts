import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

export type WaysIn = {
  /** Workspaces that take requests from the person's address. */
  colleagues: { id: string; name: string; status: string | null; note: string | null }[]
  /** Where their time is over, or what somebody else has deleted. */
  ended: { name: string; ended_at: string; is_deleted?: true }[]
}

const pause = 3000

export const isWaiting = (ways: WaysIn | undefined) => ways?.colleagues.some(({ status }) => status === 'pending')

/** Where somebody without a workspace may ask to join, and where they belonged. Asked again while a request waits. */
export function waysInQuery(userId: string) {
  return queryOptions({
    queryKey: ['ways-in', userId],
    queryFn: async () => (await backendClient.rpc('my_ways_in').throwOnError()).data as WaysIn,
    refetchInterval: ({ state }) => (isWaiting(state.data) ? pause : false),
  })
}

export async function askToJoin(workspaceId: string): Promise<void> {
  await backendClient.rpc('ask_to_join', { p_workspace_id: workspaceId }).throwOnError()
}
