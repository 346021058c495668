/*
 * Sends the questions about ads to one backend function and shapes what comes back. useOptimizer
 * is the common path: it checks the switch, adds the workspace to the order, turns an unavailable
 * AI into an error and lays the answer over an empty one. The hooks for copy, budget, performance
 * and audience supply only their order, their empty answer and how to read the reply.
 * useApplyBudgets goes its own way, since it changes budgets and has to report on each.
 */
import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useFeatureFlag } from '~/packages/core/rights/useFeatureFlags'
import { useHasAi } from '~/packages/core/rights/useHasAi'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { refusal } from '~/packages/db/backendError'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'
import { useAdRefresh } from '~/modules/marketing/ads/useAdChanges'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import type { AdCopy } from './adCopy'
import { useFindingWords } from './useFindingWords'

/** Whether AI for ads is offered to the signed-in person. */
export function useHasAdOptimizer(): boolean {
  const { enabled } = useFeatureFlag('ai.ad_optimizer')
  const { isAdEditor } = useAdPermissions()
  // useHasAi stands first because it is a hook: behind an && it would be skipped on some renders,
  // which React does not allow.
  return useHasAi() && enabled && isAdEditor
}

/**
 * Wish is what the caller passes to mutate, Answer what it finds in data.
 */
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
      // This counts as a success, so callers have to look at the content, as WriteTexts does with
      // its headlines.
      if (!enabled) return empty
      const answer = await callFunction('ai-ad-optimizer', { workspaceId, ...orderOf(wish) })
      // Such a reply arrives like any other. Throwing makes the mutation fail, so that isError is
      // set and no empty answer passes for a real one.
      if (answer?._ai_unavailable) {
        throw refusal(t('ai.away', 'AI service is temporarily unavailable. Please try again in a few minutes.'))
      }
      // Spreading copies keys that are undefined as well, and these replace the value from empty.
      // A read that wants a default therefore has to set it itself.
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
    // The action tells the backend function which question this is, and the wish lies flat beside
    // it.
    orderOf: (wish) => ({ action: 'generate_copy', ...wish }),
    empty: { headlines: [], descriptions: [], call_to_actions: [] },
    // A missing list becomes an empty one, because withCopy reads the length of all three.
    read: ({ headlines = [], descriptions = [], call_to_actions = [] }) => ({
      headlines,
      descriptions,
      call_to_actions,
    }),
    failureTitle: t('ai.copyFailed', 'The ad copy could not be written'),
  })
}

export type BudgetPlan = {
  /** By the ids of campaigns. */
  current_allocation: Record<string, number>
  /**
   * Its amounts may add up to less than the total asked for; the dialog shows the rest as left
   * over.
   */
  suggested_allocation: Record<string, number>
  reasoning: string
  /**
   * In percent, so 12 means 12%. The dialog divides it by 100 before formatting.
   */
  expected_roi_change: number
  /** Without a provider the workspace's own figures decide. */
  source: 'ai' | 'figures'
}

export function useOptimizeAdBudget() {
  const { t, i18n } = useTranslation('ads')
  return useOptimizer<{ campaignIds: string[]; totalBudget: number }, BudgetPlan>({
    // The language goes along because the reasoning is shown as it arrives, without being
    // translated here.
    orderOf: (wish) => ({ action: 'optimize_budget', language: i18n.language, ...wish }),
    empty: {
      current_allocation: {},
      suggested_allocation: {},
      reasoning: '',
      expected_roi_change: 0,
      source: 'ai',
    },
    read: ({ current_allocation = {}, suggested_allocation = {}, reasoning, expected_roi_change, source }) => ({
      current_allocation,
      suggested_allocation,
      reasoning,
      expected_roi_change,
      source,
    }),
    failureTitle: t('ai.budgetFailed', 'The budget could not be optimized'),
  })
}

/**
 * The old budget travels with the new one for each campaign.
 */
type Allocation = { campaignId: string; currentBudget: number; suggestedBudget: number }

/** Gives campaigns the budgets of a plan, and answers what became of each. */
export function useApplyBudgets() {
  const { t } = useTranslation('ads')
  const workspaceId = useWorkspaceId()
  // Runs after success and failure alike, since some budgets may have changed although another was
  // refused.
  const refresh = useAdRefresh()
  return useMutation({
    mutationFn: (allocations: Allocation[]) =>
      callFunction('ai-ad-optimizer', { action: 'apply_budget', workspaceId, allocations }, 'results'),
    // Success here means only that the request was answered. Each entry has its own outcome, and a
    // single refusal is enough for the error toast.
    onSuccess: (results) =>
      results.every(({ success }) => success)
        ? showToast({ title: t('i18n.budgetChangesAppliedSuccessfully', 'Budget changes applied successfully') })
        : showToast({
            kind: 'error',
            title: t('i18n.failedToApplySomeBudgetChanges', 'Failed to apply some budget changes'),
          }),
    onSettled: refresh,
    meta: { failureTitle: t('i18n.failedToApplySomeBudgetChanges', 'Failed to apply some budget changes') },
  })
}

/**
 * useFindingWords returns the same fields, so whoever shows a judgement need not know where it
 * came from.
 */
type AdJudgement = {
  summary: string
  strengths: string[]
  weaknesses: string[]
  recommendations: string[]
  /** In percent. */
  predicted_improvement: number
}

/**
 * The currency is needed only to word findings, where prices are written out.
 */
export function useAnalyzeAdPerformance(currency: string) {
  const { t, i18n } = useTranslation('ads')
  // Prepared during render, because read runs later inside the mutation, where no hook may be
  // called.
  const wordsOf = useFindingWords(currency)
  return useOptimizer<{ campaignId: string }, AdJudgement>({
    orderOf: (wish) => ({ action: 'analyze_performance', language: i18n.language, ...wish }),
    empty: { summary: '', strengths: [], weaknesses: [], recommendations: [], predicted_improvement: 0 },
    // Only undefined means that the AI has written the texts itself. Null has to reach wordsOf,
    // where it stands for too few results, so a plain check for truth would lose that case.
    read: ({ findings, summary, strengths = [], weaknesses = [], recommendations = [], predicted_improvement = 0 }) =>
      findings === undefined
        ? { summary, strengths, weaknesses, recommendations, predicted_improvement }
        : wordsOf(findings),
    failureTitle: t('ai.judgeFailed', 'The performance could not be analyzed'),
  })
}

export type AdAudience = {
  interests: string[]
  behaviors: string[]
  demographics: { age_min: number; age_max: number; genders: string[] }
  reasoning: string
}

/**
 * The range from 18 to 65 and all genders stand in where the switch is off or no answer comes.
 */
export function useSuggestAdAudience() {
  const { t, i18n } = useTranslation('ads')
  return useOptimizer<{ campaignId: string; objective: string; productInfo: string }, AdAudience>({
    orderOf: (wish) => ({ action: 'suggest_audience', language: i18n.language, ...wish }),
    empty: {
      interests: [],
      behaviors: [],
      demographics: { age_min: 18, age_max: 65, genders: ['all'] },
      reasoning: '',
    },
    read: ({ interests, behaviors, demographics, reasoning }) => ({ interests, behaviors, demographics, reasoning }),
    failureTitle: t('ai.audienceFailed', 'No audience could be suggested'),
  })
}
