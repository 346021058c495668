import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { conditionsOf, narrow } from '~/shared/records/filters'
import type { ListPage } from '~/shared/records/listPlace'
import { readListPage } from '~/shared/records/readListPage'
import type { ListState } from '~/shared/records/recordList'
import { recordQuery } from '~/shared/records/recordQuery'
import { buildSearchFilter } from '~/shared/records/searchFilter'
import { productList } from './products'

export const pageSize = 50

async function readPage(workspaceId: string, { search, filters, sort, page }: ListState, signal: AbortSignal) {
  const { state: [state] = [], ...others } = filters
  let found = backendClient
    .from('products')
    .select('id, name, sku, category, price, currency, unit, image_url, is_active, is_low, track_stock, stock_quantity')
    .eq('workspace_id', workspaceId)
  if (state === 'inactive') found = found.is('is_active', false)
  else if (state) found = found.not('is_active', 'is', false)
  if (state === 'low') found = found.is('is_low', true)
  const words = buildSearchFilter(search, { columns: ['name', 'sku', 'barcode'] })
  if (words) found = found.or(words)
  return readListPage(narrow(found, conditionsOf(productList.filters, others)), { sort, page }, signal, pageSize)
}

export type ListedProduct = Awaited<ReturnType<typeof readPage>>['data'][number]

export const productsPageQuery = (workspaceId: string, state: ListState) =>
  queryOptions({
    queryKey: ['products', workspaceId, state],
    queryFn: ({ signal }): Promise<ListPage<ListedProduct>> => readPage(workspaceId, state, signal),
    enabled: workspaceId !== '',
    placeholderData: keepPreviousData,
  })

export const productQuery = (workspaceId: string, id: string) =>
  recordQuery('products', workspaceId, id, () => backendClient.from('products').select())
