/*
 * Picks the page from the path: tracking, the board, or else the menu and its checkout. The last
 * two share one Ordering, which holds the menu query and the cart above both, so moving between
 * them keeps the same cart.
 */
import { Suspense, useEffect } from 'react'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { useQuery } from '@tanstack/react-query'
import { GuestDoor } from '~/modules/retail/services/guests/GuestDoor'
import { useGuestPath } from '~/modules/retail/services/guests/useGuestPath'
import { MenuPage } from './MenuPage'
import { menuQueryOf } from './orderingData'
import { useCart } from './useCart'

// The menu comes alone. What follows is fetched while somebody reads it, before the connection may be lost.
const loadCheckout = () => import('./CheckoutPage').then((file) => file.CheckoutPage)
/**
 * The same loader serves the lazy page and the early fetch below, so both ask for the same module.
 */
const CheckoutPage = lazyWithRetry(loadCheckout)
const loadTracking = () => import('./TrackingPage').then((file) => file.TrackingPage)
const TrackingPage = lazyWithRetry(loadTracking)
const BoardPage = lazyWithRetry(() => import('./BoardPage').then((file) => file.BoardPage))

/** The pages on which guests of a venue order: "/order/halden-shop?table=4" and those below it, also within other websites. */
export function OrderingPages({ token: slug }: { token: string }) {
  // "/order/halden-shop/track/abc" splits into an empty part, "order", the slug and then "track"
  // and "abc", so three are skipped. With "embed" in front of "track", one more is dropped and the
  // result is the same.
  const [, , , ...below] = useGuestPath().split('/')
  const [page = '', key = ''] = below[0] === 'embed' ? below.slice(1) : below
  return (
    <Suspense>
      {page === 'track' ? (
        <TrackingPage slug={slug} orderKey={key} />
      ) : page === 'tv' ? (
        <BoardPage slug={slug} />
      ) : (
        <Ordering slug={slug} isPaying={page === 'checkout'} />
      )}
    </Suspense>
  )
}

function Ordering({ slug, isPaying }: { slug: string; isPaying: boolean }) {
  const table = new URLSearchParams(location.search).get('table')
  const query = useQuery(menuQueryOf(slug, table))
  const cart = useCart(slug)
  useEffect(() => {
    // Waits two seconds so as not to compete with the menu. A failure is swallowed, since this is
    // only a head start, and leaving earlier clears the timer.
    const timer = setTimeout(() => void Promise.all([loadCheckout(), loadTracking()]).catch(() => undefined), 2000)
    return () => clearTimeout(timer)
  }, [])
  return (
    <GuestDoor query={query}>
      {(menu) =>
        isPaying ? (
          <CheckoutPage menu={menu} cart={cart} onChanged={query.refetch} />
        ) : (
          <MenuPage menu={menu} cart={cart} />
        )
      }
    </GuestDoor>
  )
}
