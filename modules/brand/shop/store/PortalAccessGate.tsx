import { useQuery } from '@tanstack/react-query'
import { Suspense, useState, type ReactNode } from 'react'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import type { ShopPage } from '~/packages/core/storefront/shop'
import { httpStatusOf } from '~/packages/db/backendError'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { grantOf, shopQuery } from './shopData'

const ShopDoor = lazyWithRetry(() => import('./ShopDoor').then((file) => file.ShopDoor))

type Props = {
  /** What the address of the shop ends in: its name, or the secret of an invitation. */
  link: string
  children: (page: ShopPage, access: LinkAccess, readAgain: () => Promise<ShopPage | undefined>) => ReactNode
}

/** Lets visitors into a shop. Nothing of it is here before: the backend hands it out to whoever knows its password. */
export function PortalAccessGate({ link, children }: Props) {
  const [grant, setGrant] = useState(() => grantOf(link))
  const access: LinkAccess = { link, grant }
  const query = useQuery(shopQuery(access))
  const status = httpStatusOf(query.error)
  // A shop that was closed meanwhile shows nothing more of it.
  const isShut = status === 401 || status === 403 || status === 404
  if (query.data && !isShut) return children(query.data, access, async () => (await query.refetch()).data)
  if (!query.isError) return <Waiting />
  return (
    <Suspense fallback={<Waiting />}>
      <ShopDoor link={link} status={status} onOpen={setGrant} onRetry={() => void query.refetch()} />
    </Suspense>
  )
}

/** The shape of the shop that comes. */
const Waiting = () => (
  <div aria-hidden className="mx-auto grid max-w-page animate-skeleton gap-8 px-4 py-5 md:px-6">
    <div className="h-8 w-48 rounded-full bg-muted" />
    <div className="grid grid-cols-2 gap-4 md:grid-cols-3 lg:grid-cols-4">
      {Array.from({ length: 8 }, (_, tile) => (
        <div key={tile} className="h-56 rounded-lg bg-muted" />
      ))}
    </div>
  </div>
)
