import { Store } from 'lucide-react'
import { useSearchParams } from 'react-router'
import type { Site } from '~/modules/websites/publishing/sitesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { useConnection } from '~/shared/connections/useConnection'
import { Tabs } from '~/shared/ui/Tabs'
import { OrderList } from './OrderList'
import { Payments } from './Payments'
import { ProductList } from './ProductList'
import { useEnableWebsiteStorefront, useWebsiteStorefront } from './storefrontData'

type Part = 'products' | 'orders' | 'payments'

/** Buyers read the same in their cart. */
function PaymentsMissing({ onOpen }: { onOpen: () => void }) {
  const { t } = useTranslation('sites')
  const { state } = useConnection('stripe', 'workspace')
  if (state === 'loading' || state === 'connected') return null
  return (
    <p className="flex flex-wrap items-center gap-x-2 rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
      {t('shop.noPayments', 'This shop can’t take payments yet.')}
      <Button size="sm" variant="link" onClick={onOpen}>
        {t('shop.payments', 'Payments')}
      </Button>
    </p>
  )
}

/** The shop of a website: what it sells, who ordered, and how it is paid. */
export function ShopTab({ site }: { site: Site }) {
  const { t } = useTranslation('sites')
  const workspaceId = useWorkspaceId()
  const { canAccess } = useModuleAccess()
  const canEdit = canAccess('website', 'contribute')
  const [params, setParams] = useSearchParams()
  const query = useWebsiteStorefront(workspaceId, site.id)
  const enable = useEnableWebsiteStorefront(workspaceId, site.id)
  const part = (params.get('part') ?? 'products') as Part
  return (
    <QueryView query={query} errorTitle={t('shop.notRead', 'The shop could not be loaded')}>
      {(storefront) =>
        storefront ? (
          <div className="grid gap-4">
            <div className="max-w-md">
              <Tabs
                variant="segmented"
                label={t('site.shop', 'Shop')}
                value={part}
                onChange={(next) =>
                  setParams(next === 'products' ? { tab: 'shop' } : { tab: 'shop', part: next }, { replace: true })
                }
                tabs={[
                  { value: 'products', label: t('shop.products', 'Products') },
                  { value: 'orders', label: t('shop.orders', 'Orders') },
                  { value: 'payments', label: t('shop.payments', 'Payments') },
                ]}
              />
            </div>
            {part === 'products' && <ProductList storefront={storefront} canEdit={canEdit} />}
            {part === 'products' && <PaymentsMissing onOpen={() => setParams({ tab: 'shop', part: 'payments' })} />}
            {part === 'orders' && <OrderList storefrontId={storefront.id} canEdit={canEdit} />}
            {part === 'payments' && <Payments workspaceId={workspaceId} />}
          </div>
        ) : (
          <EmptyState
            icon={Store}
            title={t('shop.off', 'Sell on this website')}
            text={t('shop.offText', 'Add products, place them on a page, and take orders with payment by card.')}
            actions={
              canEdit && (
                <Button variant="primary" loading={enable.isPending} onClick={() => enable.mutate(undefined)}>
                  {t('shop.enable', 'Switch the shop on')}
                </Button>
              )
            }
          />
        )
      }
    </QueryView>
  )
}
