import { Suspense, useEffect } from 'react'
import { goTo, useGuestPath } from '~/modules/retail/services/guests/useGuestPath'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import type { ShopPage } from '~/packages/core/storefront/shop'
import { brandRules } from '~/shared/brand/brandRules'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { PortalAccessGate } from './PortalAccessGate'
import { ShopFront } from './ShopFront'
import { trackShopEvent } from './shopData'
import { usePortalCart } from './usePortalCart'

const CheckoutPage = lazyWithRetry(() => import('./CheckoutPage').then((file) => file.CheckoutPage))
const OrderThanks = lazyWithRetry(() => import('./OrderThanks').then((file) => file.OrderThanks))
const PrintPage = lazyWithRetry(() => import('~/modules/brand/shop/printing/PrintPage').then((file) => file.PrintPage))

/** A shop for whoever has its address. */
export const ShopVisit = ({ token }: { token: string }) => (
  <PortalAccessGate link={decodeURIComponent(token)}>
    {(page, access, readAgain) => <OpenedShop page={page} access={access} readAgain={readAgain} />}
  </PortalAccessGate>
)

type Props = { page: ShopPage; access: LinkAccess; readAgain: () => Promise<ShopPage | undefined> }

function OpenedShop({ page, access, readAgain }: Props) {
  const { portal, workspace, products } = page
  const cart = usePortalCart(portal.id, products)
  const home = `/brand/portals/shop/${encodeURIComponent(access.link)}`
  const [, place = '', id = ''] = useGuestPath().slice(home.length).split('/')
  useEffect(() => trackShopEvent(access, 'visit'), [portal.id]) // oxlint-disable-line react-hooks/exhaustive-deps -- once a visit
  const template = page.templates.find((one) => one.id === id)
  const back = () => goTo(home)
  return (
    <>
      <title>{`${portal.name} · ${workspace.name}`}</title>
      <meta name="robots" content="noindex" />
      {workspace.color && <style>{brandRules(workspace.color)}</style>}
      <Suspense fallback={<div className="min-h-dvh bg-background" />}>
        {place === 'checkout' ? (
          <CheckoutPage
            page={page}
            access={access}
            cart={cart}
            readAgain={readAgain}
            onBack={back}
            onPlaced={() => goTo(`${home}/thanks`, true)}
          />
        ) : place === 'thanks' ? (
          <OrderThanks page={page} onBack={back} />
        ) : place === 'print' && template ? (
          <PrintPage
            key={template.id}
            page={page}
            template={template}
            access={access}
            onBack={back}
            onPlaced={() => goTo(`${home}/thanks`, true)}
          />
        ) : (
          <ShopFront
            page={page}
            access={access}
            cart={cart}
            onCheckout={() => goTo(`${home}/checkout`)}
            onPrint={(offer) => goTo(`${home}/print/${offer}`)}
          />
        )}
      </Suspense>
    </>
  )
}
