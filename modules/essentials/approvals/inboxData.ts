import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import type { Approval } from '~/shared/flow/approvals/approvals'
import { conditionsOf, narrow } from '~/shared/records/filters'
import type { ListPage } from '~/shared/records/listPlace'
import { readSortedPage } from '~/shared/records/readListPage'
import { orderBy, type ListState } from '~/shared/records/recordList'
import { approvalList, approvalViewOf } from './approvalList'

export const pageSize = 50

function inOrder(workspaceId: string, { search, filters: { show, ...filters }, sort }: ListState) {
  const wanted = { p_workspace_id: workspaceId, p_view: approvalViewOf(show), p_search: search }
  const found = backendClient.rpc('filter_approvals', wanted, { get: true })
  return narrow(found, conditionsOf(approvalList.filters, filters))
    .order(...orderBy(sort))
    .order('id')
}

export function approvalsPageQuery(workspaceId: string, state: ListState) {
  return queryOptions({
    queryKey: ['unified-approvals', workspaceId, state],
    queryFn: ({ signal }): Promise<ListPage<Approval>> =>
      readSortedPage(inOrder(workspaceId, state), state.page, signal, pageSize),
    enabled: workspaceId !== '',
    placeholderData: keepPreviousData,
  })
}

/** The whole list, whatever page is shown. */
export const readAllApprovals = (workspaceId: string, state: ListState): Promise<Approval[]> =>
  fetchAllRows(() => inOrder(workspaceId, state))
