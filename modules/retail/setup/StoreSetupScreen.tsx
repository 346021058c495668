import { ChevronLeft, ChevronRight } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { useStore, type Store } from '~/modules/retail/services/store/storeData'
import { VenuePage } from '~/modules/retail/services/VenuePage'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { QueryView } from '~/shared/ui/QueryView'
import { BusinessStep } from './steps/BusinessStep'
import { LookStep } from './steps/LookStep'
import { MenuStep } from './steps/MenuStep'
import { OnlineMenuStep } from './steps/OnlineMenuStep'
import { OpenStep } from './steps/OpenStep'
import { OrderingStep } from './steps/OrderingStep'
import { TablesStep } from './steps/TablesStep'
import { StorePreview } from './StorePreview'
import { lastStep, useStoreSetup } from './useStoreSetup'

/** From nothing to a store that takes orders, one step after the other. Whoever leaves goes on where they were. */
export function StoreSetupScreen() {
  const { t } = useTranslation('ordering')
  const isManager = useModuleAccess().canAccess('retail', 'manage')
  return (
    <VenuePage title={t('storefront.wizard.title', 'Set up your store')}>
      {(venue) =>
        isManager ? (
          <Loaded key={venue.id} venue={venue} />
        ) : (
          <p>{t('store.closedTo', 'Whoever manages the shop can change this.')}</p>
        )
      }
    </VenuePage>
  )
}

function Loaded({ venue }: { venue: Venue }) {
  return <QueryView query={useStore(venue)}>{(store) => <Setup venue={venue} store={store} />}</QueryView>
}

function Setup({ venue, store }: { venue: Venue; store: Store }) {
  const { t } = useTranslation('ordering')
  const setup = useStoreSetup(venue, store)
  const { step, move } = setup
  const props = { venue, store, setup }
  const steps = [
    { name: t('storefront.wizard.business', 'Business'), content: <BusinessStep {...props} /> },
    { name: t('storefront.wizard.menu', 'Menu'), content: <MenuStep {...props} /> },
    { name: t('storefront.wizard.look', 'Look'), content: <LookStep {...props} /> },
    { name: t('storefront.wizard.online', 'Online menu'), content: <OnlineMenuStep {...props} /> },
    { name: t('storefront.wizard.ordering', 'Ordering'), content: <OrderingStep {...props} /> },
    { name: t('storefront.wizard.tables', 'Tables'), content: <TablesStep {...props} /> },
    { name: t('storefront.wizard.open', 'Open'), content: <OpenStep {...props} /> },
  ]
  const current = steps[step - 1]!
  const heading = useRef<HTMLHeadingElement>(null)
  const before = useRef(step)
  useEffect(() => {
    if (before.current !== step) heading.current?.focus()
    before.current = step
  }, [step])
  return (
    <div className="grid items-start gap-8 xl:grid-cols-[minmax(0,1fr)_var(--container-panel,360px)]">
      <div className="min-w-0">
        <ol className="-mx-4 flex gap-1 overflow-x-auto px-4 pb-1 md:mx-0 md:px-0">
          {steps.map(({ name }, place) => (
            <li key={name} className="min-w-max flex-1">
              <button
                type="button"
                aria-current={place === step - 1 ? 'step' : undefined}
                onClick={() => move.mutate(place + 1)}
                className={classes(
                  'touch-target relative w-full border-t-3 pe-3 pt-2 text-start text-sm whitespace-nowrap',
                  place < step ? 'border-primary' : 'border-border',
                  place === step - 1 ? 'font-semibold' : 'text-muted-foreground hover:text-foreground',
                )}
              >
                {place + 1}. {name}
              </button>
            </li>
          ))}
        </ol>
        <section className="mt-8 max-w-form">
          <h2 ref={heading} tabIndex={-1} className="heading text-2xl outline-none">
            {current.name}
          </h2>
          {current.content}
        </section>
        <div className="sticky bottom-0 mt-8 flex max-w-form items-center gap-2 border-t bg-background py-4">
          {step > 1 && (
            <Button variant="ghost" icon={ChevronLeft} onClick={() => move.mutate(step - 1)}>
              {t('storefront.wizard.back', 'Back')}
            </Button>
          )}
          <span className="flex-1" />
          {step < lastStep && (
            <Button
              variant="primary"
              size="lg"
              trailingIcon={ChevronRight}
              loading={move.isPending}
              onClick={() => move.mutate(step + 1)}
            >
              {t('storefront.wizard.next', 'Next')}
            </Button>
          )}
        </div>
      </div>
      <StorePreview venue={venue} store={store} />
    </div>
  )
}
