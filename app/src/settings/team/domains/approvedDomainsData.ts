import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** The domains whose addresses may ask to join. */
export function approvedDomainsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['approved-domains', workspaceId],
    queryFn: async ({ signal }): Promise<string[]> => {
      const workspace = backendClient.from('workspaces').select('allowed_email_domains').eq('id', workspaceId)
      const { data } = await workspace.abortSignal(signal).single().throwOnError()
      return data.allowed_email_domains ?? []
    },
  })
}

/** Adds a domain, or takes it away with the requests that wait because of it. Answers those that there are then. */
export async function changeApprovedDomain(
  workspaceId: string,
  domain: string,
  isApproved: boolean,
): Promise<string[]> {
  const change = { p_workspace_id: workspaceId, p_domain: domain, p_is_approved: isApproved }
  const { data } = await backendClient.rpc('change_approved_domain', change).throwOnError()
  return data ?? []
}
