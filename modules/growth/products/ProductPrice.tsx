import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Product } from '~/shared/products/product'
import { writeExactly } from '~/shared/ui/money'

/** "€14.50" */
export function ProductPrice({ product }: { product: Pick<Product, 'price' | 'currency'> }) {
  const { i18n } = useTranslation()
  return (
    <bdi className="tnum font-medium">{writeExactly(product.price ?? 0, product.currency ?? 'USD', i18n.language)}</bdi>
  )
}
