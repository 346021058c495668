import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'

/** Of deals those that are still open, as on Home. */
export type CrmCounts = { contacts: number; companies: number; deals: number; tasks: number; meetings: number }

/** Counts one table after the other, where the procedure that counts them together cannot be asked. */
export async function fetchCrmCountsFallback(workspaceId: string): Promise<CrmCounts> {
  const exact = { count: 'exact', head: true } as const
  const found = await Promise.all([
    backendClient.from('hub_contacts').select('id', exact).eq('workspace_id', workspaceId).is('deleted_at', null),
    backendClient.from('hub_companies').select('id', exact).eq('workspace_id', workspaceId).is('deleted_at', null),
    backendClient
      .from('hub_deals')
      .select('id', exact)
      .eq('workspace_id', workspaceId)
      .is('deleted_at', null)
      .eq('is_closed', false),
    backendClient
      .from('hub_tasks')
      .select('id', exact)
      .eq('workspace_id', workspaceId)
      .is('deleted_at', null)
      .neq('status', 'done'),
    backendClient
      .from('mail_calendar_events')
      .select('id', exact)
      .eq('workspace_id', workspaceId)
      .not('meeting_id', 'is', null)
      .or(`start_time.gt."${new Date().toISOString()}",recurrence.neq.none`),
  ])
  // What could not be counted is not none.
  const failed = found.find(({ error }) => error)
  if (failed) throw failed.error
  const [contacts = 0, companies = 0, deals = 0, tasks = 0, meetings = 0] = found.map(({ count }) => count ?? 0)
  return { contacts, companies, deals, tasks, meetings }
}

async function readCounts(workspaceId: string): Promise<CrmCounts> {
  const { data, error } = await backendClient.rpc('get_crm_counts_fast', { p_workspace_id: workspaceId })
  if (error) console.warn('get_crm_counts_fast RPC failed, using fallback:', error.message)
  const row = data?.[0]
  // Nothing at all may also be an answer that went wrong.
  if (!row || row.contacts_count + row.companies_count + row.tasks_count + row.meetings_count === 0)
    return fetchCrmCountsFallback(workspaceId)
  return {
    contacts: row.contacts_count,
    companies: row.companies_count,
    deals: row.open_deals_count,
    tasks: row.tasks_count,
    meetings: row.meetings_count,
  }
}

export const crmCountsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['crm-counts', workspaceId],
    queryFn: ({ queryKey }) => keepForOffline(`crm-counts:${workspaceId}`, queryKey, readCounts(workspaceId)),
    enabled: workspaceId !== '',
    staleTime: 60_000,
    gcTime: 300_000,
  })

/** How many records there are behind the entries of the customers area; nothing while that is not known. */
export function useCrmCounts() {
  const { data } = useQuery({ ...crmCountsQuery(useWorkspaceId()), placeholderData: keepPreviousData })
  return data
}
