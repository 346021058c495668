/*
 * Shows the order with its prices and the form for the guest's details, and starts the submission.
 * The cart's quantities and the venue's time give the prices; menu, cart and prices then go into
 * useCheckout, which returns the form, the notice and the progress of sending. An empty order gets
 * a short page with a way back to the menu instead. The sums are drawn from the same prices object
 * the hook receives, so the order of these calls matters.
 */
import { ChevronLeft, Tag } from 'lucide-react'
import { GuestFoot, quietButton } from '~/modules/retail/services/guests/GuestFoot'
import { GuestFrame } from '~/modules/retail/services/guests/GuestFrame'
import { goTo } from '~/modules/retail/services/guests/useGuestPath'
import { WideAct } from '~/modules/retail/services/guests/WideAct'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeCoins } from '~/packages/core/coins'
import { writeExactly } from '~/shared/ui/money'
import { menuAddressOf } from './addresses'
import { CheckoutNotice } from './CheckoutNotice'
import { CheckoutSteps } from './CheckoutSteps'
import { DetailsFields } from './DetailsFields'
import { TableMark } from './TableMark'
import { pricesAt, type OpenedMenu } from './orderingData'
import type { GuestCart } from './useCart'
import { useCheckout } from './useCheckout'
import { useVenueNow } from './useVenueNow'

type Props = { menu: OpenedMenu; cart: GuestCart; onChanged: () => Promise<unknown> }

/** What was chosen, what it costs at this moment, and who it is for. */
export function CheckoutPage({ menu, cart, onChanged }: Props) {
  const { t, i18n } = useTranslation('guests')
  const now = useVenueNow(menu.ahead)
  // Depends on the time as well as on the quantities, so the sums can change while the page is
  // open. checkout.isNewTotal is what tells the guest about that, next to the button.
  const prices = pricesAt(menu, now, cart.cart.quantities)
  const { lines, total, discount, rounding, offer, count } = prices
  const checkout = useCheckout({ menu, cart, prices, onChanged })
  const { form, notice } = checkout
  // Used for the total, while coins below writes the single lines and deductions; both fix the
  // menu's currency and the guest's language.
  const money = (amount: number) => writeExactly(amount, menu.currency, i18n.language)
  const coins = (amount: number) => writeCoins(amount, menu.currency, i18n.language)
  // Without a table this holds the falsy value of menu.table, and no mark is drawn.
  const mark = menu.table && <TableMark name={menu.table.name} />
  const back = () => goTo(menuAddressOf(menu))

  // Stands after all the hooks, because React needs the same hooks on each render and the count
  // can drop to 0 while the page is open. The notice is drawn here too, so its message still shows
  // when the order has become empty.
  if (count === 0) {
    return (
      <GuestFrame venue={menu} title={t('checkout.title', 'Your order')} mark={mark}>
        <main className="px-5 py-10">
          <CheckoutNotice {...notice} />
          <h1 className="heading text-2xl">{t('checkout.empty', 'Your order is empty')}</h1>
          <p className="mt-2 mb-6 text-muted-foreground">
            {t('checkout.emptyText', 'Choose something from the menu first.')}
          </p>
          <button type="button" className={quietButton} onClick={back}>
            {t('backToMenu', 'Back to the menu')}
          </button>
        </main>
      </GuestFrame>
    )
  }
  // The steps and the button use the same condition: payment comes into it only when
  // stripe_connected is set and the total is above 0, so an order that costs nothing is placed
  // directly. The notice in the foot joins up to two sentences. With a notice text and a new
  // total, the short wording follows that text; with a new total alone, the longer one explains
  // it. With neither, the joined text is '' and CheckoutNotice draws nothing.
  return (
    <GuestFrame venue={menu} title={t('checkout.title', 'Your order')} mark={mark}>
      <form
        noValidate
        className="flex flex-1 flex-col"
        onSubmit={(event) => {
          // Stops the browser's own submission, which would load the page anew and lose the state
          // held in it. The form is noValidate, so checking the details falls to the checkout
          // hook.
          event.preventDefault()
          checkout.submitCheckoutDetails()
        }}
      >
        <main className="px-5 pt-4 pb-8">
          <CheckoutSteps
            step={checkout.isPaying ? 'payment' : 'details'}
            hasPayment={menu.stripe_connected && total > 0}
          />
          <div className="mt-7 flex items-center justify-between gap-3">
            <h1 className="heading text-2xl">{t('checkout.title', 'Your order')}</h1>
            <button
              type="button"
              onClick={back}
              className="touch-target relative flex items-center gap-1 text-sm font-medium text-primary-text"
            >
              <ChevronLeft size={16} className="rtl:-scale-x-100" aria-hidden />
              {t('checkout.change', 'Change it')}
            </button>
          </div>
          <ul className="mt-4">
            {lines.map(({ id, name, quantity, price }) => (
              <li key={id} className="flex min-h-9 items-center gap-3">
                <span className="tnum min-w-4 text-muted-foreground">{quantity}</span>
                <span className="min-w-0 flex-1 wrap-anywhere">{name}</span>
                <span className="tnum">{coins(price * quantity)}</span>
              </li>
            ))}
            {offer && discount > rounding && (
              <li className="flex min-h-9 items-center gap-3 text-green-text">
                <Tag size={16} className="shrink-0" aria-hidden />
                <span className="min-w-0 flex-1">
                  {t('checkout.offer', '{{name}}, {{percent}}% off', {
                    name: offer.name,
                    percent: offer.percent.toLocaleString(i18n.language),
                  })}
                </span>
                <span className="tnum">−{coins(discount - rounding)}</span>
              </li>
            )}
            {rounding > 0 && (
              <li className="flex min-h-9 items-center justify-between gap-3 text-muted-foreground">
                {t('checkout.rounding', 'Rounding')}
                <span className="tnum">−{coins(rounding)}</span>
              </li>
            )}
          </ul>
          <p className="mt-2 flex items-center justify-between border-t pt-3 font-semibold" aria-live="polite">
            {t('checkout.total', 'Total')}
            <span className="heading tnum text-xl">{money(total)}</span>
          </p>
          <DetailsFields menu={menu} form={form} />
        </main>
        <GuestFoot>
          <CheckoutNotice
            {...notice}
            text={[
              notice.text,
              checkout.isNewTotal &&
                (notice.text
                  ? t('checkout.newSum', 'The total is {{total}} now.', { total: money(total) })
                  : t('checkout.newTotal', 'Prices have changed in the meantime. The total is {{total}} now.', {
                      total: money(total),
                    })),
            ]
              .filter(Boolean)
              .join(' ')}
          />
          <WideAct type="submit" loading={checkout.isSending}>
            {menu.stripe_connected && total > 0
              ? t('checkout.pay', 'Continue to payment')
              : t('checkout.order', 'Place order')}
          </WideAct>
          {!menu.stripe_connected && (
            <p className="mt-2 text-center text-sm text-muted-foreground">
              {form.values.orderType === 'delivery'
                ? t('checkout.payAtDoor', 'You pay when it arrives.')
                : t('checkout.payThere', 'You pay at the venue.')}
            </p>
          )}
        </GuestFoot>
      </form>
    </GuestFrame>
  )
}
