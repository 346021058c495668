/*
 * Shows the menu of one venue as category tabs over a searchable table, and opens the sheet and
 * dialogs that change it. The buttons of the page and the table meet in the address: its category
 * parameter holds the chosen tab and its item parameter the opened sheet, so writing the address
 * is enough to open an item. VenueMenu loads the menu and hands it to MenuTable, which filters it
 * and draws the rows. A menu without items gives way to EmptyMenu, which fills it from another
 * venue or with examples and then refreshes the tables it wrote to.
 */
import { holdsWords } from '~/shared/ui/optionSearch'
import { writePercent } from '~/packages/core/languages/writePercent'
import { comma } from '~/packages/core/languages/comma'
import { exampleWords } from '~/modules/retail/services/exampleWords'
import { useMutation, useQueries, useQuery, useQueryClient } from '@tanstack/react-query'
import { FolderPlus, PackagePlus, Pencil, Plus, UtensilsCrossed } from 'lucide-react'
import { Suspense, useState } from 'react'
import { Link, useSearchParams } from 'react-router'
import { SignedImage } from '~/modules/retail/services/SignedImage'
import { useCurrentVenue } from '~/modules/retail/services/useCurrentVenue'
import { useStaffRights } from '~/modules/retail/services/useStaffRights'
import { VenuePage } from '~/modules/retail/services/VenuePage'
import { menuAddress, type Venue } from '~/modules/retail/services/venue'
import { menuQuery, type Menu, type MenuItem } from '~/modules/retail/services/venuesData'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { Button } from '~/shared/ui/Button'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Tabs } from '~/shared/ui/Tabs'
import { WideButton } from '~/modules/retail/services/WideButton'
import { CategoryDialog } from './CategoryDialog'
import { copyMenu } from './copyMenu'
import { ExportMenu } from './ExportMenu'
import { ItemSheet } from './ItemSheet'
import { useUsualTax } from './useUsualTax'

/**
 * The import stands inside a function, so the code of the dialog is not part of what this screen
 * loads first. The Suspense in FromCatalogue covers the wait for it.
 */
const TakeOverDialog = lazyWithRetry(() =>
  import('~/modules/retail/stock/TakeOverDialog').then((file) => file.TakeOverDialog),
)

/**
 * Stands in the item parameter where an id would be. No item is found under it, so the sheet gets
 * item undefined and begins a new one.
 */
const newItem = 'new'

/** Categories and items of a venue, with all that the counter and the guests' menu show of them. */
export function MenuScreen() {
  const { t } = useTranslation('retail')
  return (
    <VenuePage
      title={t('menu.title', 'Menu')}
      ground="sheet"
      scrolls={false}
      actions={(venue) => (
        <>
          <ExportMenu venue={venue} />
          <FromCatalogue venue={venue} />
          <NewItem venue={venue} />
        </>
      )}
    >
      {(venue) => <VenueMenu key={venue.id} venue={venue} />}
    </VenuePage>
  )
}

/**
 * Opens the dialog that takes products over from the catalogue. It needs the loaded menu as well
 * as the click, because the dialog is told which product ids the menu already has; until the menu
 * is there, a click is remembered in isOpen and the dialog follows.
 */
function FromCatalogue({ venue }: { venue: Venue }) {
  const { t } = useTranslation('shop')
  const [isOpen, setOpen] = useState(false)
  const { data: menu } = useQuery(menuQuery(venue.workspace_id, venue.id))
  // Read before the condition below on purpose: a hook called after the || there would be skipped
  // whenever the first half decides, and React needs the same hooks on every render.
  const mayEdit = useStaffRights(venue).may('price_override')
  // Only who reads the catalogue can choose there.
  if (!useModuleAccess().canAccess('sales') || !mayEdit) return null
  return (
    <>
      <WideButton icon={PackagePlus} label={t('takeOver.open', 'From the catalog')} onClick={() => setOpen(true)} />
      <Suspense>
        {isOpen && menu && (
          <TakeOverDialog
            venue={venue}
            known={menu.items.map(({ product_id }) => product_id)}
            onClose={() => setOpen(false)}
          />
        )}
      </Suspense>
    </>
  )
}

function NewItem({ venue }: { venue: Venue }) {
  const { t } = useTranslation('retail')
  const [params, setParams] = useSearchParams()
  if (!useStaffRights(venue).may('price_override')) return null
  // The present parameters are spread first, so the chosen category survives: ?category=a becomes
  // ?category=a&item=new. MenuTable reads this and opens the sheet. With replace, no step is added
  // to the browser's history.
  return (
    <Button
      variant="primary"
      icon={Plus}
      onClick={() => setParams({ ...Object.fromEntries(params), item: newItem }, { replace: true })}
    >
      {t('menu.new', 'New item')}
    </Button>
  )
}

function VenueMenu({ venue }: { venue: Venue }) {
  const { t } = useTranslation('retail')
  const query = useQuery(menuQuery(venue.workspace_id, venue.id))
  return (
    <QueryView query={query} errorTitle={t('menuFailed', 'The menu could not be loaded')}>
      {(menu) => <MenuTable venue={venue} menu={menu} />}
    </QueryView>
  )
}

/**
 * What is chosen lives in two places. The category and the opened item are read from the address
 * on each render, so links and reloads keep them; the search and the category dialog are local
 * state and go when the component does, as on a change of venue, which is the key of VenueMenu.
 */
function MenuTable({ venue, menu }: { venue: Venue; menu: Menu }) {
  const { t, i18n } = useTranslation('retail')
  const usualTax = useUsualTax(venue)
  const [params, setParams] = useSearchParams()
  const [search, setSearch] = useState('')
  // Undefined means that no dialog is open. With 'category' the dialog gets the category of the
  // chosen tab, with 'new' it gets none.
  const [isEditing, setEditing] = useState<'category' | 'new'>()
  const mayEdit = useStaffRights(venue).may('price_override')
  // An id that is missing from the menu, such as that of a deleted category, gives undefined, and
  // the screen then behaves as under the tab for all.
  const category = menu.categories.find(({ id }) => id === params.get('category'))
  const opened = params.get('item')
  // Sought in the whole menu and not in the filtered rows, so an address opens its item even when
  // the search or the tab hides the row.
  const item = menu.items.find(({ id }) => id === opened)
  // Under category a, item b gets ?category=a&item=b. Without a category the spread adds nothing
  // and only the item is written.
  const addressOf = (id: string) =>
    `${menuAddress}?${new URLSearchParams({ ...(category && { category: category.id }), item: id })}`
  // Writes the parameters anew instead of removing one: the category stays, the item goes, and so
  // does whatever else stood there.
  const close = () => setParams(category ? { category: category.id } : {}, { replace: true })
  // Tab and search must both fit. A missing SKU becomes empty text, since the template would
  // otherwise write the word "null" and the search would find it.
  const shown = menu.items.filter(
    ({ category_id, name, sku }) =>
      (!category || category_id === category.id) && holdsWords(`${name} ${sku ?? ''}`, search),
  )
  const columns = useMenuColumns(menu, venue, addressOf)
  // The sheet is keyed by the item parameter, so going from one item to another mounts a fresh one
  // rather than keeping the state of the first. An unknown id opens no sheet. The places given to
  // the sheet and the dialog count the whole menu, not the rows shown: with 12 items, a new one
  // gets place 12.
  return (
    <>
      <div className="flex items-end gap-1 border-b px-4 md:px-6 [&_[role=tablist]]:border-b-0">
        <div className="min-w-0 flex-1">
          <Tabs
            label={t('categories', 'Categories')}
            value={category?.id ?? ''}
            onChange={(id) => setParams(id ? { category: id } : {}, { replace: true })}
            tabs={[
              { value: '', label: t('all', 'All'), count: menu.items.length },
              ...menu.categories.map(({ id, name }) => ({ value: id, label: name })),
            ]}
          />
        </div>
        <span className="flex h-10 items-center">
          {mayEdit && category && (
            <IconButton
              icon={Pencil}
              label={t('menu.editCategory', 'Edit category')}
              onClick={() => setEditing('category')}
            />
          )}
          {mayEdit && (
            <IconButton
              icon={FolderPlus}
              label={t('menu.newCategory', 'New category')}
              onClick={() => setEditing('new')}
            />
          )}
        </span>
      </div>
      {menu.items.length === 0 ? (
        <EmptyMenu venue={venue} />
      ) : (
        <>
          <div className="flex h-11 shrink-0 items-center px-4 md:px-6">
            <div className="w-60">
              <SearchField label={t('menu.search', 'Search the menu')} value={search} onChange={setSearch} size="sm" />
            </div>
          </div>
          {shown.length === 0 ? (
            <EmptyState title={t('noneFound', 'Nothing matches')} />
          ) : (
            <DataTable
              label={t('menu.title', 'Menu')}
              rows={shown}
              columns={columns}
              nameOf={({ name }) => name}
              openId={item?.id}
              listRow={(row) => ({
                href: addressOf(row.id),
                title: row.name,
                end:
                  row.price === null
                    ? t('menu.noPrice', 'No price yet')
                    : writeExactly(row.price, venue.currency, i18n.language),
                detail: menu.categories.find(({ id }) => id === row.category_id)?.name,
                badge: !row.is_available && <SoldOut />,
              })}
            />
          )}
        </>
      )}
      {mayEdit && (item || opened === newItem) && (
        <ItemSheet
          key={opened}
          venue={venue}
          categories={menu.categories}
          item={item}
          category={category?.id ?? ''}
          usualTax={usualTax}
          place={menu.items.length}
          onClose={close}
        />
      )}
      {isEditing && (
        <CategoryDialog
          venue={venue}
          category={isEditing === 'category' ? category : undefined}
          place={menu.categories.length}
          onClose={() => setEditing(undefined)}
          onDeleted={() => setParams({}, { replace: true })}
        />
      )}
    </>
  )
}

function SoldOut() {
  const { t } = useTranslation('retail')
  return <StatusBadge status="inactive" label={t('soldOut', 'Sold out')} variant="neutral" />
}

/**
 * Builds the columns on each render from the menu and the language. It calls useTranslation, so it
 * has to be called as a hook, before any branch in MenuTable.
 */
function useMenuColumns(menu: Menu, venue: Venue, addressOf: (id: string) => string): TableColumn<MenuItem>[] {
  const { t, i18n } = useTranslation('retail')
  // A place that is switched off yields false, which the filter removes: counter on, online off
  // and tables on leave two words, not three.
  const places = ({ display_on_pos, display_on_web, display_on_qr }: MenuItem) =>
    [
      display_on_pos && t('menu.pos', 'Counter'),
      display_on_web && t('menu.web', 'Online'),
      display_on_qr && t('menu.qr', 'Tables'),
    ].filter(Boolean)
  return [
    {
      id: 'name',
      label: t('menu.name', 'Name'),
      width: 220,
      grow: 2,
      stays: true,
      cell: (item) => (
        <Link to={addressOf(item.id)} className="flex min-w-0 items-center gap-2.5 font-medium">
          <SignedImage imageUrl={item.image_url} alt="" className="size-7 shrink-0 rounded-sm" />
          <span className="truncate">{item.name}</span>
        </Link>
      ),
    },
    {
      id: 'category',
      label: t('menu.category', 'Category'),
      width: 130,
      // An item without a category, or with one that is not in the menu, gets the dash.
      cell: (item) => menu.categories.find(({ id }) => id === item.category_id)?.name ?? '—',
    },
    { id: 'sku', label: t('menu.sku', 'SKU'), width: 110, cell: (item) => item.sku ?? '—' },
    {
      id: 'where',
      label: t('menu.where', 'Where it is sold'),
      width: 180,
      // Sold out wins over the places. The || matters because joining no places gives empty text,
      // which ?? would let through as a blank cell.
      cell: (item) => (item.is_available ? places(item).join(comma()) || '—' : <SoldOut />),
    },
    {
      id: 'stock',
      label: t('menu.stock', 'In stock'),
      width: 90,
      isEnd: true,
      // The dash means not counted. A counted item without a number yet shows 0.
      cell: (item) => (item.stock_tracking ? (item.stock_quantity ?? 0).toLocaleString(i18n.language) : '—'),
    },
    {
      id: 'tax',
      label: t('menu.tax', 'Tax'),
      width: 70,
      isEnd: true,
      // Only null gets the dash; a rate of 0 is a real rate and is written.
      cell: (item) => (item.tax_rate === null ? '—' : writePercent(item.tax_rate, i18n.language)),
    },
    {
      id: 'price',
      label: t('menu.priceShort', 'Price'),
      width: 110,
      isEnd: true,
      stays: true,
      // Compared with null, so that a price of 0 is written as an amount and not taken for a
      // missing one.
      cell: (item) =>
        item.price === null ? (
          <span className="text-amber-text">{t('menu.noPrice', 'No price yet')}</span>
        ) : (
          <span className="font-medium">{writeExactly(item.price, venue.currency, i18n.language)}</span>
        ),
    },
  ]
}

/**
 * Offers up to two ways to fill the menu. It loads the menus of the other venues just to find one
 * worth copying, and the button for that appears once such a menu has arrived.
 */
function EmptyMenu({ venue }: { venue: Venue }) {
  const { t } = useTranslation('retail')
  const refresh = useTableRefresh()
  const queryClient = useQueryClient()
  const mayEdit = useStaffRights(venue).may('price_override')
  // Prices are copied as bare numbers, so only venues with the same currency qualify: 2.85 in one
  // currency would be a different price in another.
  const others = useCurrentVenue().venues.filter(({ id, currency }) => id !== venue.id && currency === venue.currency)
  const menus = useQueries({ queries: others.map((other) => menuQuery(other.workspace_id, other.id)) })
  // The results of useQueries stand in the order of others, so the same index joins a venue to its
  // menu. The first with at least one item is chosen; menus still loading, failed or empty are
  // passed over.
  const model = others.find((_, place) => menus[place]?.data?.items.length)
  const copy = useMutation({
    mutationFn: async (other: Venue) => {
      // Goes through the query cache, so a menu that still counts as fresh is not loaded again. If
      // loading or copying throws, the refresh below is skipped.
      await copyMenu(await queryClient.fetchQuery(menuQuery(other.workspace_id, other.id)), venue)
      // Awaited within the mutation, so the button keeps its loading state until the refresh is
      // through as well.
      await refresh('epos_menu_items', 'epos_menu_categories')
    },
  })
  const seed = useMutation({
    mutationFn: async () => {
      // The example words are translated here and sent along, so the items come in the language of
      // whoever clicks. throwOnError turns an error in the answer into a failed mutation.
      await backendClient.rpc('seed_menu', { p_venue_id: venue.id, p_words: exampleWords(t) }).throwOnError()
      await refresh('epos_menu_items')
    },
  })
  return (
    <EmptyState
      icon={UtensilsCrossed}
      title={t('menu.empty', 'Nothing on the menu yet')}
      text={t('menu.emptyText', 'Items appear at the counter as soon as they have a price')}
      actions={
        mayEdit && (
          <>
            {model && (
              <Button loading={copy.isPending} onClick={() => copy.mutate(model)}>
                {t('menu.copy', 'Copy the menu of {{name}}', { name: model.name })}
              </Button>
            )}
            <Button loading={seed.isPending} onClick={() => seed.mutate()}>
              {t('menu.example', 'Add an example menu')}
            </Button>
          </>
        )
      }
    />
  )
}
