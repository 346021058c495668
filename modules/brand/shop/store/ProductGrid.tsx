import { type RefObject, useMemo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ShopProduct } from '~/packages/core/storefront/shop'
import { TileGrid } from '~/shared/ui/TileGrid'
import { ProductCard } from './ProductCard'
import { shownProducts } from './productOrder'

type Props = {
  scroller: RefObject<HTMLDivElement | null>
  products: ShopProduct[]
  currency: string
  onAddToCart: (product: ShopProduct) => void
  onViewDetails: (product: ShopProduct) => void
  searchQuery?: string
  selectedCategory?: string
}

const [gap, words] = [16, 104]

/** Two, three or four beside each other; what is written below a picture is equally high everywhere. */
function shape(width: number) {
  const columns = width < 560 ? 2 : width < 880 ? 3 : 4
  const tile = (width - gap * (columns - 1)) / columns
  return { columns, rowHeight: Math.round(tile * 0.75) + words }
}

/** The products of a shop, of which only those in view are in the document. */
export function ProductGrid({ scroller, products, currency, searchQuery, selectedCategory, ...acts }: Props) {
  const { t } = useTranslation('storefront')
  const tiles = useMemo(
    () =>
      shownProducts(products, searchQuery, selectedCategory).map((product) => ({
        id: product.portal_product_id,
        product,
      })),
    [products, searchQuery, selectedCategory],
  )
  if (tiles.length === 0) {
    return (
      <p className="py-12 text-center text-muted-foreground">
        {searchQuery || selectedCategory
          ? t('salesPortal.public.productGrid.noProductsFiltered', 'No products found matching your criteria.')
          : t('salesPortal.public.productGrid.noProductsAvailable', 'No products available at this time.')}
      </p>
    )
  }
  return (
    <TileGrid
      scroller={scroller}
      tiles={tiles}
      label={t('products', 'Products')}
      shape={shape}
      drawTile={({ product }) => <ProductCard product={product} currency={currency} {...acts} />}
    />
  )
}
