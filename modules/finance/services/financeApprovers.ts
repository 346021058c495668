import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

export type FinanceApprovers = { approver_chain: string[]; fallback_approver_id: string | null }

/** Who is asked about bills. Everyone may know. */
export const financeApproversQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['finance-approvers', workspaceId],
    queryFn: async ({ signal }): Promise<FinanceApprovers> => {
      const config = backendClient.from('finance_approval_config').select('approver_chain, fallback_approver_id')
      const { data } = await config.eq('workspace_id', workspaceId).abortSignal(signal).maybeSingle().throwOnError()
      return data ?? { approver_chain: [], fallback_approver_id: null }
    },
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })

/** Those of the named people who can be asked, or whoever steps in for them. */
export function proposedApprovers(approvers: FinanceApprovers, mayBeAsked: (id: string) => boolean): string[] {
  const { approver_chain, fallback_approver_id } = approvers
  const named = approver_chain.filter(mayBeAsked)
  return named.length > 0
    ? named
    : fallback_approver_id && mayBeAsked(fallback_approver_id)
      ? [fallback_approver_id]
      : []
}

export async function saveFinanceApprovers(workspace_id: string, approvers: FinanceApprovers): Promise<void> {
  await backendClient
    .from('finance_approval_config')
    .upsert({ workspace_id, ...approvers }, { onConflict: 'workspace_id' })
    .throwOnError()
}
