/*
 * Draws the steps of an order as a row and highlights those up to the current one.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

export type CheckoutStep = 'details' | 'payment' | 'done'

/** Where an order stands between the menu and the kitchen. */
export function CheckoutSteps({ step, hasPayment }: { step: CheckoutStep; hasPayment: boolean }) {
  const { t } = useTranslation('guests')
  // Payment is left out when nothing is paid online, so done has index 2 with it and 1 without it.
  const steps: (readonly [CheckoutStep, string])[] = [
    ['details', t('steps.details', 'Details')],
    ...(hasPayment ? ([['payment', t('steps.payment', 'Payment')]] as const) : []),
    ['done', t('steps.done', 'Done')],
  ]
  // A step that is not in the list gives -1, and then no place is highlighted or marked as
  // current.
  const current = steps.findIndex(([name]) => name === step)
  return (
    <ol className="grid auto-cols-fr grid-flow-col gap-2 text-sm">
      {steps.map(([name, words], place) => (
        <li
          key={name}
          aria-current={place === current ? 'step' : undefined}
          className={classes(
            'border-t-3 pt-2.5',
            place <= current ? 'border-primary font-medium' : 'border-border text-muted-foreground',
          )}
        >
          {words}
        </li>
      ))}
    </ol>
  )
}
