import { memo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SoldItem } from '~/modules/retail/services/venuesData'
import { classes } from '~/shared/ui/classes'
import { writeExactly } from '~/shared/ui/money'
import { Tag } from '~/shared/ui/Tag'
import { ProductTileImage } from './ProductTileImage'

type Props = {
  item: SoldItem
  currency: string
  /** How many are in the sale. */
  count: number
  onAdd: (item: SoldItem) => void
}

/** A product at the counter. Of thousands only the tapped one is drawn anew. */
export const ProductTile = memo(function ProductTile({ item, currency, count, onAdd }: Props) {
  const { t, i18n } = useTranslation('retail')
  const left = (item.stock_quantity ?? 0) - count
  // What lies on the counter can be sold, whatever the count says.
  const isSoldOut = !item.is_available
  const isBeyondCount = item.stock_tracking && count > 0 && left < 0
  return (
    <button
      type="button"
      disabled={isSoldOut}
      onClick={() => onAdd(item)}
      className="epos-card min-w-0 rounded-md text-start [contain-intrinsic-size:auto_190px] [content-visibility:auto] disabled:opacity-50"
    >
      <span
        className={classes(
          'relative m-0.5 block aspect-[5/4] overflow-hidden rounded-md',
          count > 0 ? 'ring-2 ring-primary' : 'ring-1 ring-foreground/8',
        )}
      >
        <ProductTileImage imageUrl={item.image_url} alt="" />
        {count > 0 && (
          <span className="tnum absolute end-1.5 top-1.5 flex h-6 min-w-6 items-center justify-center rounded-full bg-primary px-1.5 text-sm font-semibold text-primary-foreground">
            {count}
          </span>
        )}
        {!isSoldOut && (item.is_low || isBeyondCount) && (
          <span className="absolute start-1.5 bottom-1.5 flex">
            <Tag color={isBeyondCount ? 'red' : 'amber'}>
              {isBeyondCount
                ? t('beyondCount', 'More than counted')
                : t('left', '{{count}} left', { count: Math.max(0, left) })}
            </Tag>
          </span>
        )}
      </span>
      <span className="mt-1.5 block truncate text-base font-medium max-md:text-sm">{item.name}</span>
      <span className="tnum block text-sm text-muted-foreground">
        {isSoldOut ? t('soldOut', 'Sold out') : writeExactly(item.price, currency, i18n.language)}
      </span>
    </button>
  )
})
