import { backendClient } from '~/packages/db/backendClient'

/** The newest deals with whom they are made, or those whose name, company or contact has a text. */
export async function recentDeals(workspaceId: string, search: string, limit: number, signal: AbortSignal) {
  const { data } = await backendClient
    .rpc('filter_deals', { p_workspace_id: workspaceId, p_search: search }, { get: true })
    .select('*, company:hub_companies(id, name, logo_url), contact:hub_contacts(id, first_name, last_name, avatar_url)')
    .order('created_at', { ascending: false })
    .order('id')
    .limit(limit)
    .abortSignal(signal)
    .throwOnError()
  return data
}
