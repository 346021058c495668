/*
 * Collects the mutations that change a program after it exists: publishing, starting and pausing,
 * choosing networks and accounts, syncing, resetting and deleting. Most of the work happens in
 * backend functions; the hooks here send the order, tell the outcome and then mark cached queries
 * as stale. useProgramRefresh is the shared last step, joined by useAdRefresh where the ads
 * themselves may have changed. Refreshing mostly hangs on onSettled, because a failed call may
 * still have changed something.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import { useAdRefresh, useToldRefusals } from '~/modules/marketing/ads/useAdChanges'
import { programsAddress } from './programs'
import { programQueries } from './programsData'

/**
 * Returns a function that marks queries as stale by the first part of their key, so one name
 * reaches all entries that begin with it. Called without names it takes the whole of
 * programQueries. The promise it gives back resolves after active queries were fetched again, and
 * a mutation that returns it stays pending until then.
 */
export function useProgramRefresh() {
  const queryClient = useQueryClient()
  return (...names: string[]) =>
    Promise.all(
      (names.length > 0 ? names : programQueries).map((name) => queryClient.invalidateQueries({ queryKey: [name] })),
    )
}

/** Has a program noted as ready to be published each time that it stands stored and without errors in front of somebody. */
export function useNotedReview(program_id: string, isFaultless: boolean) {
  const refresh = useProgramRefresh()
  // Nobody pressed a button for this request, which is why a failure goes to the console.
  const note = useMutation({
    mutationFn: () => callFunction('ad-program-publish', { program_id, action: 'review' }),
    onSuccess: () => refresh('ad-program-platforms', 'ad-campaign-programs'),
    // Publishing asks the same again, and says what is wrong.
    onError: (error) => console.warn('[ads] The program could not be looked at:', error),
    meta: { tellsFailure: true },
  })
  // An effect event keeps the mutation out of the dependencies below. Its result changes with its
  // status, so depending on it would send the request again after each answer.
  const begin = useEffectEvent(() => note.mutate())
  // Runs on mount if there are no errors, and again whenever errors have come and gone. Renders in
  // between send nothing.
  useEffect(() => {
    if (isFaultless) begin()
  }, [isFaultless])
}

/**
 * With platforms left out, the order names no network and concerns the program as a whole.
 */
type Order = { action: 'publish' | 'start' | 'pause'; platforms?: AdPlatform[] }

/** Builds, starts or pauses a program at its networks, or at some of them. */
export function useProgramAct(program_id: string) {
  const { t } = useTranslation('adPrograms')
  const refresh = useProgramRefresh()
  const refreshAds = useAdRefresh()
  const tellRefusals = useToldRefusals()
  return useMutation({
    mutationFn: (order: Order) => callFunction('ad-program-publish', { program_id, ...order }),
    // Networks answer one by one, so a call that succeeds can still hold refusals. These are told
    // first, and a single one is enough to hold back the message of success.
    onSuccess: ({ results }, { action }) => {
      if (!results) return
      void tellRefusals(results)
      if (results.some(({ success }) => !success)) return
      showToast({
        title: action === 'start' ? t('started', 'The ads are running') : t('paused', 'The ads are paused'),
      })
    },
    // Runs after failures too, since some networks may have acted before another refused.
    onSettled: () => Promise.all([refresh(), refreshAds()]),
    meta: { failureTitle: t('notDone', 'The ads could not be changed') },
  })
}

/** Takes a network into a program, leaves it out, or chooses who pays there, while nothing was built. */
export function useChoosePlatform(programId: string) {
  const { t } = useTranslation('adPrograms')
  const refresh = useProgramRefresh()
  return useMutation({
    mutationFn: async ({ platform, isUsed, account }: { platform: string; isUsed: boolean; account?: string }) => {
      // An account left out is undefined and disappears when the arguments are turned into JSON,
      // so the database function sees no such argument.
      const chosen = { p_program_id: programId, p_platform: platform, p_is_used: isUsed, p_account_id: account }
      // Without throwOnError a database error would come back as an ordinary answer, and the
      // mutation would count as done.
      await backendClient.rpc('choose_ad_program_platform', chosen).throwOnError()
    },
    onSettled: () => refresh('ad-program-platforms', 'ad-program-platforms-all', 'ad-campaign-programs'),
    meta: { failureTitle: t('platformNotChosen', 'The network could not be changed') },
  })
}

/**
 * The id is that of the network's entry in the program, sent as platform_id, not that of the
 * program. The accountName is not sent; it serves the message afterwards, where the account's id
 * replaces a missing name.
 */
type Moved = { id: string; programId: string; accountId: string; accountName: string | null }

/** Moves a network to another ad account. What runs there is paused first; if that fails nothing changes. */
export function useChangeProgramPlatformAccount() {
  const { t } = useTranslation('adPrograms')
  const refresh = useProgramRefresh()
  const refreshAds = useAdRefresh()
  return useMutation({
    mutationFn: ({ id, programId, accountId }: Moved) =>
      callFunction('ad-program-publish', {
        action: 'change_account',
        program_id: programId,
        platform_id: id,
        account_id: accountId,
      }),
    onSuccess: (_, { accountId, accountName }) =>
      showToast({
        title: t('switched', 'Switched to {{account}}. You can now publish again.', {
          account: accountName ?? accountId,
        }),
      }),
    // The ads are refreshed as well, because the move can pause what was running there.
    onSettled: () => Promise.all([refresh(), refreshAds()]),
    meta: { failureTitle: t('i18n.failedToChangeAccount', 'Failed to change account') },
  })
}

/** Asks the networks how a program stands, and gives up on a publication that no longer moves. */
export function useProgramActions(programId: string) {
  const { t } = useTranslation('adPrograms')
  const workspace_id = useWorkspaceId()
  const refresh = useProgramRefresh()
  const refreshAds = useAdRefresh()
  // Both mutations of this hook have their own pending state, so a screen can show one at work
  // without the other.
  const syncProgramStatus = useMutation({
    mutationFn: () => callFunction('ad-program-sync', { workspace_id, program_id: programId }),
    onSuccess: () => showToast({ title: t('i18n.statusSyncedWithPlatform', 'Status synced with platform') }),
    onSettled: () => Promise.all([refresh(), refreshAds()]),
    meta: { failureTitle: t('i18n.syncFailed', 'Sync failed') },
  })
  const resetStuckPublishing = useMutation({
    mutationFn: () => callFunction('ad-program-publish', { action: 'reset', program_id: programId }),
    onSuccess: () =>
      showToast({
        title: t(
          'i18n.resetStuckPlatformsToFailedYou',
          'Reset stuck platforms to failed — you can now retry publishing',
        ),
      }),
    // Refreshes the program queries alone; unlike a sync, a reset does not renew the ads.
    onSettled: () => refresh(),
    meta: { failureTitle: t('i18n.failedToReset', 'Failed to reset') },
  })
  return { syncProgramStatus, resetStuckPublishing }
}

/** Asks before a program is deleted. Its campaigns stay among the ads. */
export function useDeleteProgram() {
  const { t } = useTranslation('adPrograms')
  const navigate = useNavigate()
  const refresh = useProgramRefresh()
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('hub_ad_campaign_programs', id),
    onSettled: () => refresh('ad-campaign-programs'),
    meta: { failureTitle: t('notDeleted', 'The program could not be deleted') },
  })
  // Resolves without doing anything if the question is declined. If the deletion fails,
  // mutateAsync rejects and the page is not left.
  return async ({ id, name }: { id: string; name: string }) => {
    const isSure = await askToConfirm({
      title: t('deleteTitle', 'Delete {{name}}?', { name }),
      text: t('deleteText', 'What it has built stays in Ads as it is, running or paused.'),
      action: t('delete', 'Delete'),
    })
    if (!isSure) return
    await remove.mutateAsync(id)
    // Replaces the history entry, so that going back does not lead to the deleted program.
    void navigate(programsAddress, { replace: true })
  }
}
