import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { conditionsOf, narrow } from '~/shared/records/filters'
import { inOrder, listPageQuery } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { buildSearchFilter } from '~/shared/records/searchFilter'
import { printOrderList } from './printOrders'

/** What was ordered in print, in all shops that the person may see. */
export const printOrdersPageQuery = (workspaceId: string, state: ListState) =>
  listPageQuery('print-orders', workspaceId, state, () => {
    const found = backendClient
      .from('print_orders')
      .select(
        'id, status, customer_json, totals_json, fulfilment_error, print_file_url, created_at, shop:sales_portals(id, name)',
      )
      .eq('workspace_id', workspaceId)
    const columns = ['totals_json->>product', 'customer_json->>name', 'customer_json->>company', 'provider_order_id']
    const words = buildSearchFilter(state.search, { columns })
    return inOrder(
      narrow(words ? found.or(words) : found, conditionsOf(printOrderList.filters, state.filters)),
      state.sort,
    )
  })
export type ListedPrintOrder = AnswerOf<typeof printOrdersPageQuery>['data'][number]

export const shopNamesQuery = (workspaceId: string) =>
  backendQuery(['sales-portals', workspaceId, 'names'], () =>
    backendClient.from('sales_portals').select('id, name').eq('workspace_id', workspaceId).order('name'),
  )
