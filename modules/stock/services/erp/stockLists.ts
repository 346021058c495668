import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** Where goods lie. */
export const locationsQuery = (workspaceId: string) =>
  backendQuery(['erp-inventory-locations', workspaceId], () =>
    backendClient
      .from('erp_inventory_locations')
      .select('id, workspace_id, name, code, is_active')
      .eq('workspace_id', workspaceId)
      .order('name'),
  )

/** What customers pay. */
export const priceListsQuery = (workspaceId: string) =>
  backendQuery(['erp-price-lists', workspaceId], () =>
    backendClient
      .from('erp_price_lists')
      .select('id, workspace_id, name, currency, is_default, is_active')
      .eq('workspace_id', workspaceId)
      .order('name'),
  )

/** Those that can still be chosen. */
export const inUse = <Row extends { is_active: boolean }>(rows: Row[]): Row[] => rows.filter((row) => row.is_active)
