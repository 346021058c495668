/*
 * Lists the counted items of a venue with search and a low-stock filter, and opens the sheet of
 * one item or a dialog that adds more. What is open is held in two places: StockScreen keeps the
 * dialog in state, while StockList reads the item and the filter from the query string, so a link
 * can lead straight to an item. The list and the catalog dialog use the same inventory query, and
 * inventoryItem has already replaced the nulls of most columns by the time rows arrive here.
 */
import { holdsWords } from '~/shared/ui/optionSearch'
import { useQuery } from '@tanstack/react-query'
import { Boxes, PackagePlus, Plus } from 'lucide-react'
import { useState } from 'react'
import { Link, useSearchParams } from 'react-router'
import { useStaffRights } from '~/modules/retail/services/useStaffRights'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FilterBar } from '~/shared/ui/FilterBar'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { NewItemDialog } from './NewItemDialog'
import { stockAddress, type InventoryItem } from './stock'
import { inventoryQuery } from './stockData'
import { StockItemSheet } from './StockItemSheet'
import { StockPage } from './StockPage'
import { TakeOverDialog } from './TakeOverDialog'
import { WideButton } from '~/modules/retail/services/WideButton'

type Opened = 'new' | 'catalogue'

/** What the venue counts, with what runs low. */
export function StockScreen() {
  // Held above both the header buttons and the list, because the header and the empty state can
  // each open the same two dialogs. Undefined means that none is open.
  const [opened, setOpened] = useState<Opened>()
  const close = () => setOpened(undefined)
  return (
    <StockPage actions={(venue) => <StockActions venue={venue} onOpen={setOpened} />}>
      {(venue) => (
        <>
          <StockList key={venue.id} venue={venue} onOpen={setOpened} />
          {opened === 'new' && <NewItemDialog venue={venue} onClose={close} />}
          {opened === 'catalogue' && <TakeIntoStock venue={venue} onClose={close} />}
        </>
      )}
    </StockPage>
  )
}

/**
 * Reads the inventory under the same query key as StockList, so both share one cache entry. Until
 * data is there the list of known products is empty. Items without a catalog product contribute
 * null, which matches no product id.
 */
function TakeIntoStock(props: { venue: Venue; onClose: () => void }) {
  const { data: counted = [] } = useQuery(inventoryQuery(props.venue))
  return <TakeOverDialog isCounted known={counted.map(({ productId }) => productId)} {...props} />
}

type Opens = { venue: Venue; onOpen: (dialog: Opened) => void }

function StockActions({ venue, onOpen }: Opens) {
  const { t } = useTranslation('shop')
  // The hook runs on each render before the early return, so the order of hooks stays the same
  // whether or not the right is held.
  if (!useStaffRights(venue).may('stock_edit')) return null
  return (
    <>
      <WideButton
        icon={PackagePlus}
        label={t('takeOver.open', 'From the catalog')}
        onClick={() => onOpen('catalogue')}
      />
      <Button variant="primary" icon={Plus} onClick={() => onOpen('new')}>
        {t('newItem.title', 'New item')}
      </Button>
    </>
  )
}

/**
 * StockList reads this id back from the query string, so following the link is what opens the
 * sheet.
 */
const addressOf = ({ id }: InventoryItem) => `${stockAddress}?item=${id}`

function StockList({ venue, onOpen }: Opens) {
  const { t, i18n } = useTranslation('shop')
  const [params, setParams] = useSearchParams()
  const [search, setSearch] = useState('')
  const query = useQuery(inventoryQuery(venue))
  const mayEdit = useStaffRights(venue).may('stock_edit')
  const columns = useStockColumns(venue)
  // Looked up in the full data rather than in the filtered rows, so the sheet stays open when the
  // search hides its item. An id that is not in the list gives undefined, and no sheet is shown.
  const opened = query.data?.find(({ id }) => id === params.get('item'))
  // Anything but 'low' in the address counts as 'all', including a missing or mistyped value.
  const show = params.get('show') === 'low' ? 'low' : 'all'
  // Rewrites the whole query string without the item, which makes opened undefined and takes the
  // sheet away: 'show=low&item=mug' becomes 'show=low'. Replacing the history entry keeps the back
  // button from opening the sheet again through this step.
  const close = () => setParams(show === 'low' ? { show } : {}, { replace: true })
  return (
    <QueryView
      query={query}
      errorTitle={t('failed', 'The stock could not be loaded')}
      empty={
        <EmptyState
          icon={Boxes}
          title={t('empty', 'Nothing is counted yet')}
          text={t(
            'emptyText',
            'Add what you sell by the piece. Each sale is then subtracted, and you see what runs low',
          )}
          actions={
            mayEdit && (
              <>
                <Button onClick={() => onOpen('catalogue')}>{t('takeOver.open', 'From the catalog')}</Button>
                <Button variant="primary" onClick={() => onOpen('new')}>
                  {t('newItem.title', 'New item')}
                </Button>
              </>
            )
          }
        />
      }
    >
      {(items) => {
        // Taken from all items before the search applies, so the number on the filter does not
        // change while somebody types.
        const low = items.filter(({ isLow }) => isLow)
        // Serves only to pick the message for an empty result: with blank search text and the low
        // filter on, nothing runs low, otherwise nothing matches.
        const words = search.trim().toLowerCase()
        // Name and SKU are joined into one text, so the search can find an item by either. An item
        // without a SKU has an empty string here, never the word 'null'.
        const shown = (show === 'low' ? low : items).filter(({ name, sku }) => holdsWords(`${name} ${sku}`, search))
        return (
          <>
            <FilterBar>
              <span className="w-44 sm:w-60">
                <SearchField label={t('search', 'Search the stock')} value={search} onChange={setSearch} size="sm" />
              </span>
              <SegmentedRadioGroup
                hideLabel
                size="sm"
                label={t('show', 'Show')}
                value={show}
                onChange={(next) => setParams(next === 'low' ? { show: next } : {}, { replace: true })}
                options={[
                  { value: 'all', label: t('all', 'All') },
                  { value: 'low', label: t('lowCount', 'Running low ({{count}})', { count: low.length }) },
                ]}
              />
            </FilterBar>
            {shown.length === 0 ? (
              <EmptyState
                title={show === 'low' && !words ? t('noneLow', 'Nothing runs low') : t('noneFound', 'Nothing matches')}
              />
            ) : (
              <DataTable
                label={t('nav:stock', 'Stock')}
                rows={shown}
                columns={columns}
                nameOf={({ name }) => name}
                openId={opened?.id}
                listRow={(item) => ({
                  href: addressOf(item),
                  title: item.name,
                  end: item.current_stock.toLocaleString(i18n.language),
                  detail: item.sku || t('warnFrom', 'Warns at {{count}}', { count: item.min_stock_level }),
                  badge: <StockState item={item} />,
                })}
              />
            )}
            {opened && <StockItemSheet key={opened.id} venue={venue} item={opened} onClose={close} />}
          </>
        )
      }}
    </QueryView>
  )
}

function StockState({ item }: { item: InventoryItem }) {
  const { t } = useTranslation('shop')
  // A missing price comes before low stock: an item that is both shows just the price badge. One
  // that is priced and not low gets no badge at all.
  if (!item.isPriced) return <StatusBadge status="priceless" label={t('noPrice', 'No price yet')} variant="neutral" />
  if (!item.isLow) return null
  return <StatusBadge status="low" label={t('low', 'Running low')} variant="orange" />
}

/**
 * The columns depend on the venue for its currency and on the language for numbers and labels, so
 * they are built anew on each render.
 */
function useStockColumns(venue: Venue): TableColumn<InventoryItem>[] {
  const { t, i18n } = useTranslation('shop')
  const count = (value: number) => value.toLocaleString(i18n.language)
  return [
    {
      id: 'name',
      label: t('name', 'Name'),
      width: 220,
      grow: 2,
      stays: true,
      cell: (item) => (
        <Link to={addressOf(item)} className="truncate font-medium">
          {item.name}
        </Link>
      ),
    },
    { id: 'state', label: t('state', 'Status'), width: 140, cell: (item) => <StockState item={item} /> },
    { id: 'sku', label: t('sku', 'SKU'), width: 120, cell: (item) => item.sku || '—' },
    {
      id: 'cost',
      label: t('cost', 'Cost'),
      width: 110,
      isEnd: true,
      // A cost that was never entered has become 0 in inventoryItem, so 0 and unknown both appear
      // as a dash.
      cell: (item) => (item.cost_per_unit ? writeExactly(item.cost_per_unit, venue.currency, i18n.language) : '—'),
    },
    {
      id: 'low',
      label: t('threshold', 'Warn at'),
      width: 90,
      isEnd: true,
      // An item stored with no threshold, or with 0, shows 5 here, since inventoryItem puts that
      // in its place.
      cell: (item) => count(item.min_stock_level),
    },
    {
      id: 'stock',
      label: t('inStock', 'In stock'),
      width: 100,
      isEnd: true,
      stays: true,
      cell: (item) => <span className="font-medium">{count(item.current_stock)}</span>,
    },
  ]
}
