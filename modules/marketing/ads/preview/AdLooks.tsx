/*
 * Shows a list of ads as previews, with switches for the device and, for drafts, for the network.
 * Both choices are kept here and hold for the whole list. Pictures and button words are looked up
 * here and handed down, so that AdPreview can draw without asking for anything.
 */
import { Monitor, Smartphone } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { adPlatforms, type AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { buttonAt } from '~/packages/core/marketing/adButtons'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { adPlatformNames } from '~/modules/marketing/ads/ads'
import type { AdText } from '~/modules/marketing/ads/campaign/adForm'
import { useAdButtons } from '~/modules/marketing/ads/campaign/useAdButtons'
import { useAdPictures } from '~/modules/marketing/ads/campaign/useAdPictures'
import { AdPreview } from './AdPreview'

/**
 * foot receives the place counted from 1, so the first ad gets 1 and not 0.
 */
type Props = {
  ads: AdText[]
  platform: AdPlatform
  companyName?: string
  /** Before it is made, an ad can be looked at as any network would show it. */
  isDraft?: boolean
  /** What can be done with each, below it. */
  foot?: (ad: AdText, place: number) => ReactNode
}

/** Ads as people see them, on a desk or on a phone. */
export function AdLooks({ ads, platform, companyName, isDraft = false, foot }: Props) {
  const { t } = useTranslation('ads')
  const buttons: Record<string, string> = useAdButtons()
  // One call covers the pictures of all ads, and the result is looked up by asset id.
  const pictures = useAdPictures(ads.map(({ asset_id }) => asset_id))
  const { currentWorkspace } = useCurrentWorkspace()
  const [variant, setVariant] = useState<'desktop' | 'mobile'>('desktop')
  // Undefined until somebody picks a network. Up to then the preview follows the platform prop,
  // even when that changes; afterwards the pick wins. With platform "google" and a pick of "meta",
  // shown is "meta".
  const [chosen, setChosen] = useState<AdPlatform>()
  const shown = chosen ?? platform
  // A button is first matched to the network shown and then put into words, so its label can
  // change with the network. Without words for it the raw value is shown.
  const wordsOn = (button: string) => buttons[buttonAt(shown, button)] ?? button
  // An ad without a picture passes null and not undefined: at Google, undefined would turn it into
  // a search ad of words alone, while null keeps the display ad with an empty frame. A company
  // name from outside goes before that of the workspace.
  return (
    <>
      <div className="mb-3 flex flex-wrap items-center gap-2">
        {isDraft && (
          <SegmentedRadioGroup
            hideLabel
            size="sm"
            label={t('preview.at', 'As shown at')}
            value={shown}
            onChange={setChosen}
            options={adPlatforms.map((value) => ({ value, label: adPlatformNames[value] }))}
          />
        )}
        <SegmentedRadioGroup
          hideLabel
          isIconsOnly
          size="sm"
          label={t('common:deviceToolbar.label', 'Device')}
          value={variant}
          onChange={setVariant}
          options={[
            { value: 'desktop', label: t('common:deviceToolbar.desktop', 'Desktop'), icon: Monitor },
            { value: 'mobile', label: t('common:deviceToolbar.mobile', 'Phone'), icon: Smartphone },
          ]}
        />
      </div>
      <ul className="flex flex-wrap gap-4">
        {ads.map((ad, at) => (
          <li key={ad.id} className={variant === 'desktop' ? 'w-full max-w-lg' : 'w-full max-w-80'}>
            <AdPreview
              platform={shown}
              variant={variant}
              headlines={[ad.headline]}
              descriptions={[ad.description]}
              finalUrls={[ad.link_url]}
              mediaUrl={(ad.asset_id && pictures[ad.asset_id]) || null}
              callToAction={wordsOn(ad.call_to_action)}
              companyName={companyName ?? currentWorkspace?.name}
            />
            {foot?.(ad, at + 1)}
          </li>
        ))}
      </ul>
    </>
  )
}
