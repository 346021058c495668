import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { commitModel, deletePlan } from './planningData'

export function useRefreshPlans() {
  const queryClient = useQueryClient()
  return () => queryClient.invalidateQueries({ queryKey: ['finance-planning'] })
}

/** What happens with plans once they are there. */
export function usePlans() {
  const { t } = useTranslation('reports')
  const refresh = useRefreshPlans()
  const remove = useMutation({
    mutationFn: deletePlan,
    onSuccess: refresh,
    meta: { failureTitle: t('plan.notDeleted', 'This could not be deleted') },
  })
  const commit = useMutation({
    mutationFn: commitModel,
    onSuccess: refresh,
    meta: { failureTitle: t('model.notCommitted', 'The forecast could not be put to use') },
  })
  return { remove, commit }
}
