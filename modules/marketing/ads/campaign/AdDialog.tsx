/*
 * A dialog for the text, picture and link of one ad. The ad comes in as `ad`, useForm holds the
 * values being typed, and AdFields and AdLooks both draw from those values, so the preview follows
 * each change before anything is saved. Saving goes through check, then the mutation, and closes
 * the dialog only when the answer reports success.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { safeWebAddress } from '~/packages/core/forms/safeWebAddress'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { adPlatformNames, adPlatformOf } from '~/modules/marketing/ads/ads'
import type { AdCampaign } from '~/modules/marketing/ads/adsData'
import { useChangeAdText } from '~/modules/marketing/ads/useAdChanges'
import { AdLooks } from '~/modules/marketing/ads/preview/AdLooks'
import { AdFields } from './AdFields'
import type { AdText } from './adForm'
import { useAdProblems } from './useAdProblems'

type Props = { campaign: AdCampaign; ad: AdText; onClose: () => void }

/** Changes an ad that people see already, or shows one more beside it. */
export function AdDialog({ campaign, ad, onClose }: Props) {
  const { t } = useTranslation('ads')
  // New means that no creative of the campaign has this id yet. Only the title and the button
  // label depend on it; saving takes the same path either way.
  const isNew = campaign.creatives.every(({ id }) => id !== ad.id)
  const platform = adPlatformOf(campaign.platform)
  const problemsOf = useAdProblems(false)
  const { values, change, check, isTried } = useForm(ad, problemsOf)
  const save = useChangeAdText({ id: campaign.id, platform })
  const submit = () => {
    if (!check()) return
    // An address that safeWebAddress turns down with null or undefined is saved as an empty link.
    // This changes only what is sent, not what stands in the field.
    const link_url = safeWebAddress(values.link_url) ?? ''
    save.mutate({ ...values, link_url }, { onSuccess: ({ success }) => success && onClose() })
  }
  return (
    <Dialog
      size="lg"
      title={isNew ? t('addAd', 'Add ad') : t('editAd', 'Edit ad')}
      text={t('editAdText', '{{network}} may review it again before people see it.', {
        network: adPlatformNames[platform],
      })}
      onClose={onClose}
      action={{
        label: isNew ? t('addAd', 'Add ad') : t('save', 'Save changes'),
        onClick: submit,
        loading: save.isPending,
      }}
    >
      <AdFields
        ad={values}
        platform={platform}
        place={1}
        onChange={change}
        problems={isTried ? problemsOf(values) : undefined}
      />
      <h3 className="mt-6 mb-2 text-sm font-semibold">{t('preview.title', 'Preview')}</h3>
      <AdLooks ads={[values]} platform={platform} companyName={campaign.account?.account_name ?? undefined} />
    </Dialog>
  )
}
