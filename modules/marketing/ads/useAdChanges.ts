/*
 * Sends changes of ad campaigns to server functions or the database, tells how they ended and has
 * the ad queries loaded again. A call can go through and still bring a refusal from the network,
 * so there are two ways to fail. A thrown error is left to the mutation or the caller, while a
 * result without `success` is told by `useToldRefusals` or, in `useAdLine`, turned into an error.
 * Starting and pausing also share a mutation key, by which any component can see which campaigns
 * are still waiting.
 */
import { copyName } from '~/shared/records/copyNames'
import { quoted } from '~/packages/core/languages/quoted'
import { colon } from '~/packages/core/languages/colon'
import { comma } from '~/packages/core/languages/comma'
import { useMutation, useMutationState, useQueryClient } from '@tanstack/react-query'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { translateRefusal } from '~/packages/core/languages/translateRefusal'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { refusal } from '~/packages/db/backendError'
import { callFunction } from '~/packages/db/callFunction'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import type { AdText } from './campaign/adForm'
import { adAddress, adCardAddress, adPlatformNames } from './ads'
import { adQueries, type AdCampaign } from './adsData'

/** What became of a campaign, as its network answered. */
type Result = { id: string; name: string; platform: AdPlatform; success: boolean; error?: string; trouble?: string }

export type AdAct = 'pause' | 'enable'
/**
 * What `useAdActs` is called with. `useAdsInChange` reads the same shape back from the mutation
 * cache, where its type is lost, so the two have to change together.
 */
type ActOn = { action: AdAct; campaigns: { id: string; name: string }[] }

/**
 * Only mutations under this key show up in `useAdsInChange`. Deleting, a new budget and the stop
 * of all ads do not carry it.
 */
const changing = ['change-ads']

/**
 * The returned function resolves once the queries in use have been fetched again, so whoever
 * awaits it goes on after the reload and not before.
 */
export const useAdRefresh = () => {
  const queryClient = useQueryClient()
  return () =>
    Promise.all([...adQueries, 'ad-safety'].map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
}

/** Campaigns whose network has not answered yet, with what is asked of it. */
export function useAdsInChange(): Map<string, AdAct> {
  const running = useMutationState({
    filters: { mutationKey: changing, status: 'pending' },
    select: ({ state }) => state.variables as ActOn | undefined,
  })
  // One call for two campaigns gives two entries. A campaign that is in two running calls appears
  // once, with the action of the later one in the list.
  return new Map(running.flatMap((one) => one?.campaigns.map(({ id }) => [id, one.action] as const) ?? []))
}

/** Names what a network did not do, and why, with the way to a new sign-in where that helps. */
export function useToldRefusals() {
  const { t } = useTranslation('ads')
  const navigate = useNavigate()
  return async (results: Result[]) => {
    const refused = results.filter(({ success }) => !success)
    // Callers may hand over all results, good and bad. Without a refusal no toast appears.
    if (refused.length === 0) return
    // The first refusal that a new sign-in can help decides where the button leads, even if other
    // networks refused as well.
    const closed = refused.find(({ trouble }) => trouble === 'expired' || trouble === 'missing')
    // Grouped by reason, so that each reason is written once. If A and B are refused for one
    // reason and C for another, the text reads in outline: A, B: first reason. C: second reason. A
    // result without `error` counts under an empty reason, which keeps its campaign in the text.
    const reasons = [...new Set(refused.map(({ error = '' }) => error))].map(async (reason) => {
      const names = refused.filter(({ error = '' }) => error === reason).map(({ name }) => quoted(name))
      return `${names.join(comma())}${colon()}${await translateRefusal(reason)}`
    })
    showToast({
      kind: 'error',
      title: t('notChanged', {
        defaultValue_one: '1 campaign was not changed',
        defaultValue_other: '{{count}} campaigns were not changed',
        count: refused.length,
      }),
      text: (await Promise.all(reasons)).join('. '),
      action: closed
        ? { label: t('reconnect', 'Reconnect'), onClick: () => void navigate(adCardAddress(closed.platform)) }
        : undefined,
    })
  }
}

/** Starts and pauses campaigns at their networks. Nothing reads as done before they have answered. */
export function useAdActs() {
  const { t } = useTranslation('ads')
  const refresh = useAdRefresh()
  const tellRefusals = useToldRefusals()
  // `refresh` is handed to `onSettled`, and the mutation stays pending until its promise resolves.
  // A campaign therefore leaves `useAdsInChange` only after the lists have been fetched again, not
  // as soon as the network has answered.
  return useMutation({
    mutationKey: changing,
    mutationFn: ({ action, campaigns }: ActOn) =>
      callFunction('ad-campaign-actions', { action, campaign_ids: campaigns.map(({ id }) => id) }, 'results'),
    // Two toasts can follow one call. If 2 of 3 campaigns were changed, the first tells of the 2
    // and `tellRefusals` names the third. If none was changed, only the refusals are told.
    onSuccess: (results, { action, campaigns }) => {
      const count = results.filter(({ success }) => success).length
      // The wording for a single campaign depends on how many were asked for, not on how many
      // worked: 1 out of 3 is still told as a count.
      if (count > 0 && campaigns.length === 1) {
        showToast({
          title: action === 'enable' ? t('activated', 'Campaign activated') : t('wasPaused', 'Campaign paused'),
        })
      } else if (count > 0) {
        const word =
          action === 'enable' ? t('campaignActions.enabled', 'enabled') : t('campaignActions.paused', 'paused')
        showToast({
          title: t('campaignActions.actionSuccess', '{{count}} campaign(s) {{action}} successfully', {
            count,
            action: word,
          }),
        })
      }
      void tellRefusals(results)
    },
    onSettled: refresh,
    meta: { failureTitle: t('actFailed', 'The campaign could not be changed') },
  })
}

/** Asks before a campaign is deleted, and says where it still runs. */
export function useDeleteAdCampaign() {
  const { t } = useTranslation('ads')
  const workspace_id = useWorkspaceId()
  const refresh = useAdRefresh()
  const tellRefusals = useToldRefusals()
  const remove = useMutation({
    mutationFn: ({ id, platform }: { id: string; platform: AdPlatform }) =>
      callFunction(`${platform}-ads-api`, { action: 'delete_campaign', workspace_id, campaign_id: id }, 'result'),
    // Reached whenever the call itself went through, so the result still has to be asked whether
    // the network agreed.
    onSuccess: (result) => {
      if (result.success) showToast({ title: t('i18n.campaignDeleted', 'Campaign deleted') })
      else void tellRefusals([result])
    },
    onSettled: refresh,
    meta: { failureTitle: t('deleteFailed', 'The campaign could not be deleted') },
  })
  // Gives `true` once the deletion has succeeded, and `false` after a no to the question or a
  // refusal by the network. When the call itself fails, `mutateAsync` rejects, and so does this
  // function.
  return async (campaign: {
    id: string
    name: string
    platform: AdPlatform
    status: string
    external_campaign_id: string | null
  }) => {
    const { id, name, platform, status, external_campaign_id: external } = campaign
    const network = adPlatformNames[platform]
    // The status is looked at first, so a running campaign gets the warning about the stop
    // whatever its external id. Of the others, one with an external id is also deleted at its
    // network, and one without is known only here.
    const text =
      status === 'active'
        ? t('deleteRunning', 'It is running. It is stopped at {{network}} first, and its results here are deleted.', {
            network,
          })
        : external
          ? t('deleteThere', 'It is deleted at {{network}} as well, and so are its results here.', { network })
          : t('deleteDraft', 'It exists only here.')
    const action = t('delete', 'Delete')
    if (!(await askToConfirm({ title: t('deleteTitle', 'Delete {{name}}?', { name }), text, action }))) return false
    return (await remove.mutateAsync({ id, platform })).success
  }
}

export function useDuplicateAdCampaign() {
  const { t } = useTranslation('ads')
  const navigate = useNavigate()
  const refresh = useAdRefresh()
  return useMutation({
    mutationFn: async ({ id, name }: Pick<AdCampaign, 'id' | 'name'>) => {
      // The id of the copy is made here, while the button in the toast opens the id that the
      // database gives back.
      const copy = { p_campaign_id: id, p_new_id: crypto.randomUUID(), p_name: copyName(name) }
      return (await backendClient.rpc('duplicate_ad_campaign', copy).throwOnError()).data
    },
    onSuccess: async (id) => {
      // Awaited before the toast, so that the lists have been fetched again by the time somebody
      // is invited to open the copy.
      await refresh()
      showToast({
        title: t('i18n.campaignDuplicated', 'Campaign duplicated'),
        action: { label: t('open', 'Open'), onClick: () => void navigate(adAddress(id)) },
      })
    },
    meta: { failureTitle: t('duplicateFailed', 'The campaign could not be duplicated') },
  })
}

/** Asks the network how a campaign stands whose last change it did not answer. */
export function useCheckAd() {
  const { t } = useTranslation('ads')
  const workspace_id = useWorkspaceId()
  const refresh = useAdRefresh()
  return useMutation({
    mutationFn: ({ id, platform }: { id: string; platform: AdPlatform }) =>
      callFunction(`${platform}-ads-api`, { action: 'check_campaign', workspace_id, campaign_id: id }),
    onSuccess: ({ status }) => {
      // A call that worked but brings no status means that the network is still silent, and is
      // told as an error. With a status no toast is needed, since the refresh brings the new state
      // to the page.
      if (!status) {
        showToast({
          kind: 'error',
          title: t('stillSilent', 'The network does not answer yet'),
          text: t('stillSilentText', 'Try again in a few minutes, or look there yourself.'),
        })
      }
    },
    onSettled: refresh,
  })
}

/** What people find a campaign by here. */
export function useLabelAd(id: string) {
  const refresh = useAdRefresh()
  return async (labels: string[]) => {
    // Labels go to the database alone, and no network is asked. An error is thrown to the caller,
    // and the refresh is then skipped.
    await backendClient.rpc('set_ad_labels', { p_campaign_id: id, p_labels: labels }).throwOnError()
    await refresh()
  }
}

/** Gives a campaign another name, at its network first. */
export function useRenameAd({ id, platform }: { id: string; platform: AdPlatform }) {
  const workspace_id = useWorkspaceId()
  const refresh = useAdRefresh()
  // A failed call rejects towards the caller before anything is refreshed.
  return async (name: string | null) => {
    const order = { action: 'update_campaign', workspace_id, campaign_id: id, data: { name } }
    await callFunction(`${platform}-ads-api`, order)
    await refresh()
  }
}

/** Changes one line about a campaign, at its network first. */
function useAdLine<Data extends object>({ id, platform }: { id: string; platform: AdPlatform }, action: string) {
  const workspace_id = useWorkspaceId()
  const refresh = useAdRefresh()
  // A plain function and not a mutation: the caller awaits it and learns of a refusal as a thrown
  // error, without a toast from here.
  return async (data: Data) => {
    const order = { action, workspace_id, campaign_id: id, data }
    const { success, error = '' } = await callFunction(`${platform}-ads-api`, order, 'result')
    // Comes before the refusal is thrown, so that the page is brought up to date even if the
    // network said no.
    await refresh()
    if (!success) throw refusal(await translateRefusal(error))
  }
}

/**
 * What it takes to reach a campaign: `id` goes into the order, and `platform` picks the function,
 * so that `google` leads to `google-ads-api`.
 */
type Place = Pick<AdCampaign, 'id'> & { platform: AdPlatform }

/** From when to when a campaign runs. */
export const useChangeAdDays = (place: Place) =>
  useAdLine<{ start_date?: string | null; end_date?: string | null }>(place, 'update_dates')

/** Where its ads are shown. */
export const useChangeAdCountries = (place: Place) => useAdLine<{ countries: string[] }>(place, 'update_countries')

/**
 * Replace the general messages about an updated campaign; either may be left out.
 */
type Words = { done?: string; failed?: string }

/** Changes one campaign at its network, and tells how that ended. */
function useAdChange<Value>(
  { id, platform }: Place,
  orderOf: (value: Value) => { action: string; data: object },
  { done, failed }: Words = {},
) {
  const { t } = useTranslation('ads')
  const workspace_id = useWorkspaceId()
  const refresh = useAdRefresh()
  const tellRefusals = useToldRefusals()
  return useMutation({
    // `orderOf` adds what differs between the changes. A budget of 50 is sent as the two ids with
    // action 'update_budget' and data { budget_amount: 50 }.
    mutationFn: (value: Value) =>
      callFunction(`${platform}-ads-api`, { workspace_id, campaign_id: id, ...orderOf(value) }, 'result'),
    // A refusal is told in a toast and not thrown, so for the mutation it counts as a success. The
    // failure title is meant for calls that did not go through at all.
    onSuccess: (result) => {
      if (result.success) showToast({ title: done ?? t('i18n.campaignUpdated', 'Campaign updated') })
      else void tellRefusals([result])
    },
    onSettled: refresh,
    meta: { failureTitle: failed ?? t('budgetFailed', 'The campaign could not be updated') },
  })
}

export function useChangeAdBudget(place: Place) {
  const { t } = useTranslation('ads')
  return useAdChange(place, (budget_amount: number) => ({ action: 'update_budget', data: { budget_amount } }), {
    done: t('i18n.budgetUpdatedSuccessfully', 'Budget updated successfully'),
    failed: t('newBudgetFailed', 'The budget could not be updated'),
  })
}

/** Gives one ad other words, another link and picture. */
export const useChangeAdText = (place: Place) => useAdChange(place, (data: AdText) => ({ action: 'update_ad', data }))

/** Takes an ad off its network. The others stay. */
export function useRemoveAdText(place: Place) {
  const { t } = useTranslation('ads')
  // The id in `data` is that of the ad. The campaign it belongs to is added by `useAdChange` as
  // `campaign_id`.
  const remove = useAdChange(place, (id: string) => ({ action: 'remove_ad', data: { id } }))
  const ask = async ({ id, headline }: AdText) => {
    const isSure = await askToConfirm({
      title: t('removeAdTitle', 'Remove “{{headline}}”?', { headline }),
      text: t('removeAdText', 'It is removed at {{network}}, too. The other ads go on.', {
        network: adPlatformNames[place.platform],
      }),
      action: t('remove', 'Remove'),
    })
    if (isSure) remove.mutate(id)
  }
  // `mutate` is not handed out, so an ad can be removed only by way of the question.
  return { isPending: remove.isPending, ask }
}

/** Stops all ads of the workspace, or lets them start again. */
export function useAdStop() {
  const { t } = useTranslation('ads')
  const workspace_id = useWorkspaceId()
  const userId = useUserId()
  const refresh = useAdRefresh()
  const tellRefusals = useToldRefusals()
  return useMutation({
    mutationKey: ['stop-ads', userId],
    // `true` stops the ads and `false` lifts the stop; `onSuccess` gets the same value to choose
    // its message.
    mutationFn: (isStopped: boolean) =>
      callFunction('ad-campaign-actions', { action: isStopped ? 'stop_all' : 'lift_stop', workspace_id }, 'results'),
    onSuccess: (results, isStopped) => {
      const count = results.filter(({ success }) => success).length
      // The stop is announced only if every result is a success. With 5 of 6 paused that toast is
      // left out and the sixth campaign is named with its reason. An empty list of results passes
      // too, and is told with a count of 0.
      if (isStopped) {
        // What still runs is named below, and stands above every page about ads.
        if (count < results.length) return void tellRefusals(results)
        showToast({
          title: t('allStopped', {
            defaultValue_one: 'All ads are stopped: 1 campaign was paused',
            defaultValue_other: 'All ads are stopped: {{count}} campaigns were paused',
            count,
          }),
        })
      } else {
        showToast({
          title: t('stopLifted', 'Ads can start again'),
          text: t('stopLiftedText', 'Campaigns stay paused until you start them.'),
        })
      }
    },
    onSettled: refresh,
    meta: { failureTitle: t('stopFailed', 'The ads could not be stopped') },
  })
}
