import { useQuery } from '@tanstack/react-query'
import type { Store } from '~/modules/retail/services/store/storeData'
import type { Venue } from '~/modules/retail/services/venue'
import { menuQuery } from '~/modules/retail/services/venuesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** The store as its guests will see it, made anew with each change. */
export function StorePreview({ venue, store }: { venue: Venue; store: Store }) {
  const { t } = useTranslation('ordering')
  const { dataUpdatedAt } = useQuery(menuQuery(venue.workspace_id, venue.id))
  const { setup_step: _step, ...looks } = store.settings
  return (
    <aside aria-label={t('storefront.wizard.preview', 'As guests see it')} className="sticky top-4 hidden xl:block">
      <p className="mb-2 text-sm text-muted-foreground">{t('storefront.wizard.preview', 'As guests see it')}</p>
      <div className="h-[720px] w-[360px] overflow-hidden rounded-[36px] border-8 border-frame bg-card shadow-lg">
        <iframe
          key={`${JSON.stringify(looks)} ${store.is_open} ${dataUpdatedAt}`}
          title={t('storefront.wizard.preview', 'As guests see it')}
          src={`/order/${venue.slug}`}
          className="size-full"
        />
      </div>
    </aside>
  )
}
