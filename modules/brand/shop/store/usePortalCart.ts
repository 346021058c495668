import { useEffect, useState } from 'react'
import type { ChosenOptions, ShopProduct } from '~/packages/core/storefront/shop'
import { localText } from '~/packages/db/textStore'
import { cartKey, presentLines, readCartLines, subtotalOf, withItem, withQuantity, type CartLine } from './cart'

const orderKey = (portalId: string) => `portal-order-${portalId}`

/** What a customer has chosen in a shop. The browser keeps it until it is ordered. */
export function usePortalCart(portalId: string, products: ShopProduct[]) {
  const key = cartKey(portalId)
  const [lines, setLines] = useState(() => readCartLines(localText.get(key)))
  /** Of the order that the cart becomes, so that it is taken once, however often it is sent. */
  const [orderId, setOrderId] = useState(() => localText.get(orderKey(portalId)) ?? crypto.randomUUID())
  useEffect(() => void localText.set(orderKey(portalId), orderId), [portalId, orderId])
  useEffect(() => {
    const follow = (event: StorageEvent) => {
      if (event.key !== key) return
      setLines(readCartLines(event.newValue))
      // What was ordered in another tab is not ordered here again.
      setOrderId((before) => localText.get(orderKey(portalId)) ?? before)
    }
    window.addEventListener('storage', follow)
    return () => window.removeEventListener('storage', follow)
  }, [key, portalId])
  const beginAnew = () => {
    const next = crypto.randomUUID()
    localText.set(orderKey(portalId), next)
    setOrderId(next)
  }
  const change = (next: (before: CartLine[]) => CartLine[]) => {
    // Another tab may have changed it a moment ago.
    const stored = localText.get(key)
    const changed = next(stored === null ? lines : readCartLines(stored))
    localText.set(key, JSON.stringify(changed))
    setLines(changed)
  }
  const items = presentLines(lines, products)
  const offered = items.filter(({ isGone }) => !isGone)
  return {
    items,
    /** Those that can be ordered. */
    offered,
    subtotal: subtotalOf(offered),
    itemCount: offered.reduce((sum, { quantity }) => sum + quantity, 0),
    orderId,
    addItem: (product: ShopProduct, quantity = 1, options?: ChosenOptions) =>
      change((before) => withItem(before, product, quantity, options)),
    updateQuantity: (productId: string, quantity: number, options?: ChosenOptions) =>
      change((before) => withQuantity(before, productId, quantity, options)),
    removeItem: (productId: string, options?: ChosenOptions) =>
      change((before) => withQuantity(before, productId, 0, options)),
    clearCart: () => {
      beginAnew()
      change(() => [])
    },
    /** The same wish as a new order, after an earlier one has arrived. */
    beginAnew,
  }
}
export type PortalCart = ReturnType<typeof usePortalCart>
