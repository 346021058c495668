/*
 * Shows online ordering for one venue: either an invitation to set the store up, or its state with
 * tabs for orders, promotions, codes and settings. VenuePage supplies the venue, Loaded fetches
 * its store and picks between the two, and OpenStore draws the tabs. The chosen tab lives in the
 * address, the store in its query, and opening or closing goes through a mutation. Managers get
 * more controls; others still see the orders and the state of the store.
 */
import { Store as StoreIcon } from 'lucide-react'
import { Link, useSearchParams } from 'react-router'
import { LookFields } from '~/modules/retail/services/store/LookFields'
import { OrderingSwitches } from '~/modules/retail/services/store/OrderingSwitches'
import { useStore, useStoreChange, type Store } from '~/modules/retail/services/store/storeData'
import { VenuePage } from '~/modules/retail/services/VenuePage'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Button } from '~/shared/ui/Button'
import { TextLink } from '~/shared/ui/TextLink'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FormSection } from '~/shared/ui/FormSection'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Tabs } from '~/shared/ui/Tabs'
import { GuestOrders } from './GuestOrders'
import { Promotions } from './Promotions'
import { StoreCodes } from './StoreCodes'

/**
 * These names are at once the order of the tabs on screen and the values of the tab parameter, so
 * renaming one breaks saved links. A new one needs its words and its own branch in OpenStore; the
 * compiler asks only for the words.
 */
const tabs = ['orders', 'promotions', 'codes', 'settings'] as const
type Tab = (typeof tabs)[number]

/** What guests order from their own phones, and how the store stands. */
export function OnlineOrderingScreen() {
  const { t } = useTranslation('ordering')
  return (
    <VenuePage title={t('nav:onlineOrdering', 'Online ordering')}>
      {(venue) => <Loaded key={venue.id} venue={venue} />}
    </VenuePage>
  )
}

/**
 * Decides by more than is_open: a closed store that has promotions still gets the tabs, so they
 * stay within reach. Only a closed store without any gets the invitation, where managers find the
 * link to the setup. That link says continue once setup_step is set and not 0, otherwise it says
 * begin.
 */
function Loaded({ venue }: { venue: Venue }) {
  const { t } = useTranslation('ordering')
  const isManager = useModuleAccess().canAccess('retail', 'manage')
  return (
    <QueryView query={useStore(venue)}>
      {(store) =>
        store.is_open || store.promotions.length > 0 ? (
          <OpenStore venue={venue} store={store} isManager={isManager} />
        ) : (
          <EmptyState
            icon={StoreIcon}
            title={t('store.none', 'Let guests order from their phones')}
            text={
              isManager
                ? t('store.noneText', 'Seven short steps, and you can stop after each of them')
                : t('store.closedTo', 'Whoever manages the shop can change this.')
            }
            actions={
              isManager && (
                <Link
                  to="/retail/storefront"
                  className="inline-flex h-8 items-center rounded-md bg-primary px-3 text-sm font-medium text-primary-foreground shadow-xs hover:bg-primary-hover"
                >
                  {store.settings.setup_step
                    ? t('store.goOn', 'Continue the setup')
                    : t('store.begin', 'Set up your store')}
                </Link>
              )
            }
          />
        )
      }
    </QueryView>
  )
}

/**
 * Despite its name it is also shown for a closed store, so each label and colour here asks is_open
 * again.
 */
function OpenStore({ venue, store, isManager }: { venue: Venue; store: Store; isManager: boolean }) {
  const { t } = useTranslation('ordering')
  const [params, setParams] = useSearchParams()
  const change = useStoreChange(venue)
  // A missing or unknown tab falls back to the orders. Searching the list, rather than taking the
  // parameter as it is, also gives the value the type Tab.
  const tab = tabs.find((name) => name === params.get('tab')) ?? 'orders'
  // Record<Tab, string> makes a tab without words a compile error.
  const words: Record<Tab, string> = {
    orders: t('tab.orders', 'Orders'),
    promotions: t('tab.promotions', 'Promotions'),
    codes: t('tab.codes', 'Links and codes'),
    settings: t('tab.settings', 'Settings'),
  }
  // The button sends the opposite of the state on screen. The first tab is written as no parameter
  // at all, the others as in ?tab=codes, and other parameters are dropped. Only the chosen tab is
  // mounted, so GuestOrders asks for orders only while its tab is open.
  return (
    <>
      <div className="mb-4 flex flex-wrap items-center gap-3">
        <StatusBadge
          size="md"
          status={store.is_open ? 'open' : 'closed'}
          variant={store.is_open ? 'green' : 'neutral'}
          label={store.is_open ? t('store.open', 'Store open') : t('store.shut', 'Store closed')}
        />
        {isManager && (
          <Button
            size="sm"
            variant={store.is_open ? 'ghost' : 'primary'}
            loading={change.isPending}
            onClick={() => change.mutate({ is_open: !store.is_open })}
          >
            {store.is_open ? t('store.close', 'Close the store') : t('storefront.wizard.openStore', 'Open the store')}
          </Button>
        )}
      </div>
      <Tabs
        label={t('nav:onlineOrdering', 'Online ordering')}
        value={tab}
        onChange={(next) => setParams(next === 'orders' ? {} : { tab: next }, { replace: true })}
        tabs={tabs.map((value) => ({ value, label: words[value] }))}
      />
      <div className="pt-6">
        {tab === 'orders' && <GuestOrders venue={venue} />}
        {tab === 'promotions' && <Promotions venue={venue} store={store} isManager={isManager} />}
        {tab === 'codes' && <StoreCodes venue={venue} store={store} isManager={isManager} />}
        {tab === 'settings' && (
          <div className="max-w-form">
            <OrderingSwitches venue={venue} store={store} />
            {isManager && (
              <div className="mt-8">
                <FormSection title={t('store.look', 'Look')} columns={1}>
                  <LookFields venue={venue} store={store} />
                </FormSection>
              </div>
            )}
            {isManager && (
              <TextLink isStrong size="sm" to="/retail/storefront">
                {t('store.again', 'Go through the setup again')}
              </TextLink>
            )}
          </div>
        )}
      </div>
    </>
  )
}
