import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { conditionsOf, narrow } from '~/shared/records/filters'
import { inOrder, listPageQuery } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { recordQuery } from '~/shared/records/recordQuery'
import { buildSearchFilter } from '~/shared/records/searchFilter'
import { productList } from './products'

export const productsPageQuery = (workspaceId: string, state: ListState) =>
  listPageQuery('products', workspaceId, state, () => {
    const { state: [shown] = [], ...others } = state.filters
    let found = backendClient
      .from('products')
      .select(
        'id, name, sku, category, price, currency, unit, image_url, is_active, is_low, track_stock, stock_quantity, items:erp_inventory_items(qty_committed)',
      )
      .eq('workspace_id', workspaceId)
    if (shown === 'inactive') found = found.is('is_active', false)
    else if (shown) found = found.not('is_active', 'is', false)
    if (shown === 'low') found = found.is('is_low', true)
    const words = buildSearchFilter(state.search, { columns: ['name', 'sku', 'barcode'] })
    if (words) found = found.or(words)
    return inOrder(narrow(found, conditionsOf(productList.filters, others)), state.sort)
  })

export type ListedProduct = AnswerOf<typeof productsPageQuery>['data'][number]

export const readAllProducts = (workspaceId: string) =>
  fetchAllRows(() =>
    backendClient
      .from('products')
      .select('name, sku, category, unit, tax_rate, price, currency, stock_quantity')
      .eq('workspace_id', workspaceId)
      .order('name')
      .order('id'),
  )

export const productQuery = (workspaceId: string, id: string) =>
  recordQuery('products', workspaceId, id, () =>
    backendClient
      .from('products')
      .select('*, items:erp_inventory_items(id, name, sku, sale_price, qty_on_hand, qty_committed, created_at)'),
  )
export type WholeProduct = AnswerOf<typeof productQuery>
