import type { PortalProduct } from '~/modules/brand/shop/shopData'

export const nameInShop = ({ custom_name, product }: Pick<PortalProduct, 'custom_name' | 'product'>): string =>
  custom_name || (product?.name ?? '—')

/** What it costs in a shop; null where it has no price in the currency of that shop, and is not for sale there. */
export function priceInShop(
  { custom_price, product }: Pick<PortalProduct, 'custom_price' | 'product'>,
  currency: string,
) {
  if (custom_price !== null) return custom_price
  return product && (product.currency || 'USD') === currency ? product.price : null
}
