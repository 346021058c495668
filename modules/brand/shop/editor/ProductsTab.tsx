/*
 * Shows the products of a shop with their key figures, and lets editors add, order, search and
 * open them. Products, categories and statistics come from three separate queries, and the view
 * counts are joined to the rows here by catalog product id. One state value decides which dialog
 * is open, so product and category dialogs cannot overlap. Searching filters the loaded rows in
 * the browser and switches ordering off meanwhile.
 */
import { useQuery } from '@tanstack/react-query'
import { FolderTree, PackageOpen, Plus } from 'lucide-react'
import { useState } from 'react'
import type { SalesPortal } from '~/modules/brand/services/portals/salesPortals'
import { ProductPicker } from '~/shared/products/ProductPicker'
import {
  orderRows,
  portalCategoriesQuery,
  portalProductsQuery,
  shopStatisticsQuery,
  useShopChange,
  useShopRights,
  type PortalProduct,
} from '~/modules/brand/shop/shopData'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { holdsWords } from '~/shared/ui/optionSearch'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { nameInShop } from './offers'
import { ProductRow } from './ProductRow'
import { SortableRows } from '~/shared/ui/SortableRows'

/**
 * Both dialogs are imported on demand, so the tab itself does not have to carry their code.
 */
const ShopProductDialog = nextPart(() => import('./ShopProductDialog').then((file) => file.ShopProductDialog))
const CategoriesDialog = nextPart(() => import('./CategoriesDialog').then((file) => file.CategoriesDialog))

/** What the shop sells, in the order in which customers see it, and how much each product is looked at. */
export function ProductsTab({ shop }: { shop: SalesPortal }) {
  const { t, i18n } = useTranslation('salesPortal')
  const { canEdit, canSell } = useShopRights()
  // Undefined means closed, 'new' an empty product dialog, 'categories' the headings, and an
  // object the offer that was clicked. That object is kept as it was at the click and is not
  // looked up again when the query refreshes.
  const [opened, setOpened] = useState<PortalProduct | 'new' | 'categories'>()
  const [search, setSearch] = useState('')
  const query = useQuery(portalProductsQuery(shop.id))
  const { data: categories = [] } = useQuery(portalCategoriesQuery(shop.id))
  // The statistics arrive as a list of which the first row counts. The default covers loading,
  // when figures is undefined and the strip gets no values.
  const { data: [figures] = [] } = useQuery(shopStatisticsQuery(shop.id))
  // Maps the id of a catalog product, not that of the offer, to its number of views.
  const views = jsonObject(figures?.views)
  const add = useShopChange(
    async (p_product_id: string) => {
      // The picked product already exists in the catalog, so its id is enough: p_place stays empty
      // and p_product is null.
      const place = { p_portal_id: shop.id, p_product_id, p_place: {} }
      await backendClient.rpc('save_portal_product', { ...place, p_product: null }).throwOnError()
    },
    t('products.notAdded', 'The product could not be added'),
  )
  const order = useShopChange(
    (ids: string[]) => orderRows('sales_portal_products', ids),
    t('notOrdered', 'The order could not be changed'),
  )
  // Undefined passes through, so a figure that has not loaded is not shown as 0. Numbers follow
  // the user's language: 1234 becomes 1,234 in English.
  const write = (count: number | undefined) => count?.toLocaleString(i18n.language)
  // A search of nothing but blanks becomes an empty string, which counts as no search: all rows
  // show and ordering stays possible.
  const words = search.trim()
  // Two rights play together: canEdit opens the tools as a whole, and a new product needs canSell
  // on top of it.
  const tools = canEdit && (
    <div className="flex flex-wrap items-center gap-2">
      <div className="w-64">
        <ProductPicker onPick={({ id }) => add.mutate(id)} />
      </div>
      {canSell && (
        <Button icon={Plus} onClick={() => setOpened('new')}>
          {t('products.new', 'New Product')}
        </Button>
      )}
      <Button variant="ghost" icon={FolderTree} onClick={() => setOpened('categories')}>
        {t('products.categories', 'Categories')}
      </Button>
    </div>
  )
  // During a search the rows are just the matches, and their ids could not describe the order of
  // the whole shop, so onOrder is withheld. The search field appears from 13 products on. In the
  // dialogs, 'categories' is handled first, which leaves 'new' or an offer for the product dialog,
  // where an undefined offer stands for a new product.
  return (
    <>
      <div className="mb-2">
        <FigureStrip
          figures={[
            { label: t('figures.visits', 'Visits in 90 days'), value: write(figures?.visits) },
            { label: t('figures.visitors', 'Customers who came'), value: write(figures?.visitors) },
            { label: t('figures.orders', 'Orders'), value: write(figures?.orders) },
            { label: t('figures.most', 'Viewed most'), value: mostViewed(query.data ?? [], views) },
          ]}
        />
      </div>
      <div className="mb-4 flex flex-wrap items-center justify-between gap-3">
        {tools}
        {(query.data?.length ?? 0) > 12 && (
          <div className="w-56">
            <SearchField label={t('products.search', 'Search this shop')} value={search} onChange={setSearch} />
          </div>
        )}
      </div>
      <QueryView
        query={query}
        errorTitle={t('products.failed', 'The products could not be loaded')}
        empty={
          <EmptyState
            icon={PackageOpen}
            title={t('products.none', 'No products yet')}
            text={t('products.noneText', 'Add some from your catalog, or make new ones')}
          />
        }
      >
        {(products) => (
          <SortableRows
            label={t('tabs.products', 'Products')}
            rows={words ? products.filter((one) => holdsWords(nameInShop(one), words)) : products}
            nameOf={nameInShop}
            onOrder={canEdit && !words ? (ids) => order.mutateAsync(ids) : undefined}
          >
            {(product) => (
              <ProductRow
                product={product}
                shop={shop}
                categories={categories}
                views={Number(views[product.product?.id ?? ''] ?? 0)}
                onOpen={() => setOpened(product)}
              />
            )}
          </SortableRows>
        )}
      </QueryView>
      {opened === 'categories' ? (
        <CategoriesDialog shop={shop} onClose={() => setOpened(undefined)} />
      ) : (
        opened && (
          <ShopProductDialog
            shop={shop}
            categories={categories}
            offer={opened === 'new' ? undefined : opened}
            onClose={() => setOpened(undefined)}
          />
        )
      )}
    </>
  )
}

/**
 * Sorts a copy with toSorted, because the array belongs to the query's cache and sorting it in
 * place would change the order of the rows on screen. The sort is stable, so ties go to the
 * product that comes first in the shop: counts of 4, 9 and 9 name the second.
 */
function mostViewed(products: PortalProduct[], views: { [id: string]: unknown }): string {
  // A product without an entry in the views counts as 0.
  const countOf = ({ product }: PortalProduct) => Number(views[product?.id ?? ''] ?? 0)
  const [first] = products.toSorted((one, other) => countOf(other) - countOf(one))
  // An empty shop, or one in which nothing has been viewed, gets a dash and not the name of an
  // arbitrary first product.
  return first && countOf(first) > 0 ? nameInShop(first) : '—'
}
