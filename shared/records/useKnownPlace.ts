import type { UseQueryResult } from '@tanstack/react-query'
import { useEffect } from 'react'
import { normalizeBackendError } from '~/packages/db/backendError'
import type { ListPage } from './listPlace'
import type { ListControl } from './useRecordList'

const unknownColumn = '42703'

/**
 * An address can name a page or an order that the list does not have, as after its last rows were deleted: it changes to the
 * last page, or the usual order. Answers whether there is nothing to show until then.
 */
export function useKnownPlace(
  { list, state, change }: Pick<ListControl, 'list' | 'state' | 'change'>,
  { data: page, error }: Pick<UseQueryResult<ListPage<unknown>>, 'data' | 'error'>,
  pageSize: number,
): boolean {
  const isBeyond = page?.data.length === 0 && state.page > 0
  const lastPage = Math.max(0, Math.ceil((page?.totalCount ?? 0) / pageSize) - 1)
  const isUnknownOrder = !page && state.sort !== list.sort && normalizeBackendError(error).code === unknownColumn
  useEffect(() => {
    if (isBeyond && state.page > lastPage) change({ page: lastPage })
    else if (isUnknownOrder) change({ sort: list.sort })
  })
  return isBeyond || isUnknownOrder
}
