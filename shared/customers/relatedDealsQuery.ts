import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** The deals with a company or a contact, open ones first. */
export function relatedDealsQuery(workspaceId: string, column: 'company_id' | 'contact_id', id: string) {
  return backendQuery(['related-deals', workspaceId, column, id], () =>
    backendClient
      .from('hub_deals')
      .select('id, name, stage, value, currency, is_closed')
      .eq('workspace_id', workspaceId)
      .eq(column, id)
      .is('deleted_at', null)
      .order('is_closed')
      .order('created_at', { ascending: false })
      .limit(20),
  )
}
