import { text } from '~/packages/core/text'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import { deleteRow } from '~/shared/records/changeRow'
import { conditionsOf, narrow } from '~/shared/records/filters'
import { inOrder, listPageQuery } from '~/shared/records/listPageQuery'
import type { ListState, RecordList } from '~/shared/records/recordList'
import { requireChanged } from '~/shared/records/requireChanged'
import { buildSearchFilter } from '~/shared/records/searchFilter'

export const expenseList: RecordList = {
  id: 'expenses',
  name: text('bank:expenses.title', 'Expenses'),
  href: '/finance/expenses',
  sort: '-expense_date',
  beside: 'expense',
  filters: [
    { id: 'category_id', kind: 'choice', label: text('bank:line.category', 'Category') },
    { id: 'expense_date', kind: 'days', label: text('bank:column.date', 'Date') },
  ],
}

const expenseFields =
  'id, expense_date, amount, currency, description, category_id, receipt_path, receipt_name, journal_entry_id, category:expense_categories(name)'

export const expensesPageQuery = (workspaceId: string, state: ListState, entityId: string | null) =>
  listPageQuery('expenses', workspaceId, { ...state, entityId }, () => {
    let found = backendClient.from('expenses').select(expenseFields).eq('workspace_id', workspaceId)
    if (entityId) found = found.eq('entity_id', entityId)
    const words = buildSearchFilter(state.search, { columns: ['description'] })
    if (words) found = found.or(words)
    return inOrder(narrow(found, conditionsOf(expenseList.filters, state.filters)), state.sort)
  })

export type Expense = AnswerOf<typeof expensesPageQuery>['data'][number]

/** One that a link names, whatever the list shows. */
export const expenseQuery = (id: string) =>
  backendQuery<Expense[]>(['expenses', 'one', id], () =>
    backendClient.from('expenses').select(expenseFields).eq('id', id).limit(1),
  )

type ExpenseRow = Database['public']['Tables']['expenses']['Insert']
export type ExpenseFields = Pick<
  ExpenseRow,
  'expense_date' | 'amount' | 'currency' | 'category_id' | 'description' | 'receipt_path' | 'receipt_name'
>

/** Repeated with the same id it is the same expense. */
export async function saveExpense(
  workspace_id: string,
  id: string,
  fields: ExpenseFields & { entity_id?: string | null },
) {
  const saved = backendClient.from('expenses').upsert({ ...fields, id, workspace_id }, { onConflict: 'id' })
  requireChanged((await saved.select('id').throwOnError()).data)
}

export const deleteExpense = (id: string): Promise<void> => deleteRow('expenses', id)
