import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { conditionsOf, narrow } from '~/shared/records/filters'
import type { ListPage } from '~/shared/records/listPlace'
import { readListPage } from '~/shared/records/readListPage'
import type { ListState } from '~/shared/records/recordList'
import { buildSearchFilter } from '~/shared/records/searchFilter'
import { bankLineList } from './bankLines'

export const pageSize = 50
const columns = `id, bank_account_id, transaction_date, amount, currency, description, merchant_name, category, ai_category, ai_confidence,
  is_reconciled, ledger_entry_id`

async function readPage(accountId: string, { search, filters, sort, page }: ListState, signal: AbortSignal) {
  let found = backendClient.from('bank_transactions').select(columns).eq('bank_account_id', accountId)
  const words = buildSearchFilter(search, { columns: ['description', 'merchant_name', 'category'] })
  if (words) found = found.or(words)
  return readListPage(
    narrow(found, conditionsOf(bankLineList(accountId).filters, filters)),
    { sort, page },
    signal,
    pageSize,
  )
}

export type BankLine = Awaited<ReturnType<typeof readPage>>['data'][number]

export const linesPageQuery = (accountId: string, state: ListState) =>
  queryOptions({
    queryKey: ['bank-transactions', accountId, state],
    queryFn: ({ signal }): Promise<ListPage<BankLine>> => readPage(accountId, state, signal),
    placeholderData: keepPreviousData,
  })

export const lineQuery = (id: string) =>
  queryOptions({
    queryKey: ['bank-transactions', 'one', id],
    queryFn: async ({ signal }) => {
      const found = backendClient
        .from('bank_transactions')
        .select(`${columns}, match:reconciliation_matches(id, ledger_line_id, difference_entry_id)`)
      return (await found.eq('id', id).abortSignal(signal).maybeSingle().throwOnError()).data
    },
  })
