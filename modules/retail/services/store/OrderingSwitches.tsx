import { useQuery } from '@tanstack/react-query'
import { Link } from 'react-router'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { QrFeatureRow, QrToggleRow } from './QrRows'
import { cardsQuery, useStoreChange, type Store } from './storeData'

/** The ways to order and what else guests may do, each on or off. */
export function OrderingSwitches({ venue, store: { settings } }: { venue: Venue; store: Store }) {
  const { t } = useTranslation('ordering')
  const change = useStoreChange(venue)
  const isManager = useModuleAccess().canAccess('retail', 'manage')
  const { data: cards } = useQuery(cardsQuery(venue))
  const rows = [
    {
      name: 'takes_table_orders',
      enabled: settings.takes_table_orders !== false,
      title: t('switch.tables', 'Orders at the tables'),
      description: t('switch.tablesText', 'Guests scan the code on their table and are served there'),
    },
    {
      name: 'takes_collection',
      enabled: settings.takes_collection !== false,
      title: t('switch.collection', 'Collection'),
      description: t('switch.collectionText', 'Guests order from anywhere and come to get it'),
    },
    {
      name: 'takes_delivery',
      enabled: settings.takes_delivery === true,
      title: t('switch.delivery', 'Delivery'),
      description: t('switch.deliveryText', 'Guests leave an address, and you bring it'),
    },
    {
      name: 'takes_bookings',
      enabled: settings.takes_bookings !== false,
      title: t('switch.bookings', 'Table bookings'),
      description: t('switch.bookingsText', 'Guests choose a free time within your opening hours'),
    },
    {
      name: 'takes_queue',
      enabled: settings.takes_queue !== false,
      title: t('switch.queue', 'Queue at the door'),
      description: t('switch.queueText', 'Guests join with their phone and see their place'),
    },
  ] as const
  return (
    <div className="divide-y rounded-lg border bg-card px-4">
      {rows.map(({ name, ...row }) => (
        <QrToggleRow key={name} {...row} disabled={!isManager} onChange={(isOn) => change.mutate({ [name]: isOn })} />
      ))}
      <QrFeatureRow
        title={t('switch.cards', 'Payment by card')}
        description={
          cards ? (
            t('switch.cardsText', 'Guests pay with their order, through Stripe')
          ) : (
            <>
              {t('switch.noCards', 'Guests pay at the venue until Stripe is connected.')}{' '}
              <Link to="/settings/connections" className="font-medium text-primary-text hover:underline">
                {t('switch.connect', 'Connections')}
              </Link>
            </>
          )
        }
        enabled={cards === true}
      />
    </div>
  )
}
