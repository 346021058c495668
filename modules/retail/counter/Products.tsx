import { LayoutGrid, PackageOpen } from 'lucide-react'
import { memo, useMemo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { menuAddress } from '~/modules/retail/services/venue'
import type { Menu, SoldItem } from '~/modules/retail/services/venuesData'
import { classes } from '~/shared/ui/classes'
import { TextLink } from '~/shared/ui/TextLink'
import { EmptyState } from '~/shared/ui/EmptyState'
import { findItems } from './findItems'
import { ProductTile } from './ProductTile'
import type { Sale } from '~/modules/retail/services/sale/sale'

type Props = {
  menu: Menu<SoldItem>
  currency: string
  sale: Sale
  search: string
  category: string
  onCategory: (id: string) => void
  onAdd: (item: SoldItem) => void
}

const groupSize = 40

type GroupProps = {
  items: SoldItem[]
  currency: string
  /** How many of each are in the sale, as one text, so that a tap draws its own group alone. */
  counts: string
  onAdd: (item: SoldItem) => void
}

const TileGroup = memo(function TileGroup({ items, currency, counts, onAdd }: GroupProps) {
  const each = counts.split(',').map(Number)
  return items.map((item, place) => (
    <ProductTile key={item.id} item={item} currency={currency} count={each[place] ?? 0} onAdd={onAdd} />
  ))
})

/** Categories beside the products, on phones over them. */
export function Products({ menu, currency, sale, search, category, onCategory, onAdd }: Props) {
  const { t } = useTranslation('retail')
  const groups = useMemo(() => {
    const off = new Set(menu.categories.flatMap((one) => (one.is_active && one.display_on_pos ? [] : one.id)))
    const sold = menu.items.filter(({ category_id }) => !category_id || !off.has(category_id))
    const shown = findItems(sold, search, search ? '' : category)
    return Array.from({ length: Math.ceil(shown.length / groupSize) }, (_, place) =>
      shown.slice(place * groupSize, (place + 1) * groupSize),
    )
  }, [menu, search, category])
  const counts = new Map(sale.lines.map(({ itemId, quantity }) => [itemId, quantity]))
  const categories = menu.categories.filter(({ is_active, display_on_pos }) => is_active && display_on_pos)
  return (
    <div className="flex min-h-0 min-w-0 flex-1 max-md:flex-col">
      <nav
        aria-label={t('categories', 'Categories')}
        className="flex shrink-0 gap-1 border-e bg-background p-2 max-md:overflow-x-auto max-md:border-e-0 max-md:border-b max-md:bg-card max-md:py-0 md:w-24 md:flex-col md:overflow-y-auto"
      >
        {[{ id: '', name: t('all', 'All'), color: '' }, ...categories].map(({ id, name, color }) => (
          <button
            key={id}
            type="button"
            aria-pressed={category === id}
            onClick={() => onCategory(id)}
            className={classes(
              'touch-active flex flex-col items-center justify-center gap-2 rounded-md px-1 text-base max-md:h-11 max-md:shrink-0 max-md:rounded-none max-md:border-b-2 max-md:px-3 md:h-16 md:shrink-0',
              category === id
                ? 'bg-raised font-medium text-foreground max-md:border-primary md:shadow-sm md:ring-1 md:ring-foreground/5'
                : 'text-muted-foreground hover:bg-hover max-md:border-transparent',
            )}
          >
            {id === '' ? (
              <LayoutGrid size={20} className="text-primary-text max-md:hidden" aria-hidden />
            ) : (
              <span
                className="h-1 w-6 rounded-full max-md:hidden dark:ring-1 dark:ring-foreground/25"
                style={{ background: color ?? undefined }}
              />
            )}
            <span className="max-w-full truncate">{name}</span>
          </button>
        ))}
      </nav>
      <div className="no-pinch-zoom min-h-0 min-w-0 flex-1 overflow-y-auto">
        {groups.length === 0 ? (
          <EmptyState
            icon={PackageOpen}
            title={search ? t('noneFound', 'Nothing matches') : t('nothingSold', 'Nothing is sold here yet')}
            text={search ? undefined : t('nothingSoldText', 'Products of the menu appear here')}
            actions={
              !search && (
                <TextLink isStrong size="sm" to={menuAddress}>
                  {t('toMenu', 'Go to the menu')}
                </TextLink>
              )
            }
          />
        ) : (
          <div className="grid grid-cols-3 gap-x-3 gap-y-4 p-4 lg:grid-cols-4 2xl:grid-cols-6">
            {groups.map((group) => (
              <TileGroup
                key={group[0]?.id}
                items={group}
                currency={currency}
                counts={group.map(({ id }) => counts.get(id) ?? 0).join()}
                onAdd={onAdd}
              />
            ))}
          </div>
        )}
      </div>
    </div>
  )
}
