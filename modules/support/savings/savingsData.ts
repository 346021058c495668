import { infiniteQueryOptions, queryOptions, useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import { savingsSettingsFromRow } from './savings'

const settingsKey = 'ai-savings-settings'

export const featureUsesQuery = (workspaceId: string) =>
  backendQuery(['ai-uses-by-feature', workspaceId], () =>
    backendClient.rpc('ai_uses_by_feature', { p_workspace_id: workspaceId }, { get: true }),
  )

export const todayAiUsageQuery = (workspaceId: string) =>
  backendQuery(['ai-usage-today', workspaceId], () =>
    backendClient.rpc('todays_ai_use', { p_workspace_id: workspaceId }, { get: true }),
  )

export const humanCostQuery = (workspaceId: string, currency: string | undefined) =>
  queryOptions({
    ...backendQuery([settingsKey, workspaceId], () =>
      backendClient.from('ai_savings_settings').select().eq('workspace_id', workspaceId),
    ),
    select: ([row]) => savingsSettingsFromRow(row, currency),
    enabled: workspaceId !== '' && currency !== undefined,
  })

type Settings = Omit<Database['public']['Tables']['ai_savings_settings']['Insert'], 'workspace_id'>

export function useKeepSavingsSettings() {
  const { t } = useTranslation('aiSavings')
  const workspace_id = useWorkspaceId()
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: async (settings: Settings) => {
      await backendClient
        .from('ai_savings_settings')
        .upsert({ workspace_id, ...settings })
        .throwOnError()
    },
    onSettled: () => queryClient.invalidateQueries({ queryKey: [settingsKey] }),
    meta: { failureTitle: t('notSaved', 'The cost of an hour could not be saved') },
  })
}

const pageLength = 100

/** Each use of AI since a moment, the latest first. Administrators see all, others their own. */
export const aiUsageLedgerQuery = (workspaceId: string, since: Date) =>
  infiniteQueryOptions({
    queryKey: ['ai-credit-ledger', workspaceId, since.toISOString()],
    queryFn: async ({ signal, pageParam }) => {
      const { data } = await backendClient
        .from('ai_credit_transactions')
        .select('id, user_id, amount, feature, created_at')
        .eq('workspace_id', workspaceId)
        .lt('amount', 0)
        .gte('created_at', since.toISOString())
        .order('created_at', { ascending: false })
        .order('id')
        .range(pageParam, pageParam + pageLength - 1)
        .abortSignal(signal)
        .throwOnError()
      return { uses: data, next: data.length === pageLength ? pageParam + pageLength : undefined }
    },
    initialPageParam: 0,
    getNextPageParam: ({ next }) => next,
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })
