/*
 * Shows the total, the payments taken so far and what is left, with the button that takes the next
 * step. It works out everything from `sale` and `paying` on each render and keeps no state.
 * `givenIn` turns what is chosen in the panel into an amount; the button passes that to `onNext`,
 * and its words follow from whether the amount covers what is due.
 */
import { X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { TouchButton } from '~/modules/retail/services/TouchButton'
import { writeExactly } from '~/shared/ui/money'
import { givenIn, type Paying } from './PaymentPanel'
import { SaleReductions } from './SaleReductions'
import { totalsOf, type Sale } from '~/modules/retail/services/sale/sale'

type Props = {
  sale: Sale
  currency: string
  paying: Paying
  isBusy: boolean
  problem: string | undefined
  /**
   * `place` is the index in `sale.payments`, so it holds only as long as that list doesn't change.
   * The buttons are off while busy.
   */
  onTakeBack: (place: number) => void
  /** With the amount that is given now; without one where nothing is due any more. */
  onNext: (given: number | undefined) => void
}

/** The last step stands where Pay stood. It rests until an amount is chosen, so that a double tap finishes nothing. */
export function PaymentFoot({ sale, currency, paying, isBusy, problem, onTakeBack, onNext }: Props) {
  const { t, i18n } = useTranslation('retail')
  const { total, due } = totalsOf(sale, currency)
  const money = (sum: number) => writeExactly(sum, currency, i18n.language)
  // With nothing due the panel's input no longer counts, and `onNext` gets undefined, which stands
  // for finishing without another payment.
  const given = due > 0 ? givenIn(paying, due) : undefined
  const isCash = paying.method === 'cash'
  const methods = { cash: t('cash', 'Cash'), card: t('card', 'Card') }
  // True when this step would settle the sale. With 18 due, 20 or 18 is whole and 5 is a part; no
  // amount counts as 0 and is not whole.
  const isWhole = due === 0 || (given ?? 0) >= due
  // With 18 due and 20 given this is 2. A part payment would come out negative and is held at 0.
  const over = Math.max(0, (given ?? 0) - due)

  // Money over the due sum is change for cash and a tip for card. Cash that fits exactly shows
  // change of 0, but a card payment that fits exactly still shows the due sum as left to pay, as
  // it has yet to be confirmed. A part payment doesn't lower the figure until it is among the
  // payments: 5 typed of 18 still reads 18.
  const left =
    due > 0 && isWhole && (isCash || over > 0)
      ? { label: isCash ? t('change', 'Change') : t('tip', 'Tip'), sum: over }
      : { label: t('leftToPay', 'Left to pay'), sum: due }

  // Picks the words of the button. A part names its sum, because pressing adds a payment and
  // doesn't end the sale. With 18 due, 5 in cash offers to add 5, while 20 offers to finish.
  const next = () => {
    if (due === 0) return t('finish', 'Finish sale')
    if (!isWhole && given !== undefined) {
      return isCash
        ? t('addCash', 'Add {{sum}} cash', { sum: money(given) })
        : t('addCard', 'Add {{sum}} by card', { sum: money(given) })
    }
    // Also reached while no amount is chosen. The button then has its final words already, but is
    // disabled.
    return isCash ? t('finish', 'Finish sale') : t('confirmCard', 'Confirm card payment')
  }
  // The button can be pressed with an amount, or without one when nothing is due. The line with
  // the cash received appears only once it covers the due sum, to stand beside the change.
  return (
    <div className="safe-area-bottom shrink-0 border-t px-4 pt-4">
      <dl className="mb-2 grid gap-2 empty:hidden">
        <SaleReductions sale={sale} currency={currency} />
      </dl>
      <p className="flex items-baseline justify-between">
        <span className="text-lg font-semibold">{t('total', 'Total')}</span>
        <span className="heading tnum text-2xl">{money(total)}</span>
      </p>
      {sale.payments.map(({ method, amount }, place) => (
        // Payments have nothing but their place to tell them apart.
        // oxlint-disable-next-line react/no-array-index-key
        <p key={place} className="mt-1 flex h-11 items-center text-base text-muted-foreground">
          <span className="flex-1">{methods[method]}</span>
          <span className="tnum">{money(amount)}</span>
          <button
            type="button"
            aria-label={t('takeBack', 'Take back {{sum}}', { sum: money(amount) })}
            disabled={isBusy}
            onClick={() => onTakeBack(place)}
            className="touch-active -me-3.5 flex size-11 items-center justify-center rounded-md hover:bg-hover"
          >
            <X size={18} aria-hidden />
          </button>
        </p>
      ))}
      {isWhole && due > 0 && isCash && (
        <p className="mt-2 flex justify-between text-base text-muted-foreground">
          <span>{methods.cash}</span>
          <span className="tnum">{money(given ?? 0)}</span>
        </p>
      )}
      <p className="-mx-4 mt-3 flex items-baseline justify-between border-t px-4 pt-3">
        <span className="text-lg font-semibold">{left.label}</span>
        <span className="heading tnum text-3xl">{money(left.sum)}</span>
      </p>
      {problem && (
        <p role="alert" className="mt-3 rounded-md bg-red-soft px-3 py-2 text-sm text-red-text">
          {problem}
        </p>
      )}
      <div className="mt-4 flex">
        <TouchButton
          isLarge
          isWide
          variant="primary"
          loading={isBusy}
          disabled={given === undefined && due > 0}
          onClick={() => onNext(given)}
        >
          {next()}
        </TouchButton>
      </div>
    </div>
  )
}
