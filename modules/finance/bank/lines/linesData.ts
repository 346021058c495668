import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { conditionsOf, narrow } from '~/shared/records/filters'
import { inOrder, listPageQuery } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { buildSearchFilter } from '~/shared/records/searchFilter'
import { asBanksWrite } from './asBanksWrite'
import { bankLineList } from './bankLines'

const columns = `id, bank_account_id, transaction_date, amount, currency, description, merchant_name, category, ai_category, ai_confidence,
  is_reconciled, ledger_entry_id`

export const linesPageQuery = (accountId: string, state: ListState) =>
  listPageQuery('bank-transactions', accountId, state, () => {
    let found = backendClient.from('bank_transactions').select(columns).eq('bank_account_id', accountId)
    const spellings = new Set([state.search, asBanksWrite(state.search)])
    const words = [...spellings].map((one) =>
      buildSearchFilter(one, { columns: ['description', 'merchant_name', 'category'] }),
    )
    if (words[0]) found = found.or(words.join())
    return inOrder(narrow(found, conditionsOf(bankLineList(accountId).filters, state.filters)), state.sort)
  })

export type BankLine = AnswerOf<typeof linesPageQuery>['data'][number]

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
