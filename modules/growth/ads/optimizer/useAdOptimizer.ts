import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useFeatureFlag } from '~/packages/core/rights/useFeatureFlags'
import { useHasAi } from '~/packages/core/rights/useHasAi'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { refusal } from '~/packages/db/backendError'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'
import { useAdPermissions } from '~/modules/growth/ads/useAdPermissions'
import type { AdCopy } from './adCopy'

/** Whether AI for ads is offered to the signed-in person. */
export function useHasAdOptimizer(): boolean {
  const { enabled } = useFeatureFlag('ai.ad_optimizer')
  const { isAdEditor } = useAdPermissions()
  return useHasAi() && enabled && isAdEditor
}

type Asked<Wish, Answer> = {
  orderOf: (wish: Wish) => { action: string }
  /** What stands for an answer where there is none. */
  empty: Answer
  read: (answer: FunctionAnswer<'ai-ad-optimizer'>) => Partial<Answer>
  failureTitle: string
}

/** One question to the AI. With its switch off nobody is asked. */
function useOptimizer<Wish, Answer extends object>({ orderOf, empty, read, failureTitle }: Asked<Wish, Answer>) {
  const { t } = useTranslation('ads')
  const workspaceId = useWorkspaceId()
  const { enabled } = useFeatureFlag('ai.ad_optimizer')
  return useMutation({
    mutationFn: async (wish: Wish): Promise<Answer> => {
      if (!enabled) return empty
      const answer = await callFunction('ai-ad-optimizer', { workspaceId, ...orderOf(wish) })
      if (answer?._ai_unavailable) {
        throw refusal(t('ai.away', 'AI service is temporarily unavailable. Please try again in a few minutes.'))
      }
      return answer ? { ...empty, ...read(answer) } : empty
    },
    meta: { failureTitle },
  })
}

type CopyWish = {
  campaignId: string
  platform: string
  objective: string
  productInfo: string
  brandVoice?: string
}

export function useGenerateAdCopy() {
  const { t } = useTranslation('ads')
  return useOptimizer<CopyWish, AdCopy>({
    orderOf: (wish) => ({ action: 'generate_copy', ...wish }),
    empty: { headlines: [], descriptions: [], call_to_actions: [] },
    read: ({ headlines = [], descriptions = [], call_to_actions = [] }) => ({
      headlines,
      descriptions,
      call_to_actions,
    }),
    failureTitle: t('ai.copyFailed', 'Failed to generate ad copy'),
  })
}
