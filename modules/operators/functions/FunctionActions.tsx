/*
 * Offers the work that concerns all functions at once, as a menu and a button. Comparing,
 * describing everything and checking go through one shared operation mutation and are told apart
 * by their kind. Describing what has changed calls its edge function directly instead and reports
 * the result in a toast.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { BookOpenText, GitCompareArrows, Sparkles } from 'lucide-react'
import { useOperation } from '~/modules/operators/services/operations/useOperation'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { showToast } from '~/shared/ui/showToast'

/** What is done with all functions at once. */
export function FunctionActions() {
  const { t } = useTranslation('rollout')
  const queryClient = useQueryClient()
  const { begin } = useOperation()
  const describe = useMutation({
    mutationFn: () => callFunction('edge-function-cataloguer', { limit: 50, force: false }),
    meta: { failureTitle: t('catalogue.failed', 'Cataloguer failed') },
    // A count that the answer leaves out reads as 0: catalogued 3 and attempted 5 alone give
    // "Catalogued 3/5 functions. 0 AI summaries."
    onSuccess: ({ catalogued = 0, attempted = 0, llm_summaries = 0 }) => {
      showToast({
        title: t('catalogue.ran', 'Cataloguer ran'),
        text: t('catalogue.ranText', 'Catalogued {{catalogued}}/{{attempted}} functions. {{summaries}} AI summaries.', {
          catalogued,
          attempted,
          summaries: llm_summaries,
        }),
      })
      // The promise is returned so that the menu goes on loading until the refetch is through. The
      // key works as a prefix and reaches longer keys that begin with it.
      return queryClient.invalidateQueries({ queryKey: ['edge-function-registry'] })
    },
  })
  return (
    <>
      <MoreMenu
        loading={describe.isPending}
        entries={[
          {
            label: t('functions.compareAll', 'Compare all with their source'),
            icon: GitCompareArrows,
            // The start of this operation shows on the button beside the menu, since the menu's
            // own spinner follows the direct call.
            onSelect: () => begin.mutate({ kind: 'source' }),
          },
          {
            label: t('catalogue.changed', 'Describe what has changed'),
            icon: BookOpenText,
            onSelect: () => describe.mutate(),
          },
          {
            label: t('catalogue.all', 'Describe all'),
            icon: BookOpenText,
            onSelect: () => begin.mutate({ kind: 'catalogue', wishes: { skip_llm: true } }),
          },
          {
            label: t('catalogue.allWithAi', 'Describe all with AI'),
            icon: Sparkles,
            // Differs from the entry above in skip_llm alone.
            onSelect: () => begin.mutate({ kind: 'catalogue', wishes: { skip_llm: false } }),
          },
        ]}
      />
      <Button variant="primary" loading={begin.isPending} onClick={() => begin.mutate({ kind: 'health' })}>
        {t('functions.checkAll', 'Check all')}
      </Button>
    </>
  )
}
