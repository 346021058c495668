/*
 * Puts the menu of a venue together: it works out the present prices and whether orders are taken,
 * filters and groups the dishes, and draws them with the running order. Quantities come from the
 * cart passed in, go through pricesAt, and return as prices, lines and a subtotal. DishRow and
 * DishSheet both change them through setQuantity, which leads to a new draw with new sums. A
 * single flag, isClosed, switches off all ways to order at once, while the menu stays readable.
 */
import { Suspense, useState } from 'react'
import { ChevronRight, Percent, TrendingUp } from 'lucide-react'
import { GuestFoot, mainButton } from '~/modules/retail/services/guests/GuestFoot'
import { GuestFrame, VenueSign } from '~/modules/retail/services/guests/GuestFrame'
import { goTo } from '~/modules/retail/services/guests/useGuestPath'
import { suits } from '~/modules/retail/services/diet'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { openingState } from '~/packages/core/ordering/openingHours'
import { classes } from '~/shared/ui/classes'
import { writeExactly } from '~/shared/ui/money'
import { checkoutAddressOf, embedHere, trackAddressOf } from './addresses'
import { OrderBeside } from './OrderBeside'
import { CategoryTabs, sectionId } from './CategoryTabs'
import { DietaryFilter, useDietaryFilter } from './DietaryFilter'
import { DishRow } from './DishRow'
import { orderTypesOf, pricesAt, type OpenedMenu } from './orderingData'
import { TableMark } from './TableMark'
import { useOpeningWords } from './useOpeningWords'
import { lastOrderOf, type GuestCart } from './useCart'
import { useVenueNow } from './useVenueNow'

/** Comes when a dish is first looked at. */
const DishSheet = lazyPart(() => import('./DishSheet').then((file) => file.DishSheet))

const link = 'flex min-h-11 items-center gap-1 px-5 text-sm font-medium text-primary-text'

/** What a guest can order here and now. */
export function MenuPage({ menu, cart: { cart, setQuantity } }: { menu: OpenedMenu; cart: GuestCart }) {
  const { t, i18n } = useTranslation('guests')
  const [filter, setFilter] = useDietaryFilter()
  // The id is kept rather than the dish, so an open sheet shows the dish as the latest menu has
  // it. If the dish is no longer there, opened is undefined and the sheet goes away.
  const [openedId, setOpenedId] = useState<string>()
  const opened = menu.items.find(({ id }) => id === openedId)
  // One moment serves both prices and opening hours, so the two cannot disagree within a draw.
  const now = useVenueNow(menu.ahead)
  const prices = pricesAt(menu, now, cart.quantities)
  const { isOpen } = openingState(menu.opening_hours, now, menu.zone)
  // At some places guests order at their tables only.
  const isOnlyAtTables = orderTypesOf(menu).length === 0
  const embed = embedHere()
  // Any one of the four is enough to stop ordering. The comparison with false matters: without an
  // embed, or with showCart left out, the value is undefined and ordering stays possible.
  const isClosed = !isOpen || !menu.is_open || isOnlyAtTables || embed?.showCart === false
  const last = lastOrderOf(menu.slug)
  // One that has gone since leaves the whole menu.
  const only = menu.items.find(({ category_id }) => category_id && category_id === embed?.category)?.category_id
  // A dish must pass the diets and allergens and, if the embed names a category, belong to it.
  // That category is looked up among the dishes, so one without a dish counts as gone and leaves
  // only undefined, which lets all categories through.
  const dishes = menu.items.filter(
    (dish) => suits(dish, filter.diets, filter.allergens) && (!only || dish.category_id === only),
  )
  // Takes in dishes whose category_id is null. Beside real categories it is called "More"; when
  // the venue has none, it holds the whole menu and is called "Menu".
  const other = { id: 'other', name: menu.categories.length > 0 ? t('other', 'More') : t('allDishes', 'Menu') }
  // Other comes last. Sections that the filter has emptied are dropped, so neither a tab nor a
  // heading leads to nothing. For example, with two categories and no loose dishes, two sections
  // remain, and one if the filter hides all dishes of the other.
  const sections = [...menu.categories, other]
    .map((section) => ({
      ...section,
      dishes: dishes.filter(({ category_id }) => (category_id ?? other.id) === section.id),
    }))
    .filter((section) => section.dishes.length > 0)

  // False while nothing is chosen or ordering is closed. The same element is used twice below,
  // beside the menu within OrderBeside and in the foot, so both show the same count and subtotal.
  const order = prices.count > 0 && !isClosed && (
    <button type="button" onClick={() => goTo(checkoutAddressOf(menu))} className={mainButton}>
      <span className="flex-1 text-start">{t('viewOrder', 'View order')}</span>
      <span className="tnum text-base font-normal">
        {t('items', '{{count}} items', { count: prices.count, defaultValue_one: '{{count}} item' })}
      </span>
      <span className="tnum font-semibold">{writeExactly(prices.subtotal, menu.currency, i18n.language)}</span>
    </button>
  )

  // The category tabs are left out when the embed shows one category only. When no section is
  // left, the words depend on whether the menu has dishes at all: a filter can be removed, an
  // empty menu cannot be helped. The sheet is mounted only while a dish is opened, and its
  // Suspense has no fallback, so nothing appears while its code loads. Its onAdd is undefined when
  // closed or when 0 are left, which hides the button there.
  return (
    <GuestFrame
      venue={menu}
      hasHeader={false}
      isWide={embed !== undefined}
      beside={
        !isClosed && (
          <OrderBeside lines={prices.lines} currency={menu.currency}>
            {order}
          </OrderBeside>
        )
      }
    >
      <Cover menu={menu} hasPicture={!embed} />
      <main className="flex flex-1 flex-col">
        <Offers prices={prices} />
        {isOnlyAtTables && menu.settings.takes_table_orders !== false && (
          <p className="px-5 py-1 text-sm text-muted-foreground">
            {t('scanToOrder', 'To order, scan the code on your table.')}
          </p>
        )}
        {last && (
          <a href={trackAddressOf(menu.slug, last)} className={link}>
            {t('lastOrder', 'See your last order')}
            <ChevronRight size={16} className="rtl:-scale-x-100" aria-hidden />
          </a>
        )}
        {!only && <CategoryTabs sections={sections} />}
        <DietaryFilter filter={filter} onChange={setFilter} />
        {sections.length === 0 && (
          <p className="px-5 py-10 text-center text-muted-foreground">
            {menu.items.length > 0
              ? t('noneSuits', 'Nothing on the menu matches. Remove a filter to see more.')
              : t('emptyMenu', 'There is nothing on the menu yet.')}
          </p>
        )}
        {sections.map(({ id, name, dishes: own }) => (
          <section key={id} id={sectionId(id)} aria-label={name} className="scroll-mt-12">
            <h2 className="heading px-5 pt-5 pb-1 text-xl">{name}</h2>
            <ul className={embed?.layout === 'grid' ? 'sm:grid sm:grid-cols-2' : undefined}>
              {own.map((dish) => (
                <DishRow
                  key={dish.id}
                  dish={dish}
                  price={prices.priceOf(dish.price)}
                  currency={menu.currency}
                  quantity={cart.quantities[dish.id] ?? 0}
                  isClosed={isClosed}
                  onChange={setQuantity}
                  onOpen={setOpenedId}
                />
              ))}
            </ul>
          </section>
        ))}
      </main>
      {order && <GuestFoot isBeside>{order}</GuestFoot>}
      {opened && (
        <Suspense>
          <DishSheet
            dish={opened}
            price={prices.priceOf(opened.price)}
            currency={menu.currency}
            onClose={() => setOpenedId(undefined)}
            onAdd={
              isClosed || opened.left === 0
                ? undefined
                : () => setQuantity(opened.id, (cart.quantities[opened.id] ?? 0) + 1)
            }
          />
        </Suspense>
      )}
    </GuestFrame>
  )
}

/** Other websites have pictures of their own. */
function Cover({ menu, hasPicture }: { menu: OpenedMenu; hasPicture: boolean }) {
  const { t } = useTranslation('guests')
  const words = useOpeningWords(menu)
  const { cover_image_url: cover, secondary_color: ground } = menu.settings
  // There are three cases at the top: nothing for an embed, the cover picture if there is one, and
  // otherwise a plain band. The band takes the venue's colour only if it is "#" with six hex
  // digits, so "#1a2b3c" is used, while "#abc" or a colour name falls back to the colour of the
  // class.
  return (
    <header>
      {!hasPicture ? null : cover ? (
        <img src={cover} alt="" className="h-33 w-full bg-muted object-cover sm:h-48" />
      ) : (
        <div
          className="flex h-20 items-end bg-primary-soft px-5"
          style={ground && /^#[\da-f]{6}$/i.test(ground) ? { backgroundColor: ground } : undefined}
        />
      )}
      <div className="px-5 pt-4 pb-2">
        <div className="flex items-center gap-3">
          {menu.settings.logo_url && <VenueSign venue={menu} size={36} />}
          <h1 className="heading min-w-0 flex-1 text-2xl wrap-anywhere">{menu.name}</h1>
          {menu.table && <TableMark name={menu.table.name} />}
        </div>
        <p className="mt-1 flex items-center gap-2 text-muted-foreground">
          <span className={classes('size-2 shrink-0 rounded-full', words.isOpen ? 'bg-green' : 'bg-amber')} />
          {words.text}
        </p>
        {!menu.is_open && (
          <p className="mt-2 text-sm text-amber-text">
            {t('preview', 'Only your team sees this page until the store is open.')}
          </p>
        )}
      </div>
    </header>
  )
}

/** What makes everything cheaper or dearer at the moment, before anything is chosen. */
function Offers({ prices: { peak, offer } }: { prices: ReturnType<typeof pricesAt> }) {
  const { t, i18n } = useTranslation('guests')
  // The style "percent" multiplies by 100, hence the division first: 12.5 becomes 0.125 and reads
  // "12.5%" in English. At most one decimal is kept, so 33.33 reads "33.3%".
  const share = (percent: number) =>
    (percent / 100).toLocaleString(i18n.language, { style: 'percent', maximumFractionDigits: 1 })
  const line = 'flex items-center gap-2 px-5 py-1 text-sm'
  // Offer and peak do not exclude each other. Both lines show if both hold, and neither takes up
  // room if neither does.
  return (
    <>
      {offer && (
        <p className={classes(line, 'text-green-text')}>
          <Percent size={16} aria-hidden />
          {t('offer', '{{name}}: {{percent}} off your order', { name: offer.name, percent: share(offer.percent) })}
        </p>
      )}
      {peak && (
        <p className={classes(line, 'text-muted-foreground')}>
          <TrendingUp size={16} aria-hidden />
          {t('peak', '{{name}}: prices are {{percent}} higher now', { name: peak.name, percent: share(peak.percent) })}
        </p>
      )}
    </>
  )
}
