import { comma } from '~/packages/core/languages/comma'
import { X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isWithoutTax, mostPieces } from '~/packages/core/storefront/shop'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { IconButton } from '~/shared/ui/IconButton'
import { writeExactly } from '~/shared/ui/money'
import { NumberField } from '~/shared/ui/NumberField'
import type { PortalCart } from './usePortalCart'

type Props = {
  cart: PortalCart
  currency: string
  /** It leaves the country, and bears no tax. */
  isExported?: boolean
}

/** What is in the cart, to be changed line by line. It tells what costs another price than when it was chosen. */
export function CartLines({ cart, currency, isExported = false }: Props) {
  const { t, i18n } = useTranslation('storefront')
  const money = (amount: number) => writeExactly(amount, currency, i18n.language)
  return (
    <ul className="divide-y">
      {cart.items.map(({ product, quantity, options, formerPrice, isGone }) => {
        const { id, name, price, unit_price, tax_rate, image_url } = product
        const chosen = Object.values(options ?? {}).join(comma())
        const whole = chosen ? `${name}, ${chosen}` : name
        return (
          <li key={`${id} ${JSON.stringify(options)}`} className="flex gap-3 py-4 first:pt-0">
            <span className="size-16 shrink-0 overflow-hidden rounded-md bg-muted">
              {image_url && <img src={resolveMediaSrc(image_url)} alt="" className="size-full object-cover" />}
            </span>
            <div className="min-w-0 flex-1">
              <p className="font-medium wrap-anywhere">{name}</p>
              {chosen && <p className="text-sm text-muted-foreground">{chosen}</p>}
              {isGone ? (
                <p className="mt-1 text-sm text-red-text">{t('cart.gone', 'No longer offered')}</p>
              ) : (
                <div className="mt-2 flex items-center gap-3">
                  <span className="w-20">
                    <NumberField
                      hideLabel
                      label={t('cart.quantityOf', 'Quantity of {{name}}', { name: whole })}
                      min={1}
                      max={mostPieces}
                      decimals={0}
                      value={quantity}
                      onChange={(next) => next && cart.updateQuantity(id, next, options ?? {})}
                    />
                  </span>
                  <span className="ms-auto text-end">
                    <span className="tnum font-semibold">{money((isExported ? unit_price : price) * quantity)}</span>
                    {(isExported ? tax_rate > 0 : isWithoutTax(product)) && (
                      <span className="block text-xs text-muted-foreground">{t('withoutTax', 'without tax')}</span>
                    )}
                  </span>
                </div>
              )}
              {formerPrice !== undefined && (
                <p className="mt-1.5 text-sm text-amber-text">
                  {t('cart.newPrice', 'Now {{price}} each. It was {{former}} when you chose it.', {
                    price: money(price),
                    former: money(formerPrice),
                  })}
                </p>
              )}
            </div>
            <IconButton
              icon={X}
              size="sm"
              label={t('cart.remove', 'Remove {{name}}', { name: whole })}
              onClick={() => cart.removeItem(id, options ?? {})}
            />
          </li>
        )
      })}
    </ul>
  )
}
