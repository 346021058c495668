/*
 * Lists the chosen dishes with their quantities and sums in a card beside the menu, or a hint
 * while there are none. It works nothing out beyond the sum of each line and leaves the button
 * below to the caller.
 */
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeCoins } from '~/packages/core/coins'
import type { CartLine } from './orderingData'

/**
 * The children may be false, as they are from MenuPage while nothing is chosen; React then draws
 * nothing.
 */
type Props = { lines: CartLine[]; currency: string; children: ReactNode }

/** What has been chosen so far, beside the menu. */
export function OrderBeside({ lines, currency, children }: Props) {
  const { t, i18n } = useTranslation('guests')
  // Each sum is the price of one times the quantity, so 2 at 450 are written as 900 coins. The
  // list hides itself when it has no lines, margins included.
  return (
    <section aria-label={t('checkout.title', 'Your order')} className="rounded-lg border bg-card p-5">
      <h2 className="heading text-xl">{t('checkout.title', 'Your order')}</h2>
      {lines.length === 0 && (
        <p className="mt-2 text-muted-foreground">{t('checkout.emptyText', 'Choose something from the menu first.')}</p>
      )}
      <ul className="my-3 empty:hidden">
        {lines.map(({ id, name, quantity, price }) => (
          <li key={id} className="flex min-h-8 items-center gap-3">
            <span className="tnum min-w-4 text-muted-foreground">{quantity}</span>
            <span className="min-w-0 flex-1 wrap-anywhere">{name}</span>
            <span className="tnum">{writeCoins(price * quantity, currency, i18n.language)}</span>
          </li>
        ))}
      </ul>
      {children}
    </section>
  )
}
