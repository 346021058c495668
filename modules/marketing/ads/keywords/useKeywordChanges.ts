/*
 * Sends changes of keywords and negative keywords to Google through one backend function and keeps
 * the cached lists in step. Each exported change hook supplies its texts, the list it affects and
 * a function that turns its input into a request; useKeywordChange does the rest. The request for
 * ideas stands apart, since it changes no list.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'
import type { AdCampaign } from '~/modules/marketing/ads/adsData'
import type { NewKeyword } from './keywords'

/**
 * Only these two fields are needed, so a caller does not have to hold a whole campaign.
 */
type Campaign = Pick<AdCampaign, 'id' | 'workspace_id'>
/**
 * Here lists is the first part of a query key, and failureTitle travels in the mutation's meta.
 * Without done, success shows no toast from here.
 */
type Told = { lists: string; failureTitle: string; done?: string }

/** Asks Google for a change, and reads the lists anew that show it. */
function useKeywordChange<Value>(
  campaign: Campaign,
  { lists, failureTitle, done }: Told,
  orderOf: (value: Value) => object,
) {
  const queryClient = useQueryClient()
  // The ids of workspace and campaign are added to each request here, so the hooks below give only
  // the action and its data.
  return useMutation({
    mutationFn: (value: Value) =>
      callFunction('google-ads-api', {
        workspace_id: campaign.workspace_id,
        campaign_id: campaign.id,
        ...orderOf(value),
      }),
    onSuccess: () => done && showToast({ title: done }),
    // Runs after failures too, so the list shows what really holds. The key is matched as a
    // prefix, which covers the lists of all campaigns and groups. Returning the promise keeps the
    // mutation pending until the lists in use have been read again.
    onSettled: () => queryClient.invalidateQueries({ queryKey: [lists] }),
    meta: { failureTitle },
  })
}

/**
 * Must equal the first part of the key in keywordsQuery, or changes would not reach the table.
 */
const keywords = 'google-ads-keywords'

/**
 * Adds to one ad group at a time; a bid may be left out for each keyword.
 */
export function useAddKeywords(campaign: Campaign) {
  const { t } = useTranslation('ads')
  return useKeywordChange(
    campaign,
    { lists: keywords, failureTitle: t('keywords.addFailed', 'The keywords could not be added') },
    (value: { adGroupId: string; keywords: (NewKeyword & { bid?: number })[] }) => ({
      action: 'add_keywords',
      ad_group_id: value.adGroupId,
      data: { keywords: value.keywords },
    }),
  )
}

export function useUpdateKeywordBids(campaign: Campaign) {
  const { t } = useTranslation('ads')
  return useKeywordChange(
    campaign,
    {
      lists: keywords,
      done: t('i18n.keywordBidsUpdated', 'Keyword bids updated'),
      failureTitle: t('keywords.bidsFailed', 'The bids could not be updated'),
    },
    (changed: { id: string; bid: number }[]) => ({ action: 'update_keyword_bids', data: { keywords: changed } }),
  )
}

/**
 * One call can carry several keywords, each with its own status, though the table sends the same
 * one for all.
 */
export function useUpdateKeywordStatus(campaign: Campaign) {
  const { t } = useTranslation('ads')
  return useKeywordChange(
    campaign,
    {
      lists: keywords,
      done: t('i18n.keywordStatusUpdated', 'Keyword status updated'),
      failureTitle: t('keywords.statusFailed', 'The status of the keyword could not be changed'),
    },
    (changed: { id: string; status: 'enabled' | 'paused' }[]) => ({
      action: 'update_keyword_status',
      data: { keywords: changed },
    }),
  )
}

export function useRemoveKeywords(campaign: Campaign) {
  const { t } = useTranslation('ads')
  return useKeywordChange(
    campaign,
    {
      lists: keywords,
      done: t('i18n.keywordsRemoved', 'Keywords removed'),
      failureTitle: t('keywords.removeFailed', 'The keywords could not be removed'),
    },
    (keyword_ids: string[]) => ({ action: 'remove_keywords', data: { keyword_ids } }),
  )
}

/**
 * A null group means the whole campaign and is passed on as undefined. The keywords lie at the top
 * of this request, not under data as in useAddKeywords.
 */
export function useAddNegativeKeywords(campaign: Campaign) {
  const { t } = useTranslation('ads')
  return useKeywordChange(
    campaign,
    { lists: 'negative-keywords', failureTitle: t('negatives.addFailed', 'The negative keywords could not be added') },
    (value: { adGroupId: string | null; keywords: NewKeyword[] }) => ({
      action: 'add_negative_keywords',
      ad_group_id: value.adGroupId ?? undefined,
      keywords: value.keywords,
    }),
  )
}

/**
 * Takes a single id and wraps it in a list. That plain id is what NegativeKeywords compares to
 * find the button that is loading.
 */
export function useRemoveNegativeKeyword(campaign: Campaign) {
  const { t } = useTranslation('ads')
  return useKeywordChange(
    campaign,
    {
      lists: 'negative-keywords',
      done: t('i18n.negativeKeywordRemoved', 'Negative keyword removed'),
      failureTitle: t('negatives.removeFailed', 'The negative keyword could not be removed'),
    },
    (id: string) => ({ action: 'remove_negative_keywords', negative_keyword_ids: [id] }),
  )
}

/** What else people search for, from a few words. */
export function useKeywordIdeas(campaign: Campaign) {
  // A mutation and not a query, because it runs on demand with the words given. The ideas stay in
  // the mutation's own data, and nothing is invalidated.
  const { t } = useTranslation('ads')
  return useMutation({
    mutationFn: ({ seedKeywords, geoTargets }: { seedKeywords: string[]; geoTargets: string[] }) =>
      callFunction(
        'google-ads-api',
        {
          action: 'keyword_planner_ideas',
          workspace_id: campaign.workspace_id,
          campaign_id: campaign.id,
          data: { seed_keywords: seedKeywords, geo_targets: geoTargets },
        },
        'keyword_ideas',
      ),
    meta: { failureTitle: t('keywords.ideasFailed', 'Keyword ideas could not be loaded') },
  })
}
