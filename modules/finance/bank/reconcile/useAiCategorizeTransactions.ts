import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useRefreshBank } from '~/modules/finance/bank/useRefreshBank'
import { accountsQuery } from '~/modules/finance/services/accountsQuery'
import { createAIGatewayClient } from '~/packages/core/ai/aiGatewayClient'
import { NoAIProviderError } from '~/packages/core/ai/gatewayErrors'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { reasonOf } from '~/shared/notices/reasonOf'
import { showToast } from '~/shared/ui/showToast'
import { buildCategorizeMessages, mapAiCategorizeError, parseCategorizeAnswer } from './categorize'
import { categorizeLines } from './reconcileData'

type Line = { id: string; merchant_name: string | null; description: string | null; amount: number | null }

const most = 50

/** Has AI propose an account for up to fifty lines. */
export function useAiCategorizeTransactions() {
  const { t } = useTranslation('bank')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const refresh = useRefreshBank()
  const { mutateAsync, isPending } = useMutation({
    mutationFn: async (given: Line[]): Promise<{ categorized: number }> => {
      if (!workspaceId) throw new Error(t('common:errors.noWorkspaceSelected', 'No workspace selected'))
      const lines = given.filter(({ id }) => id).slice(0, most)
      if (lines.length === 0) return { categorized: 0 }
      const accounts = await queryClient.fetchQuery(accountsQuery(workspaceId))
      const names = accounts.filter(({ is_active, name }) => is_active && name).map(({ name }) => name)
      if (names.length === 0)
        throw new Error(t('aiCategorize.noAccounts', 'Set up your chart of accounts before categorising.'))
      const { content } = await createAIGatewayClient()
        .complete({ feature: 'sort-bank-lines', messages: buildCategorizeMessages(lines, names), max_tokens: 4000 })
        .catch((error: unknown) => {
          throw error instanceof NoAIProviderError ? error : mapAiCategorizeError(error)
        })
      const parsed = parseCategorizeAnswer(
        content,
        lines.map((line) => line.id),
        names,
      )
      return { categorized: await categorizeLines(workspaceId, parsed) }
    },
    meta: { tellsFailure: true },
    onSuccess: async ({ categorized: count }) => {
      showToast({ title: t('aiCategorize.done', 'AI categorised {{count}} transaction(s).', { count }) })
      await refresh()
    },
    onError: (error) =>
      showToast({ kind: 'error', title: reasonOf(error, t('aiCategorize.failed', 'AI could not answer')) }),
  })
  return { categorize: mutateAsync, isCategorizing: isPending }
}
