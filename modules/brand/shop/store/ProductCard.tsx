import { Image, Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isWithoutTax, type ShopProduct } from '~/packages/core/storefront/shop'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { writeExactly } from '~/shared/ui/money'
import { Tag } from '~/shared/ui/Tag'

type Props = {
  product: ShopProduct
  currency: string
  onAddToCart: (product: ShopProduct) => void
  onViewDetails: (product: ShopProduct) => void
}

/** A product among others. A tap opens it, and its button puts it into the cart. */
export function ProductCard({ product, currency, onAddToCart, onViewDetails }: Props) {
  const { t, i18n } = useTranslation('storefront')
  const { name, price, image_url, is_featured, choices } = product
  return (
    <article className="relative">
      <div className="flex aspect-4/3 items-center justify-center overflow-hidden rounded-lg bg-muted text-subtle-foreground">
        {image_url ? (
          <img src={resolveMediaSrc(image_url)} alt="" loading="lazy" className="size-full object-cover" />
        ) : (
          <Image size={32} aria-hidden />
        )}
      </div>
      {is_featured && (
        <span className="absolute start-2 top-2">
          <Tag>{t('featured', 'Featured')}</Tag>
        </span>
      )}
      <div className="mt-2.5 flex items-start gap-2">
        <div className="min-w-0 flex-1">
          <h2 className="text-base font-medium">
            <button
              type="button"
              data-file
              onClick={() => onViewDetails(product)}
              className="line-clamp-2 w-full text-start after:absolute after:inset-0"
            >
              {name}
            </button>
          </h2>
          <p className="tnum text-base text-muted-foreground">
            {writeExactly(price, currency, i18n.language)}
            {isWithoutTax(product) && <span className="text-sm"> {t('withoutTax', 'without tax')}</span>}
          </p>
        </div>
        <button
          type="button"
          aria-label={
            choices.length > 0
              ? t('choose', 'Choose {{name}}', { name })
              : t('addNamed', 'Add {{name}} to the cart', { name })
          }
          onClick={() => onAddToCart(product)}
          className="relative flex size-9 shrink-0 items-center justify-center rounded-full bg-primary text-primary-foreground hover:bg-primary-hover"
        >
          <Plus size={18} aria-hidden />
        </button>
      </div>
    </article>
  )
}
