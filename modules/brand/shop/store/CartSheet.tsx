import { ShoppingCart } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isWithoutTax } from '~/packages/core/storefront/shop'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { writeExactly } from '~/shared/ui/money'
import { Sheet } from '~/shared/ui/Sheet'
import { CartLines } from './CartLines'
import type { PortalCart } from './usePortalCart'

type Props = { cart: PortalCart; currency: string; onCheckout: () => void; onClose: () => void }

export function CartSheet({ cart, currency, onCheckout, onClose }: Props) {
  const { t, i18n } = useTranslation('storefront')
  const taxed = cart.offered.filter(({ product }) => product.tax_rate > 0)
  return (
    <Sheet
      title={t('cart.title', 'Cart')}
      onClose={onClose}
      footer={
        cart.offered.length > 0 && (
          <div className="grid w-full gap-3">
            <p className="flex items-baseline justify-between">
              <span>
                {t('cart.subtotal', 'Subtotal')}
                {taxed.length > 0 && taxed.every(({ product }) => isWithoutTax(product)) && (
                  <span className="text-sm text-muted-foreground"> {t('withoutTax', 'without tax')}</span>
                )}
              </span>
              <span className="heading tnum text-xl">{writeExactly(cart.subtotal, currency, i18n.language)}</span>
            </p>
            <Button variant="primary" size="lg" onClick={onCheckout}>
              {t('cart.checkout', 'Go to checkout')}
            </Button>
          </div>
        )
      }
    >
      {cart.items.length === 0 ? (
        <EmptyState icon={ShoppingCart} size="panel" title={t('cart.empty', 'Your cart is empty')} />
      ) : (
        <div className="p-4">
          <CartLines cart={cart} currency={currency} />
        </div>
      )}
    </Sheet>
  )
}
