import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { callFunction } from '~/packages/db/callFunction'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import type { AdPeriod } from '~/modules/marketing/ads/ads'
import type { AdCampaign } from '~/modules/marketing/ads/adsData'
import { daysOf } from './keywords'

type Place = Pick<AdCampaign, 'id' | 'workspace_id'>

const asked = ({ id, workspace_id }: Place) => ({ workspace_id, campaign_id: id })

/** Google itself is asked for them: they can be many, and change there. */
export const keywordsQuery = (campaign: Place) =>
  queryOptions({
    queryKey: ['google-ads-keywords', campaign.id],
    queryFn: () => callFunction('google-ads-api', { action: 'keywords', ...asked(campaign) }, 'keywords'),
  })

export const searchTermsQuery = (campaign: Place, period: AdPeriod) =>
  queryOptions({
    queryKey: ['google-ads-search-terms', campaign.id, period],
    queryFn: () =>
      callFunction(
        'google-ads-api',
        { action: 'search_terms', ...asked(campaign), data: daysOf(period) },
        'search_terms',
      ),
  })

/** The groups at the network in which the keywords of a campaign lie. */
export const adGroupsQuery = (campaign: Place) =>
  backendQuery(['ad-groups', campaign.id], () =>
    backendClient
      .from('hub_ad_groups')
      .select('id, name')
      .eq('campaign_id', campaign.id)
      .not('external_group_id', 'is', null)
      .order('name'),
  )

/** Words for which ads are not shown: those of the campaign as a whole, or of one of its groups. */
export const negativeKeywordsQuery = (campaign: Place, adGroupId: string | null) => {
  const level = adGroupId ? 'ad_group' : 'campaign'
  return queryOptions({
    queryKey: ['negative-keywords', campaign.workspace_id, campaign.id, adGroupId, level],
    queryFn: () =>
      fetchAllRows(() =>
        backendClient
          .from('hub_ad_negative_keywords')
          .select('id, keyword_text, match_type')
          .eq('workspace_id', campaign.workspace_id)
          .eq('level', level)
          .eq(adGroupId ? 'ad_group_id' : 'campaign_id', adGroupId ?? campaign.id)
          .neq('status', 'removed')
          .order('created_at', { ascending: false })
          .order('id'),
      ),
  })
}

export type NegativeKeyword = AnswerOf<typeof negativeKeywordsQuery>[number]
