import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useRefreshBank } from '~/modules/finance/bank/useRefreshBank'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showToast } from '~/shared/ui/showToast'
import { categorizeLines, insertRule, readLinesToFile, rulesQuery, type RuleFields } from './reconcileData'
import { fileLines } from './rules'

/** The rules by which lines of the bank are filed. Single lines are matched by `useMatching`. */
export function useReconciliation() {
  const { t } = useTranslation('bank')
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const queryClient = useQueryClient()
  const refresh = useRefreshBank()

  const run = useMutation({
    mutationFn: async (): Promise<{ matched: number; noActiveRules?: true }> => {
      if (!workspaceId) throw new Error('No workspace')
      const rules = await queryClient.fetchQuery({ ...rulesQuery(workspaceId), staleTime: 0 })
      const active = rules.filter(({ is_active }) => is_active)
      if (active.length === 0) return { matched: 0, noActiveRules: true }
      return { matched: await categorizeLines(workspaceId, fileLines(await readLinesToFile(workspaceId), active)) }
    },
    meta: { failureTitle: t('rules.notRun', 'The rules could not be run') },
    onSuccess: async ({ matched, noActiveRules }) => {
      if (noActiveRules) {
        showToast({
          kind: 'info',
          title: t('finance:banking.autoMatchNoRulesTitle', 'No active matching rules'),
          text: t(
            'finance:banking.autoMatchNoRulesDescription',
            'Configure rules under Reconcile → Rules to enable auto-match.',
          ),
        })
        return
      }
      showToast({
        title: t('finance:banking.autoMatchSuccess', 'Auto-matched {{count}} transactions', {
          count: matched,
          defaultValue_one: 'Auto-matched {{count}} transaction',
        }),
      })
      await refresh()
    },
  })
  return {
    createRule: (id: string, fields: RuleFields) => {
      if (!workspaceId || !userId) throw new Error('No workspace or user')
      return insertRule(workspaceId, userId, id, fields)
    },
    autoMatch: run.mutateAsync,
    isMatching: run.isPending,
  }
}
