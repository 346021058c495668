import { ImageOff, Images, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { adPlatformOf } from '~/modules/growth/ads/ads'
import type { AdCampaign } from '~/modules/growth/ads/adsData'
import { useRemoveAdText } from '~/modules/growth/ads/useAdChanges'
import { useAdPermissions } from '~/modules/growth/ads/useAdPermissions'
import { AdDialog } from './AdDialog'
import { adFormOf, newAdText, type AdText } from './adForm'
import { useAdButtons } from './useAdButtons'
import { useAdPictures } from './useAdPictures'

/** The ads of a campaign, about as people see them. */
export function AdPreviews({ campaign }: { campaign: AdCampaign }) {
  const { t } = useTranslation('ads')
  const buttons: Record<string, string> = useAdButtons()
  const { creatives } = adFormOf(campaign)
  const { isAdEditor } = useAdPermissions()
  const [editing, setEditing] = useState<AdText>()
  const canEdit = isAdEditor && campaign.external_campaign_id !== null && campaign.status !== 'removed'
  const remove = useRemoveAdText({ id: campaign.id, platform: adPlatformOf(campaign.platform) })
  const pictures = useAdPictures(creatives.map(({ asset_id }) => asset_id))
  if (creatives.length === 0) {
    return (
      <EmptyState
        icon={Images}
        title={t('noAds', 'No ads here')}
        text={
          campaign.external_campaign_id
            ? t('adsThere', 'They were made at the network, and stand there')
            : t('addFirst', 'Edit the campaign to add the first one')
        }
      />
    )
  }
  return (
    <>
      <ul className="grid gap-4 sm:grid-cols-2">
        {creatives.map((ad, at) => {
          const picture = ad.asset_id && pictures[ad.asset_id]
          return (
            <li key={ad.id} className="overflow-hidden rounded-lg border">
              <div className="flex aspect-[1.91] items-center justify-center bg-muted text-subtle-foreground">
                {picture ? (
                  <img src={picture} alt="" className="size-full object-cover" />
                ) : (
                  <ImageOff size={24} aria-hidden />
                )}
              </div>
              <div className="p-4">
                <p className="text-sm font-semibold">{ad.headline || t('noHeadline', 'No headline yet')}</p>
                <p className="mt-1 text-sm text-muted-foreground">{ad.description}</p>
                <p className="mt-3 flex items-center justify-between gap-3 text-xs">
                  <span className="min-w-0 truncate text-subtle-foreground">{URL.parse(ad.link_url)?.host}</span>
                  <span className="shrink-0 rounded-md border px-2 py-1 font-medium">
                    {buttons[ad.call_to_action] ?? ad.call_to_action}
                  </span>
                </p>
                {canEdit && (
                  <div className="mt-3 flex items-center justify-between">
                    <Button size="sm" icon={Pencil} onClick={() => setEditing(ad)}>
                      {t('edit', 'Edit')}
                    </Button>
                    {creatives.length > 1 && (
                      <IconButton
                        icon={Trash2}
                        label={t('removeAd', 'Remove ad {{place}}', { place: at + 1 })}
                        loading={remove.isPending}
                        onClick={() => void remove.ask(ad)}
                      />
                    )}
                  </div>
                )}
              </div>
            </li>
          )
        })}
      </ul>
      {canEdit && (
        <div className="mt-4">
          <Button icon={Plus} onClick={() => setEditing(newAdText())}>
            {t('addAd', 'Add ad')}
          </Button>
        </div>
      )}
      {editing && <AdDialog campaign={campaign} ad={editing} onClose={() => setEditing(undefined)} />}
    </>
  )
}
