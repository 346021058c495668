import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'

export type SalesPortal = Database['public']['Tables']['sales_portals']['Row']

/** The shops of a workspace, the ones changed last first. */
export const salesPortalsQuery = (workspaceId: string) =>
  backendQuery(['sales-portals', workspaceId], () =>
    backendClient
      .from('sales_portals')
      .select('id, name, slug, status, access_type, updated_at')
      .eq('workspace_id', workspaceId)
      .order('updated_at', { ascending: false }),
  )

export type NewShop = {
  id: string
  workspaceId: string
  name: string
  slug: string
  currency: string
  access_type: 'public' | 'invitation'
  providers: string[]
}

/** Begins a shop, once for each id. */
export async function createSalesPortal({ workspaceId: workspace_id, providers, ...shop }: NewShop): Promise<void> {
  const printing = providers.length > 0 && {
    fulfillment_config: { type: 'manual', notification_emails: [], providers },
  }
  await backendClient
    .from('sales_portals')
    .upsert({ ...shop, workspace_id, ...printing }, { ignoreDuplicates: true })
    .throwOnError()
}
