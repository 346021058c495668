import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'

/** After 30 days, or at once. */
export const deletionModes = ['standard', 'gdpr_immediate'] as const
export type DeletionMode = (typeof deletionModes)[number]

export const deletionRequestQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['workspace-deletion', workspaceId],
    queryFn: async ({ signal }) => {
      const request = backendClient
        .from('workspace_deletion_requests')
        .select('mode, status, sent_to, expires_at, delete_at')
        .eq('workspace_id', workspaceId)
      return (await request.abortSignal(signal).maybeSingle().throwOnError()).data
    },
  })

type Wish = { workspaceId: string; mode: DeletionMode; confirmName: string; resend: boolean }

export const requestWorkspaceDeletion = (wish: Wish) => callFunction('request-workspace-deletion', wish)

export async function cancelWorkspaceDeletion(p_workspace_id: string): Promise<void> {
  await backendClient.rpc('cancel_workspace_deletion_request', { p_workspace_id }).throwOnError()
}

export type AskedDeletion = FunctionAnswer<'confirm-workspace-deletion'>

/** What a mailed link would delete; with `confirm` it does so. */
export const followDeletionLink = (token: string, confirm: boolean) =>
  callFunction('confirm-workspace-deletion', { token, confirm })
