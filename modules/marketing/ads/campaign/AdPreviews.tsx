/*
 * Shows a campaign's ads as previews and, for those who may edit, lets them change, remove or add
 * one. The ads are read from the campaign through adFormOf, so they have the same shape that
 * AdDialog takes. Choosing Edit or Add puts an ad into the `editing` state, which opens the
 * dialog, and closing the dialog clears it again.
 */
import { Images, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { adPlatformOf } from '~/modules/marketing/ads/ads'
import type { AdCampaign } from '~/modules/marketing/ads/adsData'
import { AdLooks } from '~/modules/marketing/ads/preview/AdLooks'
import { useRemoveAdText } from '~/modules/marketing/ads/useAdChanges'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { AdDialog } from './AdDialog'
import { adFormOf, newAdText, type AdText } from './adForm'

/** The ads of a campaign, about as people see them. */
export function AdPreviews({ campaign }: { campaign: AdCampaign }) {
  const { t } = useTranslation('ads')
  // Comes sorted by place and with missing links as empty strings, so the previews need no
  // handling of their own for either.
  const { creatives } = adFormOf(campaign)
  const { isAdEditor } = useAdPermissions()
  // Holds the ad that the dialog works on, either one from the list or a fresh one from newAdText.
  // Undefined means that the dialog is closed.
  const [editing, setEditing] = useState<AdText>()
  // All three have to hold: the person may edit ads, the campaign has an id at the network, and it
  // is not removed. Otherwise the previews carry no buttons at all.
  const canEdit = isAdEditor && campaign.external_campaign_id !== null && campaign.status !== 'removed'
  const platform = adPlatformOf(campaign.platform)
  // One mutation serves all the ads, so while a removal runs every remove button shows as loading.
  // The button is offered only from two ads up, so the last one cannot be removed here.
  const remove = useRemoveAdText({ id: campaign.id, platform })
  // Stands after all the hooks, because React needs the same hooks on every render. The text tells
  // a campaign that is at the network from one that still has to get its first ad.
  if (creatives.length === 0) {
    return (
      <EmptyState
        icon={Images}
        title={t('noAds', 'No ads here')}
        text={
          campaign.external_campaign_id
            ? t('adsThere', 'They were made at the network. You find them there')
            : t('addFirst', 'Edit the campaign to add the first one')
        }
      />
    )
  }
  return (
    <>
      <AdLooks
        ads={creatives}
        platform={platform}
        companyName={campaign.account?.account_name ?? undefined}
        isDraft={!campaign.external_campaign_id}
        foot={
          canEdit
            ? (ad, place) => (
                <div className="mt-2 flex items-center justify-between">
                  <Button size="sm" icon={Pencil} onClick={() => setEditing(ad)}>
                    {t('edit', 'Edit')}
                  </Button>
                  {creatives.length > 1 && (
                    <IconButton
                      icon={Trash2}
                      label={t('removeAd', 'Remove ad {{place}}', { place })}
                      loading={remove.isPending}
                      onClick={() => void remove.ask(ad)}
                    />
                  )}
                </div>
              )
            : undefined
        }
      />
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
