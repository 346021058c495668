/*
 * Starts full syncs of ad accounts, for one account or for a batch, and tells the outcome in a
 * toast. Both hooks send the same order to the function of their platform and afterwards refresh
 * the same cached data, whether the sync went well or not. They differ in failure: a single sync
 * fails as a mutation, while a batch gathers failures as results and so still ends in success.
 */
import { colon } from '~/packages/core/languages/colon'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { missingConnection } from '~/packages/db/missingConnections'
import { showToast } from '~/shared/ui/showToast'
import { adCardAddress } from '~/modules/marketing/ads/ads'
import { useAdRefresh } from '~/modules/marketing/ads/useAdChanges'

/** What one account of a batch came to. */
type Synced = { accountId: string; success: boolean; error?: string }

/**
 * Milliseconds between two accounts of a batch.
 */
const pause = 500
const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/**
 * Each name is only the start of a query key, so every cached query beginning with it is marked
 * stale, whatever follows. The promise resolves once the refetches of those in use are done.
 */
export function useAccountsRefresh() {
  const queryClient = useQueryClient()
  return () =>
    Promise.all(
      ['ad-platform-accounts', 'ad-sync-coverage', 'sync-logs'].map((name) =>
        queryClient.invalidateQueries({ queryKey: [name] }),
      ),
    )
}

/**
 * The same id goes out under three names, so the callers need no case for each platform.
 */
const syncOrder = (workspace_id: string, id: string) => ({
  action: 'full_sync',
  workspace_id,
  account_id: id,
  advertiser_id: id,
  customer_id: id,
})

/** Reads one account from its network. */
export function useSyncAdAccount(platform: AdPlatform) {
  const navigate = useNavigate()
  const { t } = useTranslation('ads')
  const workspaceId = useWorkspaceId()
  const refresh = useAdRefresh()
  const refreshAccounts = useAccountsRefresh()
  return useMutation({
    mutationFn: ({ accountId }: { accountId: string }) =>
      callFunction(`${platform}-ads-api`, syncOrder(workspaceId, accountId)),
    // An answer without a count is told as 0 campaigns; a count of 1 takes the singular text.
    onSuccess: ({ campaigns_synced: count = 0 }) =>
      showToast({
        title: t('synced', '{{network}} sync complete: {{count}} campaigns', {
          network: platform.slice(0, 1).toUpperCase() + platform.slice(1),
          count,
          defaultValue_one: '{{network}} sync complete: {{count}} campaign',
        }),
      }),
    // Whoever has to sign in first is led to where that is done.
    onError: ({ message }) => {
      // With replace, the accounts card takes the place of the current history entry, so going
      // back does not lead here again.
      if (missingConnection(message)) void navigate(adCardAddress(platform), { replace: true })
    },
    // The returned promise keeps the mutation pending until the refreshed data has arrived.
    onSettled: () => Promise.all([refresh(), refreshAccounts()]),
    meta: { failureTitle: t('syncFailed', 'Sync failed') },
  })
}

/** Reads several accounts, one after the other. One that fails stops none, and is named in the end. */
export function useSyncAdAccounts(platform: AdPlatform) {
  const { t, i18n } = useTranslation('ads')
  const workspaceId = useWorkspaceId()
  const refresh = useAdRefresh()
  const refreshAccounts = useAccountsRefresh()
  return useMutation({
    // Only the ids are used here; names travels along for the message in onSuccess.
    mutationFn: async ({ accountIds }: { accountIds: string[]; names?: Record<string, string> }) => {
      const results: Synced[] = []
      // The first account starts at once, so three accounts wait twice, one second in all. Both
      // outcomes of a call become a result, so a refused account does not end the loop.
      for (const [at, accountId] of accountIds.entries()) {
        // oxlint-disable-next-line no-await-in-loop -- a network sees one reading of a workspace at a time
        if (at > 0) await wait(pause)
        // oxlint-disable-next-line no-await-in-loop
        const result = await callFunction(`${platform}-ads-api`, syncOrder(workspaceId, accountId)).then(
          () => ({ accountId, success: true }),
          (error: Error) => ({ accountId, success: false, error: error.message }),
        )
        results.push(result)
      }
      return results
    },
    // Also runs when every account failed, so the kind of toast depends on the results: one
    // failure among three gives an error titled 2/3, with that account and its message below.
    onSuccess: (results, { names = {} }) => {
      const failed = results.filter(({ success }) => !success)
      const missing = failed.map(({ accountId, error }) => `${names[accountId] ?? accountId}${colon()}${error}`)
      showToast({
        kind: failed.length > 0 ? 'error' : 'done',
        title: t('syncedSome', 'Synced {{good}}/{{all}} {{network}} accounts', {
          good: results.length - failed.length,
          all: results.length,
          network: platform,
        }),
        text: failed.length > 0 ? new Intl.ListFormat(i18n.language).format(missing) : undefined,
      })
    },
    onSettled: () => Promise.all([refresh(), refreshAccounts()]),
    meta: { failureTitle: t('syncFailed', 'Sync failed') },
  })
}
