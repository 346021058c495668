/*
 * Reads which setup steps are done, and stores how a member keeps the checklist.
 */
import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { SetupChecklistState } from './setupChecklist'

export function setupProgressQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['setup-progress', workspaceId],
    // A query that is no longer wanted aborts its request, and `throwOnError` turns a failed one
    // into an error of the query.
    queryFn: async ({ signal }): Promise<string[]> => {
      const progress = backendClient.rpc('get_setup_progress', { p_workspace_id: workspaceId }, { get: true })
      const { data } = await progress.abortSignal(signal).throwOnError()
      return data
    },
    enabled: workspaceId !== '',
    // Whoever comes back from a step sees it done.
    staleTime: 0,
  })
}

/**
 * Replaces the whole stored state, so pass a complete one. `single` makes an update that reaches
 * no row fail instead of passing unnoticed.
 */
export async function storeSetupState(membershipId: string, state: SetupChecklistState): Promise<void> {
  await backendClient
    .from('memberships')
    .update({ setup_checklist: state })
    .eq('id', membershipId)
    .select('id')
    .single()
    .throwOnError()
}
