import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { waitingFor } from '~/shared/flow/approvals/openApprovalCountQuery'
import type { Request } from './catchUp'
import { textOf } from './notifications'

async function readApprovals(workspaceId: string, userId: string, isAdmin: boolean, signal: AbortSignal) {
  const { statuses, inTime, approver } = waitingFor(userId, isAdmin)
  const { data } = await backendClient
    .from('workflow_approvals')
    .select('id, status, message, trigger_context, created_at')
    .eq('workspace_id', workspaceId)
    .in('status', statuses)
    .or(inTime)
    .or(approver)
    .order('created_at', { ascending: false })
    .limit(100)
    .abortSignal(signal)
    .throwOnError()
  return data.map(({ id, status, message, trigger_context, created_at }): Request => {
    const { title, requester_name } = jsonObject(trigger_context)
    return {
      id,
      kind: 'approval',
      title: textOf(title),
      subtitle: [textOf(requester_name), message].filter(Boolean).join(': '),
      status,
      createdAt: created_at,
      href: '/essentials/flow/approvals',
    }
  })
}

/** Work that still goes on, or whose file waits to be fetched. */
async function readJobs(userId: string, signal: AbortSignal) {
  const { data } = await backendClient
    .from('background_jobs')
    .select('id, kind, title, subtitle, status, progress, href, file_url, created_at')
    .eq('user_id', userId)
    .or('status.in.(queued,running,failed),file_url.not.is.null')
    .order('created_at', { ascending: false })
    .limit(100)
    .abortSignal(signal)
    .throwOnError()
  return data.map(({ id, kind, title, subtitle, status, progress, href, file_url, created_at }): Request => ({
    id,
    kind,
    title,
    subtitle: subtitle ?? '',
    status,
    progress: progress ?? undefined,
    createdAt: created_at,
    href: href ?? undefined,
    fileUrl: file_url ?? undefined,
  }))
}

/** What the person is asked for in this workspace, and what the product is still working on for them. */
export function requestsQuery(workspaceId: string, userId: string, isAdmin: boolean) {
  return queryOptions({
    queryKey: ['catch-up-requests', workspaceId, userId, isAdmin],
    queryFn: async ({ signal }): Promise<Request[]> => {
      const lists = [readApprovals(workspaceId, userId, isAdmin, signal), readJobs(userId, signal)]
      return (await Promise.all(lists)).flat()
    },
  })
}

export async function deleteJob(id: string): Promise<void> {
  await backendClient.from('background_jobs').delete().eq('id', id).throwOnError()
}
