/*
 * Draws the budget shares as a row of coloured segments with a slider handle on each border
 * between two neighbours. The shares live with the parent: a drag or an arrow key works out a step
 * in per cent, moveShare turns it into new shares, and onChange passes them up to be drawn again.
 * A drag has to begin with a press on the handle, which records the position and the shares that
 * later moves are measured against.
 */
import { useRef, type KeyboardEvent, type PointerEvent, type RefObject } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { moveShare, type Shares } from '~/packages/core/marketing/programs/programShares'
import { classes } from '~/shared/ui/classes'
import { adPlatformNames, adPlatformOf } from '~/modules/marketing/ads/ads'
import { shareColors } from './shareLook'

/** A pull moves by so many per cent, an arrow key by one. */
const pulled = 5
/**
 * The sign says which way the first of the two neighbours goes. Keys that are not listed here are
 * left to the browser.
 */
const keys: Record<string, number> = { ArrowRight: 1, ArrowUp: 1, ArrowLeft: -1, ArrowDown: -1 }

type Props = { networks: string[]; shares: Shares; onChange: (shares: Shares) => void }

/** How the budget is shared. The handle between two neighbours moves both. */
export function ShareBar({ networks, shares, onChange }: Props) {
  const bar = useRef<HTMLDivElement>(null)
  // At least 1, so that the widths and positions below never divide by zero when all shares are 0
  // or no network is given.
  const sum = Math.max(
    networks.reduce((all, one) => all + (shares[one] ?? 0), 0),
    1,
  )
  return (
    <div ref={bar} className="relative mt-4 flex h-2 gap-0.5">
      {networks.map((one, at) => (
        <span
          key={one}
          className={classes('first:rounded-s-full last:rounded-e-full', shareColors[at])}
          style={{ width: `${((shares[one] ?? 0) / sum) * 100}%` }}
        />
      ))}
      {networks.slice(0, -1).map((one, at) => (
        <Handle key={one} bar={bar} {...{ networks, shares, sum, at, onChange }} />
      ))}
    </div>
  )
}

type HandleProps = Props & { bar: RefObject<HTMLDivElement | null>; sum: number; at: number }

function Handle({ bar, networks, shares, sum, at, onChange }: HandleProps) {
  const { t } = useTranslation('adPrograms')
  const start = useRef<{ x: number; shares: Shares }>(undefined)
  // Handle number at sits between networks at and at + 1. There is one handle fewer than networks,
  // so both names exist, and the defaults only satisfy the type.
  const [one = '', next = ''] = networks.slice(at, at + 2)
  // All shares up to and including the left neighbour. With 50, 30, 20 the second handle gets 80
  // and so stands at 80% of the bar.
  const before = networks.slice(0, at + 1).reduce((all, name) => all + (shares[name] ?? 0), 0)
  // Read when needed, since the direction comes from the page's styles. In a right-to-left layout
  // the bar runs the other way, while pointer coordinates do not.
  const isMirrored = () => bar.current !== null && getComputedStyle(bar.current).direction === 'rtl'
  // Measures from where the press began, not from the last move, so rounding does not add up along
  // the way. On a bar of 400 pixels a pull of 32 is 8%, which rounds to 10; right to left it is
  // -10. Nothing happens without a press or while the bar has no width.
  const pull = (event: PointerEvent) => {
    const width = bar.current?.offsetWidth ?? 0
    if (!start.current || width === 0) return
    const way = ((event.clientX - start.current.x) / width) * 100 * (isMirrored() ? -1 : 1)
    onChange(moveShare(start.current.shares, one, next, Math.round(way / pulled) * pulled))
  }
  const press = (event: KeyboardEvent) => {
    const step = keys[event.key]
    if (!step) return
    // Arrow keys would otherwise scroll the page as well.
    event.preventDefault()
    const isSideways = event.key === 'ArrowLeft' || event.key === 'ArrowRight'
    // Just the sideways arrows are mirrored, as up means more in either direction of writing.
    onChange(moveShare(shares, one, next, isSideways && isMirrored() ? -step : step))
  }
  return (
    <span
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- it lies within a bar of several
      role="slider"
      tabIndex={0}
      aria-label={t('shareOf', 'Share of {{one}}, next to {{next}}', {
        one: adPlatformNames[adPlatformOf(one)],
        next: adPlatformNames[adPlatformOf(next)],
      })}
      aria-valuemin={0}
      aria-valuemax={(shares[one] ?? 0) + (shares[next] ?? 0)}
      aria-valuenow={shares[one] ?? 0}
      className="touch-target absolute top-1/2 h-5 w-2.5 -translate-x-1/2 -translate-y-1/2 cursor-ew-resize touch-none rounded-full border border-input bg-white shadow-sm rtl:translate-x-1/2"
      style={{ insetInlineStart: `${(before / sum) * 100}%` }}
      onKeyDown={press}
      onPointerDown={(event) => {
        // Keeps the moves coming to this handle when the pointer slips off it, which is easy with
        // one so narrow.
        event.currentTarget.setPointerCapture(event.pointerId)
        start.current = { x: event.clientX, shares }
      }}
      onPointerMove={pull}
      onPointerUp={() => (start.current = undefined)}
    />
  )
}
