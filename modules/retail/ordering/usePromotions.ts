import { useMutation } from '@tanstack/react-query'
import { orderAddress } from '~/modules/retail/services/store/storeAddresses'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Promotion } from '~/packages/core/ordering/promotions'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { showToast } from '~/shared/ui/showToast'

/** Adds, changes and removes the promotions of a venue one by one, and tells its customers of them. */
export function usePromotions(venue: Venue) {
  const { t } = useTranslation('ordering')
  const refresh = useTableRefresh()
  const store = async (id: string, promotion?: Promotion) => {
    await backendClient.rpc('keep_promotion', { p_venue_id: venue.id, p_id: id, p_promotion: promotion }).throwOnError()
    await refresh('epos_store_settings')
  }
  const meta = { failureTitle: t('promos.failed', 'The promotion could not be saved') }
  const keep = useMutation({ mutationFn: (promotion: Promotion) => store(promotion.id, promotion), meta })
  const remove = useMutation({
    mutationFn: ({ id }: Promotion) => store(id),
    onSuccess: (_, promotion) =>
      showToast({
        title: t('promos.removed', '{{name}} removed', { name: promotion.name }),
        action: { label: t('promos.undo', 'Undo'), onClick: () => keep.mutate(promotion) },
      }),
    meta,
  })
  const blast = useMutation({
    mutationFn: (promotion_id: string) =>
      callFunction('epos-promo-blast', { venue_id: venue.id, promotion_id, storefront_url: orderAddress(venue) }),
    onSuccess: ({ sent, recipients }) =>
      showToast({
        title: t('storefront.promos.blastSent', 'Promotion emailed'),
        text:
          recipients === 0
            ? t(
                'storefront.promos.blastNoRecipients',
                'No opted-in customers yet — they join via the checkout rewards box.',
              )
            : t('storefront.promos.blastSentDescription', 'Sent to {{sent}} of {{recipients}} opted-in customers.', {
                sent,
                recipients,
              }),
      }),
    meta: { failureTitle: t('storefront.promos.blastFailed', 'Could not send emails') },
  })
  return { keep, remove, blast }
}
