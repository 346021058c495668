import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** The deals with a company or a contact, open ones first. */
export function relatedDealsQuery(workspaceId: string, column: 'company_id' | 'contact_id', id: string) {
  return queryOptions({
    queryKey: ['related-deals', workspaceId, column, id],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('hub_deals')
        .select('id, name, stage, value, currency')
        .eq('workspace_id', workspaceId)
        .eq(column, id)
        .is('deleted_at', null)
        .order('is_closed')
        .order('created_at', { ascending: false })
        .limit(20)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '' && id !== '',
  })
}
