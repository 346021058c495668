/*
 * Draws the bar over the counter: the way out, the choice of venue, the search field, notices
 * about the connection, the parked sales, the overrides and the lock. It keeps no state of its
 * own; the search text and the opened dialog live in the parent and are changed through callbacks.
 * A listener on the window leads stray key presses into the search field, so a scanner works
 * without a tap on it first. Locking and paying each switch off part of the bar.
 */
import { ChevronDown, Ellipsis, Lock, ScanBarcode } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, type KeyboardEvent as KeyPress } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOnline } from '~/packages/core/offline/useOnline'
import { usePendingChanges } from '~/packages/core/offline/usePendingChanges'
import { tillAddress, type Venue } from '~/modules/retail/services/venue'
import { firstNameIn } from '~/packages/core/people/spokenName'
import { AppLogoMark } from '~/shared/ui/AppLogoMark'
import { Avatar } from '~/shared/ui/Avatar'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { isTyping } from '~/shared/ui/useShortcut'
import { overrideWords, type OverrideActionName } from '~/modules/retail/services/overrides'

/**
 * The parent decides what may be done and this component only shows it.
 */
type Props = {
  venue: Venue
  venues: Venue[]
  onVenue: (id: string) => void
  /**
   * The field shows this text and reports each change through `onSearch`, so the parent can filter
   * by it and empty it after a scan.
   */
  search: string
  onSearch: (typed: string) => void
  /** Enter, with which scanners end, too. */
  onScan: (typed: string) => void
  parked: number
  /**
   * Changes not yet sent. Zero hides the amber notice only while there is a connection: offline it
   * stays and just says so.
   */
  waiting: number
  onParked: () => void
  /** Undefined where there is nothing to do it with. */
  mayOverride: (action: OverrideActionName) => boolean
  onOverride: (action: OverrideActionName) => void
  /**
   * Undefined when nobody has signed in by name, and then the lock button is left out.
   */
  operator: string | undefined
  /** Nobody has taken the counter yet. */
  isLocked: boolean
  /** What is being paid stays as it is. */
  isPaying: boolean
  onLock: () => void
}

const control = 'epos-button flex shrink-0 items-center gap-2 rounded-md px-3 text-base font-medium hover:bg-hover'

export function CounterHeader(props: Props) {
  const { venue, venues, search, onSearch, onScan, parked, waiting, operator } = props
  // Search and parked sales rest in both cases. The overrides look at `isLocked` and `mayOverride`
  // instead, so one that the parent permits can still be used during a payment.
  const isResting = props.isLocked || props.isPaying
  const { t } = useTranslation('retail')
  const isOnline = useOnline()
  // Changes that were not accepted get a red notice of their own, which leads to the offline
  // settings. It appears whether or not there is a connection.
  const { refused } = usePendingChanges()
  const field = useRef<HTMLInputElement>(null)
  // A scanner types like a keyboard, wherever the focus is.
  const catchKeys = useEffectEvent((event: KeyboardEvent) => {
    // Keys are left alone while somebody types elsewhere, and while a modal dialog, a menu or a
    // keypad is open. An overlay that carries none of these marks would lose its keys to the
    // search.
    const isFree =
      !isTyping(event.target) && !document.querySelector('[aria-modal="true"], [role="menu"], [data-keypad]')
    // Printable keys have a name of one character: '7' passes, 'Enter' and 'Shift' do not. Space
    // is left out because it presses the focused button, and the modifier keys because they belong
    // to shortcuts. The focus moves during keydown, before the character is written, so the first
    // one lands in the field too. While the label is inert the field cannot take the focus.
    if (isFree && event.key.length === 1 && event.key !== ' ' && !event.ctrlKey && !event.metaKey && !event.altKey) {
      field.current?.focus()
    }
  })
  // An effect event does not belong among the dependencies, so the listener is added once and
  // removed when the header goes.
  useEffect(() => {
    window.addEventListener('keydown', catchKeys)
    return () => window.removeEventListener('keydown', catchKeys)
  }, [])
  // Enter hands over what stands in the field at that moment. It does not empty the field: the
  // receiver does so when the code was found, and a text without a match stays as a search.
  const press = (event: KeyPress<HTMLInputElement>) => {
    if (event.key === 'Escape') onSearch('')
    if (event.key === 'Enter') onScan(event.currentTarget.value)
  }
  // The order here is the order in the menu.
  const actions: OverrideActionName[] = ['comp', 'price_override', 'void', 'open_drawer']
  return (
    <header className="on-ink epos-header flex shrink-0 items-center gap-2 ps-4 pe-3 max-md:gap-0 max-md:px-2">
      <LeaveCounter />
      <DropdownMenu
        align="start"
        entries={venues.map(({ id, name }) => ({
          label: name,
          checked: id === venue.id,
          onSelect: () => props.onVenue(id),
        }))}
        trigger={
          <button type="button" className={`${control} min-w-0 shrink!`}>
            <span className="truncate">{venue.name}</span>
            <ChevronDown size={16} className="shrink-0 text-muted-foreground" aria-hidden />
          </button>
        }
      />
      <label
        inert={isResting}
        className="mx-auto flex h-11 w-80 min-w-11 items-center gap-2.5 rounded-md bg-hover px-3.5 text-base text-muted-foreground focus-within:outline-2 focus-within:outline-ring max-md:order-none max-md:w-11 max-md:flex-1 max-md:px-3"
      >
        <ScanBarcode size={18} className="shrink-0" aria-hidden />
        <input
          ref={field}
          type="search"
          aria-label={t('searchOrScan', 'Search or scan')}
          placeholder={t('searchOrScan', 'Search or scan')}
          value={search}
          onChange={(event) => onSearch(event.target.value)}
          onKeyDown={press}
          autoComplete="off"
          enterKeyHint="search"
          className="h-full w-full min-w-0 bg-transparent text-foreground outline-none placeholder:text-muted-foreground max-md:placeholder:text-transparent"
        />
      </label>
      {refused > 0 && (
        <Link
          to="/settings/offline"
          className="flex h-7 shrink-0 items-center rounded-full bg-red-soft px-3 text-sm font-medium whitespace-nowrap text-red-text"
        >
          {t('refused', '{{count}} not accepted', { count: refused })}
        </Link>
      )}
      {(!isOnline || waiting > 0) && (
        <span className="flex h-7 items-center rounded-full bg-amber-soft px-3 text-sm font-medium whitespace-nowrap text-amber-text max-md:hidden">
          {isOnline
            ? t('sending', '{{count}} waiting', { count: waiting })
            : waiting > 0
              ? t('offlineWaiting', 'Offline, {{count}} waiting', { count: waiting })
              : t('offline', 'Offline')}
        </span>
      )}
      <button
        type="button"
        disabled={isResting}
        onClick={props.onParked}
        className={`${control} disabled:opacity-50 max-md:hidden`}
      >
        {t('parked', 'Parked')}
        <span className="tnum text-muted-foreground">{parked}</span>
      </button>
      <DropdownMenu
        align="end"
        entries={[
          {
            label: t('parkedCount', 'Parked ({{count}})', { count: parked }),
            disabled: isResting,
            onSelect: props.onParked,
          },
          'line',
          ...actions.map((action) => {
            // The words come as a key with the English text to fall back on, shared with the other
            // places that name these actions.
            const { label } = overrideWords[action]
            return {
              label: t(label.key, label.english),
              disabled: props.isLocked || !props.mayOverride(action),
              danger: action === 'void',
              // This only asks for the dialog; nothing happens to the sale until it is confirmed
              // there.
              onSelect: () => props.onOverride(action),
            }
          }),
          'line',
          { label: t('toTill', 'Till'), href: tillAddress },
          { label: t('toRefunds', 'Refunds'), href: '/retail/reports?tab=payments' },
        ]}
        trigger={
          <button
            type="button"
            aria-label={t('more', 'More')}
            className="epos-button flex shrink-0 items-center justify-center rounded-md text-muted-foreground hover:bg-hover hover:text-foreground"
          >
            <Ellipsis size={20} aria-hidden />
          </button>
        }
      />
      {operator && (
        <button
          type="button"
          onClick={props.onLock}
          aria-label={t('lock', 'Lock the counter, {{name}}', { name: operator })}
          className={`${control} ps-2!`}
        >
          <Avatar name={operator} size={28} />
          <span className="max-w-28 truncate max-lg:hidden">{firstNameIn(operator)}</span>
          <Lock size={16} className="text-muted-foreground max-md:hidden" aria-hidden />
        </button>
      )}
    </header>
  )
}

/**
 * Kept apart from the header because the screen also shows it while there is no venue, when the
 * rest of the header would have nothing to work on.
 */
export function LeaveCounter() {
  const { t } = useTranslation('retail')
  return (
    <Link
      to="/retail"
      aria-label={t('leaveCounter', 'Leave the counter')}
      className="epos-button flex shrink-0 items-center md:w-20"
    >
      <AppLogoMark />
    </Link>
  )
}
