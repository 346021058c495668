import { useQuery } from '@tanstack/react-query'
import { Package, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { ProductPicker } from '~/shared/products/ProductPicker'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { writeExactly } from '~/shared/ui/money'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { ProductDialog } from './ProductDialog'
import {
  hasPrice,
  type StorefrontProduct,
  storefrontCategoriesQuery,
  storefrontProductsQuery,
  useAddFromCatalogue,
  useDeleteStorefrontProduct,
} from './storefrontData'

type Storefront = { id: string; workspace_id: string; currency: string }
type RowProps = {
  product: StorefrontProduct
  category?: string
  canEdit: boolean
  onEdit: () => void
  onRemove: () => void
}

function ProductRow({ product, category, canEdit, onEdit, onRemove }: RowProps) {
  const { t, i18n } = useTranslation('sites')
  const { name, primary_image_url: picture, price_cents, currency, track_inventory, inventory_count, status } = product
  const isOut = track_inventory && (inventory_count ?? 0) <= 0
  const stock = track_inventory
    ? t('products.stock', {
        count: inventory_count ?? 0,
        defaultValue_one: '1 in stock',
        defaultValue_other: '{{count}} in stock',
      })
    : ''
  return (
    <li className="relative flex min-h-14 items-center gap-3 px-4 py-2 [contain-intrinsic-size:56px] [content-visibility:auto] hover:bg-hover">
      <span className="flex size-10 shrink-0 items-center justify-center overflow-hidden rounded-sm bg-muted">
        {picture ? (
          <img src={resolveMediaSrc(picture)} alt="" loading="lazy" className="size-full object-cover" />
        ) : (
          <Package size={16} aria-hidden className="text-subtle-foreground" />
        )}
      </span>
      <span className="min-w-0 flex-1">
        {canEdit ? (
          <button
            type="button"
            onClick={onEdit}
            className="block max-w-full truncate text-start text-sm font-medium after:absolute after:inset-0"
          >
            {name}
          </button>
        ) : (
          <span className="block truncate text-sm font-medium">{name}</span>
        )}
        <span className="block truncate text-xs text-muted-foreground">
          {[category, !isOut && stock].filter(Boolean).join(' · ') || t('products.noCategory', 'No category')}
        </span>
      </span>
      {status === 'draft' && (
        <StatusBadge
          status="draft"
          label={product.is_withheld ? t('products.withheld', 'Off in the catalog') : t('products.hidden', 'Not shown')}
        />
      )}
      {isOut && <StatusBadge status="sold_out" variant="amber" label={t('products.soldOut', 'Sold out')} />}
      <span className="tnum text-end text-sm font-medium">
        {hasPrice(product)
          ? writeExactly(price_cents / 100, currency, i18n.language)
          : t('products.noPrice', 'No price yet')}
      </span>
      {canEdit && (
        <span className="relative">
          <MoreMenu
            name={name}
            entries={[
              { label: t('product.edit', 'Edit product'), icon: Pencil, onSelect: onEdit },
              'line',
              { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: onRemove },
            ]}
          />
        </span>
      )}
    </li>
  )
}

/** What a shop sells. */
export function ProductList({ storefront, canEdit }: { storefront: Storefront; canEdit: boolean }) {
  const { t } = useTranslation('sites')
  const products = useQuery(storefrontProductsQuery(storefront.id))
  const { data: categories = [] } = useQuery(storefrontCategoriesQuery(storefront.id))
  const remove = useDeleteStorefrontProduct(storefront.id)
  const [edited, setEdited] = useState<StorefrontProduct | 'new'>()
  const takeOver = useAddFromCatalogue(storefront.id)
  // Only who reads the catalogue can choose there.
  const mayTakeOver = useModuleAccess().canAccess('sales')
  const add = canEdit && (
    <span className="flex items-center justify-center gap-2 max-sm:w-full">
      {mayTakeOver && (
        <span className="min-w-0 max-sm:flex-1 sm:w-60">
          <ProductPicker onPick={({ id }) => takeOver.mutate(id)} />
        </span>
      )}
      <Button variant="primary" icon={Plus} onClick={() => setEdited('new')}>
        {t('product.new', 'New Product')}
      </Button>
    </span>
  )
  const askToRemove = async ({ id, name }: StorefrontProduct) => {
    const isSure = await askToConfirm({
      title: t('products.removeTitle', 'Delete {{name}}?', { name }),
      text: t('products.removeText', 'It leaves the shop at once. Orders keep what was bought.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure) remove.mutate(id)
  }
  return (
    <>
      <QueryView
        query={products}
        errorTitle={t('products.notRead', 'The products could not be loaded')}
        empty={
          <EmptyState
            icon={Package}
            title={t('products.empty', 'No products yet')}
            text={t('products.emptyText', 'Add what you sell, then place “Products” on a page of the website.')}
            actions={add}
          />
        }
      >
        {(rows) => (
          <section className="overflow-hidden rounded-lg border bg-card">
            <header className="flex min-h-14 flex-wrap items-center gap-x-3 gap-y-2 border-b px-4 py-2">
              <h2 className="flex-1 text-sm font-semibold">
                {t('products.count', {
                  count: rows.length,
                  defaultValue_one: '1 product',
                  defaultValue_other: '{{count}} products',
                })}
              </h2>
              {add}
            </header>
            <ul className="divide-y">
              {rows.map((product) => (
                <ProductRow
                  key={product.id}
                  product={product}
                  category={categories.find(({ id }) => id === product.category_id)?.name}
                  canEdit={canEdit}
                  onEdit={() => setEdited(product)}
                  onRemove={() => void askToRemove(product)}
                />
              ))}
            </ul>
          </section>
        )}
      </QueryView>
      {edited && (
        <ProductDialog
          storefront={storefront}
          product={edited === 'new' ? undefined : edited}
          onClose={() => setEdited(undefined)}
        />
      )}
    </>
  )
}
