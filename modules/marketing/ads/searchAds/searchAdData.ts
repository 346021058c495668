import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { callFunction } from '~/packages/db/callFunction'
import type { AdCampaign } from '~/modules/marketing/ads/adsData'

/** Google itself is asked for them: it tells how strong it takes each for. */
export const searchAdsQuery = ({ id, workspace_id }: Pick<AdCampaign, 'id' | 'workspace_id'>) =>
  queryOptions({
    queryKey: ['google-ads-ads', id],
    queryFn: () =>
      callFunction('google-ads-api', { action: 'search_ads', workspace_id, campaign_id: id }, 'search_ads'),
  })

export type SearchAd = AnswerOf<typeof searchAdsQuery>[number]
