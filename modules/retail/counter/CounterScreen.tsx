/*
 * Puts the counter together: header, products or payment, the sale with its foot, and the dialogs.
 * CounterScreen settles which venue is meant, and Counter runs the sale there with the state from
 * useCounter. What is shown follows from three things: whether the counter is open, whether a
 * payment is under way, and whether the screen is a phone. Search, category, the opened line and
 * the dialog are kept in Counter and handed down, and changes to the sale pass through `change`.
 */
import { useQuery } from '@tanstack/react-query'
import { ChevronUp } from 'lucide-react'
import { useCallback, useRef, useState, useEffect } from 'react'
import { BeginVenue } from '~/modules/retail/services/BeginVenue'
import { TouchButton } from '~/modules/retail/services/TouchButton'
import { useCurrentVenue } from '~/modules/retail/services/useCurrentVenue'
import { backOfficeTitle, counterAddress, type Venue } from '~/modules/retail/services/venue'
import { menuQuery, soldMenu, type SoldItem } from '~/modules/retail/services/venuesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useTheme } from '~/packages/core/theme/useTheme'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { CounterDialogs, type OpenedDialog } from './CounterDialogs'
import { CounterHeader, LeaveCounter } from './CounterHeader'
import { CustomerBar } from './CustomerBar'
import { scannedItem } from './findItems'
import { PaymentFoot } from './PaymentFoot'
import { PaymentPanel } from './PaymentPanel'
import { PinPad } from './PinPad'
import { Products } from './Products'
import { addItem, countItems, isEmpty, totalsOf } from '~/modules/retail/services/sale/sale'
import { SaleFoot } from './SaleFoot'
import { SaleLines } from './SaleLines'
import { useCounter } from './useCounter'
import '~/modules/retail/services/touch.css'

/** The counter of a venue, in a frame of its own. */
export function CounterScreen() {
  const { t } = useTranslation('retail')
  const title = backOfficeTitle(counterAddress)
  usePageTitle(t(title.key, title.english))
  // The frame of other pages follows light and dark by itself.
  useTheme()
  // Without a venue the query decides what is seen: its loading or error view, or BeginVenue once
  // it has answered. With one, its id is the key of Counter, so another venue mounts a new Counter
  // and no search, category or dialog is carried over.
  const { query, currentVenue, venues, choose } = useCurrentVenue()
  return (
    <div className="epos-counter relative flex h-[var(--editor-height,calc(100dvh-var(--inset-top,0px)-var(--inset-bottom,0px)))] flex-col bg-frame pt-[var(--page-inset-top)]">
      {currentVenue ? (
        <Counter key={currentVenue.id} venue={currentVenue} venues={venues} onVenue={choose} />
      ) : (
        <>
          <header className="on-ink epos-header flex shrink-0 items-center px-4 max-md:px-2">
            <LeaveCounter />
          </header>
          <main className="flex min-h-0 flex-1 flex-col overflow-y-auto rounded-t-lg bg-background p-4">
            <QueryView query={query}>{() => <BeginVenue />}</QueryView>
          </main>
        </>
      )}
    </div>
  )
}

function Counter({ venue, venues, onVenue }: { venue: Venue; venues: Venue[]; onVenue: (id: string) => void }) {
  const { t } = useTranslation('retail')
  const isPhone = useIsMobile()
  // `select` reshapes the menu for this screen only; the cached answer keeps its form for others
  // who use the same query.
  const menu = useQuery({ ...menuQuery(venue.workspace_id, venue.id), select: soldMenu })
  const counter = useCounter(venue)
  const { sale, paying, staff, change } = counter
  const [search, setSearch] = useState('')
  const [category, setCategory] = useState('')
  // The id of the item whose line stands open in the sale. Adding an item opens its line.
  const [opened, setOpened] = useState<string>()
  const [dialog, setDialog] = useState<OpenedDialog>()
  const { currency } = venue
  // A payment counts as begun as soon as `paying` is set, whatever it holds.
  const isPaying = paying !== undefined
  // What stood open belongs to whoever has left.
  if (!counter.isOpen && dialog) setDialog(undefined)

  // Of thousands of products only the tapped one is drawn anew: they keep the same function.
  const latest = useRef(change)
  // Without a list of dependencies this runs after every render, so the ref holds the newest
  // `change`. The `void` matters: otherwise the effect would return that function, and React would
  // call it as its clean-up.
  useEffect(() => void (latest.current = change))
  // The empty list keeps this function the same for as long as Counter lives. It may therefore
  // read nothing from a render directly and goes through the ref. As addItem gets the present
  // sale, two quick taps add two items.
  const add = useCallback((item: SoldItem) => {
    latest.current((now) => addItem(now, item))
    setOpened(item.id)
  }, [])
  // A match goes into the sale and empties the search. Without one, or before the menu has loaded,
  // the typed text stays and goes on filtering the products.
  const scan = (typed: string) => {
    const item = scannedItem(menu.data?.items ?? [], typed)
    if (!item) return
    add(item)
    setSearch('')
  }

  // One foot for all places that show it: the side panel, the sheet and the phone's lower edge. A
  // payment is taken back by its position, because two equal ones, say 10 and 10, could not be
  // told apart by their amount.
  const foot = paying ? (
    <PaymentFoot
      sale={sale}
      currency={currency}
      paying={paying}
      isBusy={counter.isClosing}
      problem={counter.problem}
      onTakeBack={(place) =>
        change((now) => ({ ...now, payments: now.payments.filter((_, index) => index !== place) }))
      }
      onNext={counter.takePayment}
    />
  ) : (
    <SaleFoot
      sale={sale}
      venue={venue}
      finished={counter.finished}
      onPark={() => setDialog('park')}
      onPay={() => {
        // On a phone this button can sit in the sale sheet, which would otherwise stay open over
        // the payment panel.
        setDialog(undefined)
        counter.beginPaying()
      }}
    />
  )
  // Made here once because the side panel and the phone's sheet show the same lines.
  const lines = (
    <SaleContent counter={counter} items={menu.data?.items} opened={opened} onOpen={setOpened} onDialog={setDialog} />
  )

  // While the counter is not open, the main part holds nothing but the PinPad. Once it is, a phone
  // shows the foot alone during and right after a payment, and otherwise a bar with the number of
  // items and the pay button; wider screens show lines and foot side by side with the products.
  // Opening the drawer is permitted at any time, while the other overrides need a sale with
  // something in it that is not being paid.
  return (
    <>
      <CounterHeader
        venue={venue}
        venues={venues}
        onVenue={onVenue}
        search={search}
        onSearch={setSearch}
        onScan={scan}
        parked={counter.parked.length}
        waiting={counter.waiting}
        onParked={() => setDialog('parked')}
        mayOverride={(action) => action === 'open_drawer' || (!isPaying && !isEmpty(sale))}
        onOverride={setDialog}
        operator={staff.operator?.name}
        isLocked={!counter.isOpen}
        isPaying={isPaying}
        onLock={staff.clearOperator}
      />
      <main className="relative flex min-h-0 flex-1 overflow-hidden rounded-t-lg bg-card max-md:flex-col">
        {!counter.isOpen ? null : paying ? (
          <PaymentPanel
            paying={paying}
            onChange={counter.setPaying}
            due={totalsOf(sale, currency).due}
            currency={currency}
            isBusy={counter.isClosing}
            onBack={counter.backToSale}
          />
        ) : (
          <QueryView query={menu} errorTitle={t('menuFailed', 'The menu could not be loaded')}>
            {(data) => (
              <Products menu={data} {...{ currency, sale, search, category }} onCategory={setCategory} onAdd={add} />
            )}
          </QueryView>
        )}
        {!counter.isOpen ? null : isPhone ? (
          paying || counter.finished ? (
            <aside aria-label={t('sale', 'Sale')}>{foot}</aside>
          ) : (
            <div className="safe-area-bottom flex shrink-0 gap-2 border-t px-4 pt-4">
              <button
                type="button"
                onClick={() => setDialog('sale')}
                className="epos-button flex items-center gap-2 px-2 text-base font-medium"
              >
                <ChevronUp size={18} aria-hidden />
                {t('items', '{{count}} items', { count: countItems(sale), defaultValue_one: '{{count}} item' })}
              </button>
              <PayButton venue={venue} counter={counter} />
            </div>
          )
        ) : (
          <aside aria-label={t('sale', 'Sale')} className="flex w-panel shrink-0 flex-col border-s bg-card">
            {lines}
            {foot}
          </aside>
        )}
        {!counter.isOpen && (
          <PinPad
            isVerifying={staff.isVerifying}
            error={staff.pinError}
            onPin={staff.verifyPIN}
            onTyped={staff.clearError}
            onGoOn={counter.goOnWithoutPin}
          />
        )}
      </main>
      {dialog === 'sale' && (
        <Sheet title={t('sale', 'Sale')} side="bottom" onClose={() => setDialog(undefined)}>
          {lines}
          {foot}
        </Sheet>
      )}
      <CounterDialogs dialog={dialog} counter={counter} menu={menu.data} onDialog={setDialog} />
    </>
  )
}

type SaleContentProps = {
  counter: ReturnType<typeof useCounter>
  /**
   * Undefined until the menu has loaded; SaleContent then works with an empty list, so the lines
   * of the sale can already be drawn.
   */
  items: SoldItem[] | undefined
  opened: string | undefined
  /**
   * Undefined closes the line that stands open.
   */
  onOpen: (itemId: string | undefined) => void
  onDialog: (dialog: OpenedDialog) => void
}

/** Who buys, and what. */
function SaleContent({ counter, items = [], opened, onOpen, onDialog }: SaleContentProps) {
  // During a payment SaleLines gets no `onChange`, so the lines cannot be altered under an amount
  // that is already being paid.
  const { sale, paying, change } = counter
  const { currency } = counter.counter.venue
  return (
    <>
      <CustomerBar
        sale={sale}
        currency={currency}
        isPaying={paying !== undefined}
        onCustomer={() => onDialog('customer')}
        onPoints={() => onDialog('points')}
      />
      <SaleLines
        sale={sale}
        items={items}
        currency={currency}
        opened={opened}
        onOpen={onOpen}
        onChange={paying ? undefined : change}
      />
    </>
  )
}

/**
 * Used on phones while the foot is out of sight in the sheet. It starts the payment directly,
 * without a sheet to close first.
 */
function PayButton({ venue, counter }: { venue: Venue; counter: ReturnType<typeof useCounter> }) {
  const { t, i18n } = useTranslation('retail')
  // This is the whole total of the sale, whereas the payment panel is given `due`.
  const { total } = totalsOf(counter.sale, venue.currency)
  // The sum is written in the person's language and the venue's currency. It is shown only when
  // the sale has items; an empty one gets the plain word on a disabled button.
  const sum = writeExactly(total, venue.currency, i18n.language)
  return (
    <TouchButton isLarge isWide variant="primary" disabled={isEmpty(counter.sale)} onClick={counter.beginPaying}>
      <span className="tnum">{isEmpty(counter.sale) ? t('pay', 'Pay') : t('paySum', 'Pay {{sum}}', { sum })}</span>
    </TouchButton>
  )
}
