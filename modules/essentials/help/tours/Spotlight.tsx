/*
 * Draws what a tour lays over the page: the dimmed backdrop with its hole, the ring around that
 * hole, and the dots of the steps. Backdrop and ring widen the same rectangle through `padded`,
 * which keeps their edges together. Nothing here holds state; places and steps come in as props.
 */
import { classes } from '~/shared/ui/classes'

/** In the window. */
type Rect = Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>

const [padding, radius] = [6, 10]

/**
 * Adds 6 pixels on each side: 100 by 40 at (50, 20) becomes 112 by 52 at (44, 14).
 */
const padded = ({ left, top, width, height }: Rect) => ({
  left: left - padding,
  top: top - padding,
  width: width + 2 * padding,
  height: height + 2 * padding,
})

/** A rectangle with round corners, as a path. */
function roundPath({ left, top, width, height }: Rect): string {
  const [right, bottom] = [left + width, top + height]
  // No more than half the shorter side, or the corners would overlap: a height of 16 gives 8
  // instead of 10.
  const r = Math.min(radius, width / 2, height / 2)
  // Runs clockwise from the top left, with each corner of the rectangle as the control point of
  // its curve.
  return `M${left + r} ${top}H${right - r}Q${right} ${top} ${right} ${top + r}V${bottom - r}Q${right} ${bottom} ${right - r} ${bottom}H${left + r}Q${left} ${bottom} ${left} ${bottom - r}V${top + r}Q${left} ${top} ${left + r} ${top}Z`
}

/** Dims the page around what a tour speaks of, which can still be used. */
export function SpotlightBackdrop({ rect, onClick }: { rect?: Rect; onClick?: () => void }) {
  // Under the `evenodd` rule this inner path is cut out of the large one, so it is neither painted
  // nor hit, and clicks there reach the page. Without a rectangle the whole window is dimmed.
  const hole = rect ? roundPath(padded(rect)) : ''
  return (
    <svg
      aria-hidden
      className="pointer-events-none fixed inset-0 z-modal size-full fill-scrim transition-opacity duration-slow starting:opacity-0"
    >
      {/* Larger than any window. */}
      <path
        fillRule="evenodd"
        d={`M0 0H20000V20000H0Z${hole}`}
        onClick={onClick}
        className={classes('pointer-events-auto', onClick && 'cursor-pointer')}
      />
    </svg>
  )
}

export const SpotlightRing = ({ rect }: { rect: Rect }) => (
  <span
    aria-hidden
    className="pointer-events-none fixed z-modal animate-pop border-2 border-primary ring-4 ring-primary/25"
    style={{ ...padded(rect), borderRadius: radius }}
  />
)

type Dots = {
  total: number
  /**
   * Counts from 0, while `getStepLabel` is given numbers from 1.
   */
  current: number
  onSelect?: (index: number) => void
  getStepLabel: (step: number) => string
}

/** One dot a step, the current one drawn longer. */
export const StepDots = ({ total, current, onSelect, getStepLabel }: Dots) => (
  <span className="flex items-center gap-1.5">
    {Array.from({ length: total }, (_, index) => (
      <button
        // oxlint-disable-next-line react/no-array-index-key -- a step is its place
        key={index}
        type="button"
        aria-label={getStepLabel(index + 1)}
        aria-current={index === current ? 'step' : undefined}
        onClick={() => onSelect?.(index)}
        className={classes(
          'touch-target relative h-1.5 rounded-full transition-all duration-slow',
          index === current ? 'w-4 bg-primary' : 'w-1.5 bg-border',
        )}
      />
    ))}
  </span>
)
