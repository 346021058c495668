/*
 * Switches between the keywords that bring up the ads of a campaign and those that keep them away,
 * handing the same campaign to whichever view is chosen.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import type { AdCampaign } from '~/modules/marketing/ads/adsData'
import { KeywordTable } from './KeywordTable'
import { NegativeKeywords } from './NegativeKeywords'

/** For which searches the ads of a campaign are shown, and for which they are not. */
export function KeywordsTab({ campaign }: { campaign: AdCampaign }) {
  const { t } = useTranslation('ads')
  // Only the chosen view is mounted, so switching discards the state of the other, such as its
  // search text, selection or chosen group.
  const [view, setView] = useState<'shown' | 'negative'>('shown')
  return (
    <>
      <div className="mb-4">
        <SegmentedRadioGroup
          hideLabel
          label={t('keywords.which', 'Which keywords')}
          value={view}
          onChange={setView}
          options={[
            { value: 'shown', label: t('keywords.title', 'Keywords') },
            { value: 'negative', label: t('negatives.title', 'Negative keywords') },
          ]}
        />
      </div>
      {view === 'shown' ? <KeywordTable campaign={campaign} /> : <NegativeKeywords campaign={campaign} />}
    </>
  )
}
