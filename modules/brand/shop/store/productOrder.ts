import { holdsWords } from '~/shared/ui/optionSearch'
import type { ShopProduct } from '~/packages/core/storefront/shop'

/** The products that somebody looks for, the featured ones first. */
export function shownProducts(products: ShopProduct[], searchQuery = '', selectedCategory?: string): ShopProduct[] {
  const found = products.filter(
    ({ name, description, category }) =>
      (!selectedCategory || category === selectedCategory) && holdsWords(`${name} ${description ?? ''}`, searchQuery),
  )
  return [...found.filter(({ is_featured }) => is_featured), ...found.filter(({ is_featured }) => !is_featured)]
}

export type Pictured = Pick<ShopProduct, 'image_url' | 'gallery_urls'>

/** The main picture first, and each once. */
export const picturesOfProduct = ({ image_url, gallery_urls }: Pictured): string[] => [
  ...new Set([image_url, ...(gallery_urls ?? [])].flatMap((url) => url || [])),
]
