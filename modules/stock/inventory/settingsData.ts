import { infiniteQueryOptions, keepPreviousData } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { deleteRow } from '~/shared/records/changeRow'
import { buildSearchFilter } from '~/shared/records/searchFilter'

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

const pricesAtOnce = 100

/** The prices of a list by the names of their items, some at a time. The search looks at names and numbers of items. */
export const pricesQuery = (listId: string, search = '') =>
  infiniteQueryOptions({
    queryKey: ['erp-price-lists', 'prices', listId, search],
    initialPageParam: 0,
    queryFn: async ({ signal, pageParam }) => {
      let prices = backendClient
        .from('erp_price_list_items')
        .select('id, min_quantity, unit_price, item:erp_inventory_items!inner(id, name)')
        .eq('price_list_id', listId)
      const words = buildSearchFilter(search, { columns: ['name', 'sku'] })
      if (words) prices = prices.or(words, { referencedTable: 'item' })
      const { data } = await prices
        .order('item(name)')
        .order('item_id')
        .order('min_quantity')
        .range(pageParam, pageParam + pricesAtOnce - 1)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    getNextPageParam: (last, pages) => (last.length === pricesAtOnce ? pages.length * pricesAtOnce : undefined),
    select: ({ pages }) => pages.flat(),
    placeholderData: keepPreviousData,
  })

export async function savePrice(price: New<'erp_price_list_items'>): Promise<void> {
  await backendClient
    .from('erp_price_list_items')
    .upsert(price, { onConflict: 'price_list_id,item_id,min_quantity' })
    .throwOnError()
}
