/*
 * Lists the search ads of one campaign as previews and lets an editor write another. GoogleAnswer
 * receives the query and passes the loaded ads to the render function, or shows the empty state.
 * The dialog sits beside it and opens through local state. A new ad reaches the list through the
 * cache: the dialog invalidates the key that this query starts with.
 */
import { useQuery } from '@tanstack/react-query'
import { Plus, Type } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import type { AdCampaign } from '~/modules/marketing/ads/adsData'
import { GoogleAnswer } from '~/modules/marketing/ads/keywords/GoogleAnswer'
import { KeywordStatusBadge } from '~/modules/marketing/ads/keywords/KeywordBadges'
import { AdPreview } from '~/modules/marketing/ads/preview/AdPreview'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { searchAdsQuery } from './searchAdData'
import { SearchAdDialog } from './SearchAdDialog'

/** The ads of a campaign that answers searches, each with how strong Google takes it for. */
export function SearchAds({ campaign }: { campaign: AdCampaign }) {
  const { t } = useTranslation('ads')
  const { isAdEditor } = useAdPermissions()
  // The key holds the campaign id, so another campaign gets its own cached list.
  const query = useQuery(searchAdsQuery(campaign))
  // The dialog is mounted only while this is true, so closing it drops its state and the next
  // opening starts with a fresh form.
  const [isAdding, setAdding] = useState(false)
  // When a condition fails this is false, which React renders as nothing. The same element serves
  // the empty state and the foot of the list. Waiting for isSuccess keeps the button away while
  // the ads are loading or have failed to load.
  const add = isAdEditor && campaign.status !== 'removed' && query.isSuccess && (
    <Button icon={Plus} onClick={() => setAdding(true)}>
      {t('searchAd.new', 'New search ad')}
    </Button>
  )
  return (
    <>
      <GoogleAnswer
        query={query}
        errorTitle={t('searchAd.failed', 'The ads could not be loaded')}
        empty={
          <EmptyState
            icon={Type}
            title={t('searchAd.none', 'No search ads yet')}
            text={t('searchAd.use', 'Write several headlines, and Google puts together what fits each search')}
            actions={add}
          />
        }
      >
        {(ads) => (
          <>
            <ul className="grid gap-4">
              {ads.map(({ id, headlines, descriptions, final_url, path1, path2, strength, status, group }) => (
                <li key={id}>
                  <AdPreview
                    headlines={headlines}
                    descriptions={descriptions}
                    finalUrls={[final_url]}
                    path1={path1}
                    path2={path2}
                    adStrength={strength}
                    companyName={campaign.account?.account_name ?? undefined}
                  />
                  <p className="mt-1.5 flex items-center gap-2 text-xs text-muted-foreground">
                    <KeywordStatusBadge status={status} />
                    {group}
                  </p>
                </li>
              ))}
            </ul>
            <div className="mt-4">{add}</div>
          </>
        )}
      </GoogleAnswer>
      {isAdding && <SearchAdDialog campaign={campaign} onClose={() => setAdding(false)} />}
    </>
  )
}
