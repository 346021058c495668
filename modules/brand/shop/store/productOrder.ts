import type { ShopProduct } from '~/packages/core/storefront/shop'

/** The products that somebody looks for, the featured ones first. */
export function shownProducts(products: ShopProduct[], searchQuery = '', selectedCategory?: string): ShopProduct[] {
  const words = searchQuery.trim().toLowerCase()
  const found = products.filter(
    ({ name, description, category }) =>
      (!selectedCategory || category === selectedCategory) &&
      (!words || name.toLowerCase().includes(words) || description?.toLowerCase().includes(words)),
  )
  return [...found.filter(({ is_featured }) => is_featured), ...found.filter(({ is_featured }) => !is_featured)]
}
