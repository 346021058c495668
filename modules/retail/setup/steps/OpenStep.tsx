import { Store as StoreIcon } from 'lucide-react'
import { Link } from 'react-router'
import { CodeCard } from '~/modules/retail/services/store/CodeCard'
import { orderAddress } from '~/modules/retail/services/store/storeAddresses'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import type { StepProps } from './stepProps'

const link = 'font-medium text-primary-text hover:underline'

/** The last look before guests find the store, and where they do. */
export function OpenStep({ venue, store, setup }: StepProps) {
  const { t } = useTranslation('ordering')
  return (
    <>
      <p className="mt-2 text-muted-foreground">
        {store.is_open
          ? t('storefront.wizard.isOpen', 'Your store is open. Guests order within your opening hours.')
          : t(
              'storefront.wizard.openText',
              'Guests find your store once you open it. They order within your opening hours.',
            )}{' '}
        <Link to="/retail/settings" className={link}>
          {t('storefront.wizard.hours', 'Opening hours')}
        </Link>
      </p>
      <div className="mt-6">
        {store.is_open ? (
          <>
            <CodeCard
              venue={venue.name}
              title={t('codes.store', 'Online ordering')}
              text={orderAddress(venue).replace(/^https?:\/\//, '')}
              address={orderAddress(venue)}
            />
            <p className="mt-6">
              <Link to="/retail/ordering" className={link}>
                {t('storefront.wizard.toOrdering', 'Go to Online ordering')}
              </Link>
            </p>
          </>
        ) : (
          <Button
            variant="primary"
            size="lg"
            icon={StoreIcon}
            loading={setup.change.isPending}
            onClick={() => setup.change.mutate({ is_open: true })}
          >
            {t('storefront.wizard.openStore', 'Open the store')}
          </Button>
        )}
      </div>
    </>
  )
}
