import { inCoins } from '~/packages/core/coins'

/** A product as its shop shows it to visitors. */
export type ShownProduct = {
  slug: string
  name: string
  description: string | null
  price_cents: number
  compare_at_price_cents: number | null
  currency: string
  inventory_count: number | null
  track_inventory: boolean
  primary_image_url: string | null
  category_id: string | null
}

type Stock = Pick<ShownProduct, 'track_inventory' | 'inventory_count'>

/** How many of it can be bought; no limit where nobody counts them. */
export const left = ({ track_inventory, inventory_count }: Stock): number =>
  track_inventory ? Math.max(inventory_count ?? 0, 0) : Infinity

export const isSoldOut = (product: Stock): boolean => left(product) === 0

/** Prices of a shop are kept in cents, whatever the currency. Where people leave out those of whole amounts, such as forints, others have them. */
export const writeCents = (cents: number, currency: string, language: string): string =>
  new Intl.NumberFormat(language, cents % 100 === 0 ? { style: 'currency', currency } : inCoins(currency)).format(
    cents / 100,
  )

/** Those that a place on a page shows: "all", the "newest" one, or categories and products by their ids and addresses. */
export function chosenProducts<Product extends Pick<ShownProduct, 'slug' | 'category_id'>>(
  products: Product[],
  wanted: string,
): Product[] {
  const names = new Set(wanted.split(' ').filter(Boolean))
  if (names.size === 0 || names.has('all')) return products
  if (names.has('newest')) return products.slice(0, 1)
  return products.filter(({ slug, category_id }) => names.has(slug) || names.has(category_id ?? ''))
}
