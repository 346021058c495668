import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { deleteRow } from '~/shared/records/changeRow'

type Tables = Database['public']['Tables']
type New<Table extends keyof Tables> = Tables[Table]['Insert'] & { id: string }

export type PriceList = { id: string; workspace_id: string; name: string; currency: string; is_default: boolean }

export async function savePlace(place: New<'erp_inventory_locations'>): Promise<void> {
  await backendClient.from('erp_inventory_locations').upsert(place).throwOnError()
}

export async function saveList(list: New<'erp_price_lists'>): Promise<void> {
  await backendClient.from('erp_price_lists').upsert(list).throwOnError()
}

type Gone = { table: 'erp_inventory_locations' | 'erp_price_lists' | 'erp_price_list_items'; id: string }

export const deleteSetting = ({ table, id }: Gone): Promise<void> => deleteRow(table, id)

export const pricesQuery = (listId: string) =>
  queryOptions({
    queryKey: ['erp-price-lists', 'prices', listId],
    queryFn: async ({ signal }) => {
      const prices = backendClient
        .from('erp_price_list_items')
        .select('id, min_quantity, unit_price, item:erp_inventory_items(id, name)')
      const own = prices.eq('price_list_id', listId).order('item_id').order('min_quantity').limit(1000)
      return (await own.abortSignal(signal).throwOnError()).data
    },
  })

export async function savePrice(price: New<'erp_price_list_items'>): Promise<void> {
  await backendClient
    .from('erp_price_list_items')
    .upsert(price, { onConflict: 'price_list_id,item_id,min_quantity' })
    .throwOnError()
}
