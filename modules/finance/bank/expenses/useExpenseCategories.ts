import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useAccounts } from '~/modules/finance/services/useAccounts'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { reasonOf } from '~/shared/notices/reasonOf'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import { changeRow } from '~/shared/records/changeRow'
import { showToast } from '~/shared/ui/showToast'

type CategoryRow = Database['public']['Tables']['expense_categories']

const categoriesQuery = (workspaceId: string) =>
  backendQuery(
    ['expense-categories', workspaceId],
    () =>
      backendClient
        .from('expense_categories')
        .select('id, name')
        .eq('workspace_id', workspaceId)
        .eq('is_active', true)
        .order('name'),
    { staleTime: 60_000 },
  )

/** For what people spend money on the way. */
export function useExpenseCategories() {
  const { t } = useTranslation('bank')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['expense-categories'] })
  const { data: categories = [], isLoading } = useQuery(categoriesQuery(workspaceId))
  const accounts = useAccounts() ?? []
  const known = new Set(categories.map(({ name }) => name))
  const create = useMutation({
    mutationFn: async (fields: Partial<CategoryRow['Insert']>): Promise<CategoryRow['Row']> => {
      if (!workspaceId) throw new Error('No workspace')
      const row = { ...fields, name: fields.name ?? '', workspace_id: workspaceId }
      return (await backendClient.from('expense_categories').insert(row).select().single().throwOnError()).data
    },
    meta: { tellsFailure: true },
    onSuccess: async () => {
      await refresh()
      showToast({ title: t('i18n.categoryCreated', 'Category created') })
    },
    onError: (error) => {
      const reason = reasonOf(error, '')
      showToast({
        kind: 'error',
        title: t('categories.notCreated', 'Failed to create category: {{reason}}', { reason }),
      })
    },
  })
  /** What has this category keeps it. */
  const hide = useMutation({
    mutationFn: (id: string) => changeRow('expense_categories', id, { is_active: false }),
    meta: { failureTitle: t('categories.notRemoved', 'The category could not be removed') },
    onSuccess: refresh,
  })
  return {
    categories,
    /** Accounts for costs, which become categories once somebody chooses them. */
    offered: accounts
      .filter((one) => one.is_active && one.account_type === 'expense' && (!one.role || one.role === 'expense'))
      .map(({ name }) => name)
      .filter((name) => !known.has(name)),
    isLoading,
    createCategory: create.mutateAsync,
    hideCategory: hide.mutate,
  }
}
