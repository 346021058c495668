import { useCallback, useEffect, useState } from 'react'
import { localText, readJson } from '~/packages/db/textStore'

/** What a guest has chosen. Its id lets the venue take it once; the phone keeps it until then. */
export type Cart = { id: string; quantities: Record<string, number> }

const newCart = (): Cart => ({ id: crypto.randomUUID(), quantities: {} })
const cartKey = (slug: string) => `zorvex:guest-cart:${slug}`

export function useCart(slug: string) {
  const key = cartKey(slug)
  const [cart, setCart] = useState(() => readJson<Cart>(localText.get(key)) ?? newCart())
  useEffect(() => void localText.set(key, JSON.stringify(cart)), [key, cart])
  useEffect(() => {
    const follow = (event: StorageEvent) => {
      const other = event.key === key && readJson<Cart>(event.newValue)
      if (other) setCart(other)
    }
    window.addEventListener('storage', follow)
    return () => window.removeEventListener('storage', follow)
  }, [key])
  // The same function each time, so that a tap draws one dish anew and not the whole menu.
  const setQuantity = useCallback(
    (item: string, quantity: number) =>
      setCart(({ id, quantities }) => ({
        id,
        quantities: { ...quantities, [item]: Math.max(0, Math.min(quantity, 99)) },
      })),
    [],
  )
  return {
    cart,
    setQuantity,
    /** The same wish as a new order, after an earlier one has gone out. */
    beginAnew: () => setCart(({ quantities }) => ({ ...newCart(), quantities })),
    clear: () => setCart(newCart()),
  }
}
export type GuestCart = ReturnType<typeof useCart>

const orderKey = (slug: string) => `zorvex:guest-order:${slug}`

/** The order that was made last on this phone, for the way back to it. */
export const lastOrderOf = (slug: string): string | null => localText.get(orderKey(slug))

/** Remembers an order that has reached the venue. What was ordered is no longer in the cart. */
export function keepOrder(slug: string, key: string): void {
  localText.set(orderKey(slug), key)
  const cart = readJson<Cart>(localText.get(cartKey(slug)))
  if (cart && key.startsWith(`${cart.id}.`)) localText.remove(cartKey(slug))
}
