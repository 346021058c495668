import { useQuery } from '@tanstack/react-query'
import { Camera, Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { useBankRights } from '~/modules/finance/bank/useBankRights'
import { BillsPage } from '~/modules/finance/services/bills/BillsPage'
import { Amount } from '~/modules/finance/services/cells'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { ExpenseDialog } from './ExpenseDialog'
import { expenseColumns } from './expenseColumns'
import { expenseList, expenseQuery, expensesPageQuery } from './expensesData'
import { useExpenseCategories } from './useExpenseCategories'

/** What people have spent for the company, with their receipts. */
export function ExpensesScreen() {
  const { t } = useTranslation('bank')
  const control = useRecordList(expenseList)
  const [params, setParams] = useSearchParams()
  const { selectedEntityId } = useSelectedEntity()
  const page = useQuery(expensesPageQuery(useWorkspaceId(), control.state, selectedEntityId))
  const { categories } = useExpenseCategories()
  const { canEdit } = useBankRights()
  const opened = params.get('expense')
  const listed = page.data?.data.find(({ id }) => id === opened)
  const isElsewhere = page.data && opened && opened !== 'new' && !listed
  const { data: linked } = useQuery(expenseQuery(isElsewhere ? opened : ''))
  const expense = listed ?? linked?.[0]
  const open = (id: string | undefined) =>
    setParams((now) => {
      if (id) now.set('expense', id)
      else now.delete('expense')
      return now
    })
  const add = canEdit && (
    <HeaderButton icon={Plus} label={t('expenses.new', 'New Expense')} onClick={() => open('new')} />
  )
  return (
    <BillsPage actions={add}>
      <ListBar
        control={control}
        searchLabel={t('expenses.search', 'Search expenses')}
        columns={expenseColumns}
        options={{ category_id: categories.map(({ id, name }) => ({ value: id, label: name })) }}
      />
      {page.data && page.data.data.length > 0 && (
        <p className="shrink-0 px-4 pb-3 text-sm text-muted-foreground md:px-6">
          {t(
            'expenses.notInBooks',
            'What you still owe colleagues is not in the books. It counts once you post the bank line that paid it.',
          )}
        </p>
      )}
      <RecordTable
        control={control}
        query={page}
        columns={expenseColumns}
        label={t('expenses.title', 'Expenses')}
        nameOf={({ description, category }) => description ?? category?.name ?? ''}
        listRow={({ id, description, category, amount, currency, expense_date }) => ({
          href: `?expense=${id}`,
          title: description || category?.name || t('expenses.one', 'Expense'),
          end: <Amount value={amount} currency={currency} />,
          detail: (
            <>
              <Day value={expense_date} /> {category && `· ${category.name}`}
            </>
          ),
        })}
        empty={
          <EmptyState
            icon={Camera}
            title={t('expenses.empty', 'No expenses yet')}
            text={t('expenses.use', 'Photograph a receipt with your phone, and it is kept with its amount')}
            actions={add}
          />
        }
        noMatch={t('expenses.noMatch', 'No expenses match')}
        failed={t('expenses.failed', 'Expenses could not be loaded')}
      />
      {(expense || opened === 'new') && (
        <ExpenseDialog key={opened} expense={expense} canEdit={canEdit} onClose={() => open(undefined)} />
      )}
    </BillsPage>
  )
}
