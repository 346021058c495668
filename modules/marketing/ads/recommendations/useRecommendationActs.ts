/*
 * Carries out decisions on ad suggestions and fetches new ones, through the function that belongs
 * to each network. Both mutations turn a single failure into a value instead of a rejection, so
 * one refused row or account does not end the others, and the success handler can tell what worked
 * beside what did not. Decisions go out one after the other, while fetches run side by side. Both
 * finish with the same refresh, whether they succeeded or failed.
 */
import { colon } from '~/packages/core/languages/colon'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'
import { adPlatformNames, adPlatformOf } from '~/modules/marketing/ads/ads'
import type { AdAccount } from '~/modules/marketing/ads/adsData'
import { useAdRefresh } from '~/modules/marketing/ads/useAdChanges'
import type { AdRecommendation } from './recommendationsData'

/**
 * These values go out unchanged as `action` in the request and are also the keys of both word
 * lists in useActWords, so a new act needs a text in each of them.
 */
export type RecommendationAct =
  | 'apply_recommendation'
  | 'dismiss_recommendation'
  | 'restore_dismissed'
  | 'revert_recommendation'

/**
 * One act and one reason hold for all rows of an order. The reason is sent as `dismiss_reason` and
 * may be left out.
 */
type Order = { act: RecommendationAct; rows: AdRecommendation[]; reason?: string }

/**
 * The returned function resolves once both refreshes are done. React Query waits for the promise
 * that onSettled returns, so the mutations below stay pending until then. The key matches by its
 * beginning, so longer keys that start with 'ad-recommendations' are invalidated too.
 */
function useRefresh() {
  const queryClient = useQueryClient()
  const refresh = useAdRefresh()
  return () => Promise.all([refresh(), queryClient.invalidateQueries({ queryKey: ['ad-recommendations'] })])
}

/**
 * The texts for an order with exactly one row, keyed by act. Orders with several rows use counted
 * texts instead.
 */
function useActWords() {
  const { t } = useTranslation('ads')
  return {
    done: {
      apply_recommendation: t('i18n.recommendationApplied', 'Recommendation applied'),
      dismiss_recommendation: t('i18n.recommendationDismissed', 'Recommendation dismissed'),
      restore_dismissed: t('i18n.recommendationRestored', 'Recommendation restored'),
      revert_recommendation: t('i18n.recommendationRevertedSuccessfully', 'Recommendation reverted successfully'),
    },
    failed: {
      apply_recommendation: t('recommended.applyFailed', 'The recommendation could not be applied'),
      dismiss_recommendation: t('recommended.dismissFailed', 'The recommendation could not be dismissed'),
      restore_dismissed: t('recommended.restoreFailed', 'The recommendation could not be restored'),
      revert_recommendation: t('recommended.revertFailed', 'The recommendation could not be reverted'),
    },
  }
}

/** Decides on one suggestion or several, one after the other. One that fails stops none, and both numbers are told. */
export function useDecideRecommendations() {
  const { t, i18n } = useTranslation('ads')
  const workspace_id = useWorkspaceId()
  const words = useActWords()
  const refresh = useRefresh()
  // Being async, it turns the throw below into a rejection, which the loop catches in the same way
  // as a failed call.
  const decide = async ({ account, id }: AdRecommendation, { act, reason }: Order) => {
    // The account decides which network function is called, so a row without one cannot be sent
    // and counts as a problem.
    if (!account) {
      throw new Error(t('i18n.noAccountLinkedToThisRecommendation', 'No account linked to this recommendation'))
    }
    const order = { action: act, workspace_id, recommendation_id: id, dismiss_reason: reason }
    // The name of the function is the result of adPlatformOf followed by "-ads-api", so each row
    // of a mixed order reaches its own network.
    await callFunction(`${adPlatformOf(account.platform)}-ads-api`, order)
  }
  return useMutation({
    // Resolves even when each row fails, because failures are collected and not thrown. They
    // therefore have to be told in onSuccess.
    mutationFn: async (order: Order) => {
      const problems: string[] = []
      // Awaiting inside the loop keeps the order of the rows. The catch sits on the single call,
      // so the loop goes on with the next row.
      for (const row of order.rows) {
        // oxlint-disable-next-line no-await-in-loop -- a network sees one change of an account at a time
        await decide(row, order).catch((error: Error) => problems.push(error.message))
      }
      // Holds one message per failed row, repeats included, because onSuccess works out the number
      // of successes from its length.
      return problems
    },
    onSuccess: (problems, { act, rows }) => {
      // The set names each reason once, while the counts still use the full list. If 5 rows give 3
      // problems and two of these have the same message, the text lists 2 reasons, 3 are reported
      // as failed and 2 as done.
      const text = new Intl.ListFormat(i18n.language, { type: 'unit' }).format(new Set(problems))
      const done = rows.length - problems.length
      // With one row, `done` is 1 or 0 and serves as a yes or no. The early return keeps the
      // counted toasts below from showing as well.
      if (rows.length === 1) {
        return showToast(done ? { title: words.done[act] } : { kind: 'error', title: words.failed[act], text })
      }
      const isApplied = act === 'apply_recommendation'
      // This toast and the one for problems are independent: a mixed result shows both, and an
      // order without rows shows neither.
      if (done > 0) {
        showToast({
          title: isApplied
            ? t('recommended.applied', {
                defaultValue_one: 'Applied {{count}} recommendation',
                defaultValue_other: 'Applied {{count}} recommendations',
                count: done,
              })
            : t('recommended.dismissed', {
                defaultValue_one: 'Dismissed {{count}} recommendation',
                defaultValue_other: 'Dismissed {{count}} recommendations',
                count: done,
              }),
        })
      }
      if (problems.length > 0) {
        showToast({
          kind: 'error',
          title: isApplied
            ? t('recommended.notApplied', {
                defaultValue_one: '{{count}} recommendation could not be applied',
                defaultValue_other: '{{count}} recommendations could not be applied',
                count: problems.length,
              })
            : t('recommended.notDismissed', {
                defaultValue_one: '{{count}} recommendation could not be dismissed',
                defaultValue_other: '{{count}} recommendations could not be dismissed',
                count: problems.length,
              }),
          text,
        })
      }
    },
    onSettled: refresh,
  })
}

/** Asks every connected account what its network suggests now. */
export function useFetchAdRecommendations() {
  const { t, i18n } = useTranslation('ads')
  const workspace_id = useWorkspaceId()
  const refresh = useRefresh()
  return useMutation({
    mutationFn: (accounts: AdAccount[]) =>
      Promise.all(
        accounts.map(async ({ platform: stored, account_id: id, account_name }) => {
          // Settled once, so that the called function and the name shown for a silent network come
          // from the same value.
          const platform: AdPlatform = adPlatformOf(stored)
          const order = { action: 'get_recommendations', workspace_id, account_id: id }
          // The second handler turns a rejection into an ordinary answer. Without it, Promise.all
          // would reject at the first failure and the other answers would be lost. A failure
          // carries `found: 0` and not null, which keeps that account off the list of silent
          // networks.
          return callFunction(`${platform}-ads-api`, order).then(
            ({ found }) => ({ platform, found, problem: undefined }),
            ({ message }: Error) => ({ platform, found: 0, problem: `${account_name ?? id}${colon()}${message}` }),
          )
        }),
      ),
    onSuccess: (answers) => {
      // Removes repeats before joining, so a network with two silent accounts is named once.
      const list = (parts: string[]) => new Intl.ListFormat(i18n.language).format(new Set(parts))
      // Null stands apart from 0 here: 0 found still counts as an answer, while null puts the
      // network into the text about those that cannot be fetched from.
      const silent = answers.filter(({ found }) => found === null).map(({ platform }) => adPlatformNames[platform])
      const problems = answers.flatMap(({ problem }) => problem ?? [])
      // True when at least one account answered. With 3 accounts and 1 problem both toasts appear,
      // with 3 problems only the error, and with no accounts neither.
      if (problems.length < answers.length) {
        showToast({
          title: t('recommended.fetched', 'The recommendations are up to date'),
          text:
            silent.length > 0
              ? t('recommended.silent', 'No recommendations can be fetched from {{networks}}', {
                  networks: list(silent),
                })
              : undefined,
        })
      }
      if (problems.length > 0) {
        showToast({
          kind: 'error',
          title: t('recommended.fetchFailed', 'Not every account could be asked'),
          text: list(problems),
        })
      }
    },
    onSettled: refresh,
  })
}
