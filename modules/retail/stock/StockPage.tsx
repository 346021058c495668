/*
 * Frames both stock routes alike: VenuePage supplies the venue, which is handed to the actions and
 * children render functions, and the tabs switch between items and orders by navigating. The
 * selected tab is read from the address, so no state has to be kept in step with it.
 */
import type { ReactNode } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { VenuePage } from '~/modules/retail/services/VenuePage'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Tabs } from '~/shared/ui/Tabs'
import { ordersAddress, stockAddress } from './stock'

type Props = { actions: (venue: Venue) => ReactNode; children: (venue: Venue) => ReactNode }

/** The pages of the stock: what there is, and what was ordered. */
export function StockPage({ actions, children }: Props) {
  const { t } = useTranslation('shop')
  const navigate = useNavigate()
  // The orders address itself begins with the stock address, so the test must use the longer one:
  // '/retail/stock' gives false.
  const isOrders = useLocation().pathname.startsWith(ordersAddress)
  return (
    <VenuePage title={t('nav:stock', 'Stock')} ground="sheet" scrolls={false} actions={actions}>
      {(venue) => (
        <>
          <Tabs
            isPageWide
            label={t('nav:stock', 'Stock')}
            value={isOrders ? ordersAddress : stockAddress}
            onChange={(address) => void navigate(address)}
            tabs={[
              { value: stockAddress, label: t('items', 'Items') },
              { value: ordersAddress, label: t('orders.title', 'Purchase orders') },
            ]}
          />
          {children(venue)}
        </>
      )}
    </VenuePage>
  )
}
