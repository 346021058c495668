import { OrderingSwitches } from '~/modules/retail/services/store/OrderingSwitches'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { StepProps } from './stepProps'

/** How guests get what they order, and what else they can do from their phones. */
export function OrderingStep({ venue, store }: StepProps) {
  const { t } = useTranslation('ordering')
  return (
    <>
      <p className="mt-2 mb-6 text-muted-foreground">
        {t(
          'storefront.wizard.orderingText',
          'Changes are saved at once. You can switch each of these on or off later.',
        )}
      </p>
      <OrderingSwitches venue={venue} store={store} />
    </>
  )
}
