/*
 * Renders the content of one product row in the shop's list, with quick edits for heading and
 * prominence. It receives the shop's offer, derives name and price through the offers helpers, and
 * writes changes to the offer's row, not to the catalog product. Opening the product is left to
 * the parent through onOpen. Those without the right to edit see the same facts, but with the
 * category locked and without star and menu.
 */
import { Eye, Image, Star, Trash2 } from 'lucide-react'
import type { SalesPortal } from '~/modules/brand/services/portals/salesPortals'
import { useShopChange, useShopRights, type PortalCategory, type PortalProduct } from '~/modules/brand/shop/shopData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { classes } from '~/shared/ui/classes'
import { writeMoney } from '~/shared/ui/money'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Select } from '~/shared/ui/Select'
import { Tag } from '~/shared/ui/Tag'
import { nameInShop, priceInShop } from './offers'

/**
 * The product here is the shop's offer, which carries the catalog product nested inside it. The
 * views are counted by the parent, as the row loads no statistics itself.
 */
type Props = {
  product: PortalProduct
  shop: SalesPortal
  categories: PortalCategory[]
  views: number
  onOpen: () => void
}

/** A product of the shop: its price there, its heading, and whether it comes first. */
export function ProductRow({ product: offer, shop, categories, views, onOpen }: Props) {
  const { t, i18n } = useTranslation('salesPortal')
  const { canEdit } = useShopRights()
  // From here on, product means the nested catalog product, which may be missing, hence the
  // optional access below. The id is that of the offer, and both change and remove rely on it.
  const { id, product, is_featured, category_override } = offer
  const name = nameInShop(offer)
  // Null stands for no price in the shop's currency and shows the amber tag. The check is strictly
  // for null, so a price of 0 is written as an amount.
  const price = priceInShop(offer, shop.currency)
  // Shared by the star and the category select. Each passes just the field it changes, so neither
  // overwrites the other's value with an older one.
  const change = useShopChange(
    (changes: Partial<Pick<PortalProduct, 'is_featured' | 'category_override'>>) =>
      changeRow('sales_portal_products', id, changes),
    t('notSaved', 'The changes could not be saved'),
  )
  const remove = useShopChange(
    () => deleteRow('sales_portal_products', id),
    t('products.notRemoved', 'The product could not be removed'),
  )
  // The shop's own category goes before that of the catalog: with no override and "Lamps" in the
  // catalog, the row shows "Lamps". Setting the override to null therefore brings the catalog's
  // category back.
  const own = category_override ?? product?.category ?? null
  // The current category may not be among the shop's headings, and the select could not show it
  // without an option for it. With "Chairs" and "Tables" as headings, "Lamps" is added as a third
  // option, while "Tables" is merged by the Set. The comparison is exact, so "tables" would stand
  // beside "Tables".
  const names = [...new Set([...categories.map((one) => one.name), ...(own ? [own] : [])])]
  // The name button's after:inset-0 layer makes the row clickable, so select, star and menu are
  // positioned relative to lie above it. The select is left out when there is neither a heading
  // nor a category. The tag for products not for sale needs is_active to be exactly false, so a
  // missing catalog product does not trigger it.
  return (
    <>
      <span className="flex size-10 shrink-0 items-center justify-center overflow-hidden rounded-sm bg-muted text-subtle-foreground">
        {product?.image_url ? (
          <img src={resolveMediaSrc(product.image_url)} alt="" loading="lazy" className="size-full object-cover" />
        ) : (
          <Image size={18} aria-hidden />
        )}
      </span>
      <div className="min-w-0 flex-1">
        <button
          type="button"
          onClick={onOpen}
          className="ring-inset-focus block max-w-full truncate font-medium after:absolute after:inset-0"
        >
          {name}
        </button>
        <span className="tnum flex items-center gap-2 text-xs text-muted-foreground">
          {price === null ? (
            <Tag color="amber">
              {t('products.noPrice', 'Needs a price in {{currency}}', { currency: shop.currency })}
            </Tag>
          ) : (
            writeMoney(price, shop.currency, i18n.language)
          )}
          {product?.is_active === false && <Tag color="amber">{t('products.notSold', 'Not for sale')}</Tag>}
        </span>
      </div>
      {names.length > 0 && (
        <span className="relative w-36 max-md:hidden">
          <Select
            hideLabel
            size="sm"
            label={t('products.categoryOf', 'Category of {{name}}', { name })}
            placeholder={t('products.noCategory', 'No category')}
            disabled={!canEdit}
            options={names.map((value) => ({ value, label: value }))}
            value={own}
            onChange={(next) => change.mutate({ category_override: next })}
          />
        </span>
      )}
      <span
        title={t('products.views', 'Views in 90 days')}
        className="tnum flex w-12 items-center justify-end gap-1 text-xs text-muted-foreground max-md:hidden"
      >
        <Eye size={14} aria-hidden />
        <span className="sr-only">{t('products.views', 'Views in 90 days')}</span>
        {views.toLocaleString(i18n.language)}
      </span>
      {canEdit && (
        <>
          <button
            type="button"
            aria-pressed={is_featured}
            aria-label={t('products.feature', 'Show {{name}} first', { name })}
            title={t('products.feature', 'Show {{name}} first', { name })}
            onClick={() => change.mutate({ is_featured: !is_featured })}
            className={classes(
              'relative flex size-8 items-center justify-center rounded-md hover:bg-pressed',
              is_featured ? 'text-amber-text' : 'text-subtle-foreground',
            )}
          >
            <Star size={16} aria-hidden fill={is_featured ? 'currentColor' : 'none'} />
          </button>
          <span className="relative">
            <MoreMenu
              name={name}
              entries={[
                {
                  label: t('products.remove', 'Remove from the shop'),
                  icon: Trash2,
                  danger: true,
                  onSelect: () => remove.mutate(),
                },
              ]}
            />
          </span>
        </>
      )}
    </>
  )
}
