import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import type { Approval } from '~/shared/flow/approvals/approvals'
import { conditionsOf, narrow } from '~/shared/records/filters'
import { listPageQuery } from '~/shared/records/listPageQuery'
import { orderBy, type ListState } from '~/shared/records/recordList'
import { approvalList, approvalViewOf } from './approvalList'

function approvalsInOrder(workspaceId: string, { search, filters: { show, ...filters }, sort }: ListState) {
  const wanted = { p_workspace_id: workspaceId, p_view: approvalViewOf(show), p_search: search }
  const found = backendClient.rpc('filter_approvals', wanted, { get: true })
  // Wishes about designs come from two apps.
  const { source_app: apps, ...others } = filters
  const from = apps?.includes('studio') ? { source_app: [...apps, 'create'] } : apps && { source_app: apps }
  return narrow(found, conditionsOf(approvalList.filters, { ...others, ...from }))
    .order(...orderBy(sort))
    .order('id')
}

export const approvalsPageQuery = (workspaceId: string, state: ListState) =>
  listPageQuery<Approval>('unified-approvals', workspaceId, state, () => approvalsInOrder(workspaceId, state))

/** The whole list, whatever page is shown. */
export const readAllApprovals = (workspaceId: string, state: ListState): Promise<Approval[]> =>
  fetchAllRows(() => approvalsInOrder(workspaceId, state))
