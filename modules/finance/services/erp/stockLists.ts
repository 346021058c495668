import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** Where goods lie. */
export const locationsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['erp-inventory-locations', workspaceId],
    queryFn: async ({ signal }) => {
      const places = backendClient.from('erp_inventory_locations').select('id, workspace_id, name, code, is_active')
      return (await places.eq('workspace_id', workspaceId).order('name').abortSignal(signal).throwOnError()).data
    },
    enabled: workspaceId !== '',
  })

/** What customers pay. */
export const priceListsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['erp-price-lists', workspaceId],
    queryFn: async ({ signal }) => {
      const lists = backendClient
        .from('erp_price_lists')
        .select('id, workspace_id, name, currency, is_default, is_active')
      return (await lists.eq('workspace_id', workspaceId).order('name').abortSignal(signal).throwOnError()).data
    },
    enabled: workspaceId !== '',
  })

/** Those that can still be chosen. */
export const inUse = <Row extends { is_active: boolean }>(rows: Row[]): Row[] => rows.filter((row) => row.is_active)
