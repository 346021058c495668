import { Suspense } from 'react'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { useQuery } from '@tanstack/react-query'
import { GuestDoor } from '~/modules/retail/services/guests/GuestDoor'
import { useGuestPath } from '~/modules/retail/services/guests/useGuestPath'
import { CheckoutPage } from './CheckoutPage'
import { MenuPage } from './MenuPage'
import { menuQueryOf } from './orderingData'
import { TrackingPage } from './TrackingPage'
import { useCart } from './useCart'

const BoardPage = lazyWithRetry(() => import('./BoardPage').then((file) => file.BoardPage))

/** The pages on which guests of a venue order: "/order/halden-shop?table=4" and those below it. */
export function OrderingPages({ token: slug }: { token: string }) {
  const [, , , page = '', key = ''] = useGuestPath().split('/')
  if (page === 'track') return <TrackingPage slug={slug} orderKey={key} />
  if (page === 'tv') {
    return (
      <Suspense>
        <BoardPage slug={slug} />
      </Suspense>
    )
  }
  return <Ordering slug={slug} isPaying={page === 'checkout'} />
}

function Ordering({ slug, isPaying }: { slug: string; isPaying: boolean }) {
  const table = new URLSearchParams(location.search).get('table')
  const query = useQuery(menuQueryOf(slug, table))
  const cart = useCart(slug)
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
