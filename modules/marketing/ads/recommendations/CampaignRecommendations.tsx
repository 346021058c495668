/*
 * Lists the open suggestions for one campaign beneath its other details and opens the dismiss
 * dialog for the row somebody picks. The rows apply themselves; this component merely remembers
 * which one is being dismissed.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AdCampaign } from '~/modules/marketing/ads/adsData'
import { DismissDialog } from './DismissDialog'
import { RecommendationRow } from './RecommendationRow'
import { recommendationsQuery, type AdRecommendation } from './recommendationsData'

/** What its network suggests for one campaign. */
export function CampaignRecommendations({ campaign }: { campaign: AdCampaign }) {
  const { t } = useTranslation('ads')
  // Holds the row itself, not its id, so the dialog keeps its title even if the list is fetched
  // again meanwhile.
  const [dismissing, setDismissing] = useState<AdRecommendation>()
  const { data = [] } = useQuery(
    recommendationsQuery(campaign.workspace_id, { status: 'open', campaignId: campaign.id }),
  )
  // While loading, after a failure and with no suggestions alike, data is empty and the section
  // stays away, heading included.
  if (data.length === 0) return null
  return (
    <section className="mt-6">
      <h2 className="text-sm font-semibold">{t('recommended.title', 'Recommendations')}</h2>
      <ul className="mt-1 divide-y">
        {data.map((row) => (
          <RecommendationRow key={row.id} isOfCampaign row={row} onDismiss={() => setDismissing(row)} />
        ))}
      </ul>
      {dismissing && <DismissDialog row={dismissing} onClose={() => setDismissing(undefined)} />}
    </section>
  )
}
