import { compareWords } from '~/packages/core/languages/compareWords'
import { ShoppingCart } from 'lucide-react'
import { Suspense, useDeferredValue, useEffect, useRef, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ShopPage, ShopProduct } from '~/packages/core/storefront/shop'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { writeExactly } from '~/shared/ui/money'
import { SearchField } from '~/shared/ui/SearchField'
import { Tabs } from '~/shared/ui/Tabs'
import { CategoryChips } from './CategoryChips'
import { DocumentOffers } from './DocumentOffers'
import { ProductGrid } from './ProductGrid'
import { trackShopEvent } from './shopData'
import { shopColumn, ShopHeader } from './ShopHeader'
import { TemplateOffers } from './TemplateOffers'
import type { PortalCart } from './usePortalCart'
import { WelcomeVideoEmbed } from './WelcomeVideoEmbed'

const ProductSheet = lazyPart(() => import('./ProductSheet').then((file) => file.ProductSheet))
const CartSheet = lazyPart(() => import('./CartSheet').then((file) => file.CartSheet))

type Props = {
  page: ShopPage
  access: LinkAccess
  cart: PortalCart
  onCheckout: () => void
  onPrint: (templateId: string) => void
}

/** The headings of the shop in their order, and after them those that products have from the catalogue. */
function categoriesOf({ categories, products }: ShopPage): string[] {
  const used = new Set(products.flatMap(({ category }) => category || []))
  const others = [...used].filter((name) => !categories.includes(name)).toSorted(compareWords)
  return [...categories.filter((name) => used.has(name)), ...others]
}

/** What a shop offers, products first. */
export function ShopFront({ page, access, cart, onCheckout, onPrint }: Props) {
  const { t, i18n } = useTranslation('storefront')
  const { portal, products } = page
  const scroller = useRef<HTMLDivElement>(null)
  const [search, setSearch] = useState('')
  const [category, setCategory] = useState<string>()
  const [chosenTab, setTab] = useState<string>()
  const [opened, setOpened] = useState<ShopProduct>()
  const [isCartOpen, setCartOpen] = useState(false)
  const wanted = useDeferredValue(search)
  useEffect(() => {
    if (!wanted.trim()) return undefined
    const timer = setTimeout(() => trackShopEvent(access, 'search'), 1500)
    return () => clearTimeout(timer)
  }, [wanted]) // oxlint-disable-line react-hooks/exhaustive-deps -- once for what was typed
  const view = (product: ShopProduct) => {
    trackShopEvent(access, 'view', product.id)
    setOpened(product)
  }
  const add = (product: ShopProduct, quantity?: number, options?: Record<string, string>) => {
    trackShopEvent(access, 'add_to_cart', product.id)
    cart.addItem(product, quantity, options)
    setOpened(undefined)
  }
  const hasOthers = page.templates.length > 0 || page.documents.length > 0
  const tabs = [
    ...(products.length > 0 || !hasOthers ? [{ value: 'products', label: t('products', 'Products') }] : []),
    ...(page.templates.length > 0 ? [{ value: 'templates', label: t('templates', 'Printed for you') }] : []),
    ...(page.documents.length > 0 ? [{ value: 'documents', label: t('documents', 'Documents') }] : []),
  ]
  const tab = chosenTab ?? tabs[0]?.value ?? 'products'
  const { itemCount, subtotal } = cart
  const { text, videoUrl } = portal.welcome
  return (
    <div ref={scroller} className="relative h-dvh overflow-y-auto bg-background">
      <ShopHeader page={page}>
        <Button icon={ShoppingCart} aria-haspopup="dialog" onClick={() => setCartOpen(true)}>
          {itemCount > 0 ? t('cart.count', 'Cart ({{count}})', { count: itemCount }) : t('cart.title', 'Cart')}
        </Button>
      </ShopHeader>
      <main className={classes(shopColumn, 'pt-8 pb-24')}>
        {portal.isPreview && (
          <p className="mb-6 rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
            {t('preview', 'Only your team sees this shop until you let customers in.')}
          </p>
        )}
        <div className={classes('grid gap-6', videoUrl && 'md:grid-cols-[1fr_360px] md:items-center')}>
          <div className="max-w-read">
            <h1 className="heading text-3xl text-balance">{portal.name}</h1>
            {portal.description && (
              <p className="mt-2 text-lg whitespace-pre-line text-muted-foreground">{portal.description}</p>
            )}
            {text && <p className="mt-3 text-base whitespace-pre-line">{text}</p>}
          </div>
          <WelcomeVideoEmbed videoUrl={videoUrl} />
        </div>
        {tabs.length > 1 && (
          <div className="mt-6">
            <Tabs label={t('offers', 'What we offer')} tabs={tabs} value={tab} onChange={setTab} />
          </div>
        )}
        <div className="mt-5">
          {tab === 'templates' ? (
            <TemplateOffers templates={page.templates} onPrint={onPrint} />
          ) : tab === 'documents' ? (
            <DocumentOffers documents={page.documents} access={access} />
          ) : (
            <>
              {products.length > 0 && (
                <div className="mb-5 flex flex-wrap items-center gap-3">
                  <div className="w-full sm:w-64">
                    <SearchField label={t('search', 'Search products')} value={search} onChange={setSearch} />
                  </div>
                  <CategoryChips names={categoriesOf(page)} value={category} onChange={setCategory} />
                </div>
              )}
              <ProductGrid
                scroller={scroller}
                products={products}
                currency={portal.currency}
                searchQuery={wanted}
                selectedCategory={category}
                onAddToCart={(product) => (product.choices.length > 0 ? view(product) : add(product))}
                onViewDetails={view}
              />
            </>
          )}
        </div>
      </main>
      {itemCount > 0 && !isCartOpen && (
        <div className="sticky bottom-0 z-sticky border-t bg-card px-4 pt-3 pb-[max(0.75rem,var(--safe-area-inset-bottom))] md:hidden">
          <button
            type="button"
            onClick={() => setCartOpen(true)}
            className="flex h-12 w-full items-center justify-between rounded-md bg-primary px-4 text-base font-medium text-primary-foreground"
          >
            <span>{t('cart.view', 'View cart')}</span>
            <span className="tnum">{writeExactly(subtotal, portal.currency, i18n.language)}</span>
          </button>
        </div>
      )}
      <Suspense>
        {opened && (
          <ProductSheet
            key={opened.id}
            product={opened}
            currency={portal.currency}
            onAdd={(quantity, options) => add(opened, quantity, options)}
            onClose={() => setOpened(undefined)}
          />
        )}
        {isCartOpen && (
          <CartSheet
            cart={cart}
            currency={portal.currency}
            onCheckout={onCheckout}
            onClose={() => setCartOpen(false)}
          />
        )}
      </Suspense>
    </div>
  )
}
