import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** Does something to posts and ideas, and shows what became of them. Answers whether it was done. */
export function usePlannerChange() {
  const { t } = useTranslation('planner')
  const queryClient = useQueryClient()
  const change = useMutation({
    mutationFn: (work: () => Promise<unknown>) => work(),
    onSettled: () =>
      Promise.all(
        ['social-posts', 'content-calendar', 'social-accounts'].map((name) =>
          queryClient.invalidateQueries({ queryKey: [name] }),
        ),
      ),
    meta: { failureTitle: t('notSaved', 'This could not be saved') },
  })
  return {
    isBusy: change.isPending,
    run: (work: () => Promise<unknown>): Promise<boolean> =>
      change.mutateAsync(work).then(
        () => true,
        () => false,
      ),
  }
}
