/*
 * Lets somebody search the catalog, tick products and import them into the venue in one go. Each
 * search text has its own query, while the ticked ids live apart from the results and so outlast a
 * change of search. The caller says which products are already there and whether the imported ones
 * are to be counted; that flag goes into the import and also picks the wording for known products.
 */
import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { findProducts } from '~/shared/products/findProducts'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { writeMoney } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { useStockActs } from './useStockActs'

/**
 * Used both as the limit of the search and as the sign that there may be more: 100 results bring
 * up the hint to search, 99 do not.
 */
const shownAtOnce = 100

type Props = {
  venue: Venue
  /** Those that are there already. */
  known: (string | null)[]
  /** Begins to count what nobody has counted so far. */
  isCounted?: boolean
  onClose: () => void
}

/** Takes products of the catalogue over, with their price, tax and count. */
export function TakeOverDialog({ venue, known, isCounted: toCount = false, onClose }: Props) {
  const { t, i18n } = useTranslation('shop')
  const [search, setSearch] = useState('')
  // Ids rather than rows, so products ticked under an earlier search are still added although the
  // list no longer shows them.
  const [chosen, setChosen] = useState<string[]>([])
  const products = useQuery({
    queryKey: ['products', 'for the shop', venue.workspace_id, search.trim()],
    // The text is trimmed here as in the key, so 'mug' and 'mug ' share one result. The signal
    // lets a request be cancelled once its result is no longer wanted, and the previous list stays
    // in view until the new one arrives.
    queryFn: ({ signal }) => findProducts(venue.workspace_id, search.trim(), signal, shownAtOnce),
    placeholderData: keepPreviousData,
  })
  const { importProductsToInventory } = useStockActs(venue)
  // Works on the latest list rather than the rendered one, so quick clicks in a row do not
  // overwrite each other.
  const choose = (id: string, isChosen: boolean) =>
    setChosen((all) => (isChosen ? [...all, id] : all.filter((one) => one !== id)))
  return (
    <Dialog
      title={t('takeOver.title', 'Add from the catalog')}
      text={t('takeOver.text', 'They come with price, tax and count, and follow the catalog')}
      onClose={onClose}
      isFilled={chosen.length > 0}
      action={{
        label: chosen.length
          ? t('takeOver.add', 'Add {{count}} items', { count: chosen.length, defaultValue_one: 'Add {{count}} item' })
          : t('takeOver.addNone', 'Add items'),
        // Closes on success alone; after a failure the dialog stays open with the choice intact,
        // ready for another try.
        onClick: () => importProductsToInventory.mutate({ ids: chosen, isCounted: toCount }, { onSuccess: onClose }),
        loading: importProductsToInventory.isPending,
        disabled: chosen.length === 0,
      }}
    >
      <SearchField label={t('takeOver.search', 'Search the catalog')} value={search} onChange={setSearch} />
      <QueryView
        query={products}
        size="panel"
        errorTitle={t('takeOver.failed', 'The catalog could not be loaded')}
        empty={
          <p className="py-6 text-center text-sm text-muted-foreground">
            {search.trim() ? t('noneFound', 'Nothing matches') : t('takeOver.empty', 'The catalog is empty')}
          </p>
        }
      >
        {(found) => (
          <ul className="mt-3 max-h-80 divide-y overflow-y-auto">
            {found.map(({ id, name, sku, price, currency }) => {
              // A known product is ticked and locked, and its price gives way to the reason. Null
              // entries in known match nothing, as each id found is a string.
              const isKnown = known.includes(id)
              return (
                <li key={id} className="flex min-h-11 items-center gap-3 text-sm">
                  <span className="min-w-0 flex-1">
                    <Checkbox
                      label={sku ? `${name} · ${sku}` : name}
                      value={isKnown || chosen.includes(id)}
                      disabled={isKnown}
                      onChange={(isChosen) => choose(id, isChosen)}
                    />
                  </span>
                  <span className="tnum shrink-0 text-muted-foreground">
                    {isKnown
                      ? toCount
                        ? t('takeOver.counted', 'Already counted')
                        : t('takeOver.onMenu', 'On the menu')
                      : price !== null && writeMoney(price, currency, i18n.language)}
                  </span>
                </li>
              )
            })}
            {found.length === shownAtOnce && (
              <li className="py-3 text-xs text-muted-foreground">
                {t('takeOver.more', 'These are the first {{count}}. Search for others', { count: shownAtOnce })}
              </li>
            )}
          </ul>
        )}
      </QueryView>
    </Dialog>
  )
}
