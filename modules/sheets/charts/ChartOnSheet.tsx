/*
 * Shows one chart as a focusable figure that pointer and keys can choose, move, resize and remove.
 * While it is pulled, its interim place sits in `live`, which wins over the stored chart; letting
 * go writes it to the book once. Arrow keys write at each press instead. Whether the chart is
 * chosen is read from the shared `side`, so nothing here has to be kept in step with it.
 */
import { type KeyboardEvent, type PointerEvent, useEffect, useMemo, useRef, useState } from 'react'
import { ROW_HEADER_WIDTH, usualHeight, usualWidth } from '~/modules/sheets/grid/geometry'
import type { SheetChart } from '~/modules/sheets/model/sheet'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { changeChart, removeChart } from './chartCommands'
import { drawLiveChart } from './liveChart'

type Place = Pick<SheetChart, 'x' | 'y' | 'width' | 'height'>
/** Which sides a handle moves: -1 the first, 1 the last. */
type Corner = { across: -1 | 1; down: -1 | 1 }

const corners: Corner[] = [
  { across: -1, down: -1 },
  { across: 1, down: -1 },
  { across: -1, down: 1 },
  { across: 1, down: 1 },
]
const [narrowest, lowest] = [160, 120]

/** Where a chart is after its whole or one of its corners was pulled. */
function pulled(place: Place, across: number, down: number, corner?: Corner): Place {
  const { x, y, width, height } = place
  if (!corner) return { ...place, x: Math.max(ROW_HEADER_WIDTH, x + across), y: Math.max(0, y + down) }
  // A first side turns the sign round: a width of 456 whose left corner is pulled 40 to the right
  // becomes 456 - 40 = 416.
  const wide = Math.max(narrowest, width + across * corner.across)
  const high = Math.max(lowest, height + down * corner.down)
  // A first side moves by what the size really changed, not by the pull. With x 300 and the width
  // going from 456 to 416, x becomes 300 + 456 - 416 = 340; once the least size is reached, x
  // stops as well.
  return {
    x: corner.across === 1 ? x : Math.max(ROW_HEADER_WIDTH, x + width - wide),
    y: corner.down === 1 ? y : Math.max(0, y + height - high),
    width: wide,
    height: high,
  }
}

const steps: { [key: string]: [across: number, down: number] | undefined } = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}

/** A chart that can be chosen, moved and made larger. */
export function ChartOnSheet({ chart, hasHeadings }: { chart: SheetChart; hasHeadings: boolean }) {
  const { t } = useTranslation('sheets')
  const { book, side, zoom, focusGrid } = useSheetEditor()
  const open = useObservable(side)
  const changed = useObservable(book.changed)
  const isChosen = open?.kind === 'chart' && open.id === chart.id
  const box = useRef<HTMLElement>(null)
  const [live, setLive] = useState<Place>()
  const place = live ?? chart
  // A move alters only x and y, which are no dependencies, so the drawing is reused while the
  // figure is pulled. A resize draws it anew at each step.
  const drawn = useMemo(
    () => drawLiveChart(book, book.sheet(), { ...chart, width: place.width, height: place.height }),
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- tells when its cells are others
    [book, chart, place.width, place.height, changed],
  )

  // Focus lets the arrow keys work at once. It must not scroll by itself, as the line before has
  // already brought the figure into view by the shortest way.
  useEffect(() => {
    if (!isChosen) return
    box.current?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
    box.current?.focus({ preventScroll: true })
  }, [isChosen])

  const choose = () => side.set({ kind: 'chart', id: chart.id })
  const pull = (event: PointerEvent<HTMLElement>, corner?: Corner) => {
    // The handles lie inside the figure. Without this their event would bubble to it and start a
    // second pull, one without a corner.
    event.stopPropagation()
    if (event.button !== 0) return
    choose()
    if (book.isReadOnly) return
    const { currentTarget: handle, clientX, clientY } = event
    // Places count from the inline start, so in right-to-left text a pull to the left makes x
    // larger.
    const way = getComputedStyle(handle).direction === 'rtl' ? -1 : 1
    // Turns screen pixels into those of the sheet: at a zoom of 200, a pull of 50 moves the chart
    // by 25.
    const by = zoom.get() / 100
    // One signal takes off all three listeners, however the pull ends.
    const pulling = new AbortController()
    const { signal } = pulling
    let next: Place | undefined
    handle.setPointerCapture(event.pointerId)
    const move = (now: globalThis.PointerEvent) => {
      const [across, down] = [((now.clientX - clientX) * way) / by, (now.clientY - clientY) / by]
      // A click is no move.
      if (!next && Math.abs(across) + Math.abs(down) < 3) return
      // Reckoned from the chart as it was when the pull began, with the whole distance, so that
      // rounding does not add up from step to step.
      next = pulled(chart, Math.round(across), Math.round(down), corner)
      setLive(next)
    }
    const end = () => {
      pulling.abort()
      // Written before `live` is cleared, so that the figure need not fall back to its old place
      // first. After a mere click `next` is unset and nothing is written.
      if (next) changeChart(book, chart, next)
      setLive(undefined)
    }
    handle.addEventListener('pointermove', move, { signal })
    handle.addEventListener('pointerup', end, { signal })
    // A cancelled pull drops the interim place and writes nothing.
    handle.addEventListener('pointercancel', () => (pulling.abort(), setLive(undefined)), { signal })
  }
  // Escape and Enter are handled before the check for a read-only book, so they work there too.
  // Keys that mean nothing here return early and keep their usual effect.
  const press = (event: KeyboardEvent) => {
    const step = steps[event.key]
    if (event.key === 'Escape') {
      side.set(undefined)
      focusGrid()
    } else if (event.key === 'Enter') choose()
    else if (book.isReadOnly) return
    else if (event.key === 'Delete' || event.key === 'Backspace') {
      if (removeChart(book, chart)) side.set(undefined)
      focusGrid()
    } else if (step) {
      // With Shift a step is as large as a usual cell, else one pixel.
      const [wide, high] = event.shiftKey ? [usualWidth, usualHeight] : [1, 1]
      const way = getComputedStyle(event.currentTarget).direction === 'rtl' ? -1 : 1
      const { x, y } = pulled(chart, step[0] * wide * way, step[1] * high)
      changeChart(book, chart, { x, y })
    } else return
    event.preventDefault()
    event.stopPropagation()
  }
  // The stored x includes the width of the row headings, so it is taken off where they are hidden.
  const shift = hasHeadings ? 0 : -ROW_HEADER_WIDTH
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- it is moved by pointer and arrows
    <figure
      ref={box}
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- the arrows move it
      tabIndex={0}
      aria-label={chart.title || t('chart.name', 'Chart')}
      data-chosen={isChosen || undefined}
      className="sheet-chart"
      style={{ insetInlineStart: place.x + shift, top: place.y, width: place.width, height: place.height }}
      onPointerDown={(event) => pull(event)}
      onKeyDown={press}
    >
      {/* Drawn by us, with all words escaped. */}
      <div dangerouslySetInnerHTML={{ __html: drawn.svg }} />
      {drawn.hasMore && (
        <p className="absolute inset-x-4 bottom-1 text-center text-2xs text-subtle-foreground">
          {t('chart.first', 'Only the first rows are drawn')}
        </p>
      )}
      {isChosen &&
        !book.isReadOnly &&
        corners.map((corner) => (
          <span
            key={`${corner.across} ${corner.down}`}
            onPointerDown={(event) => pull(event, corner)}
            className="sheet-chart-handle"
            style={{
              [corner.across === 1 ? 'insetInlineEnd' : 'insetInlineStart']: -5,
              [corner.down === 1 ? 'bottom' : 'top']: -5,
              cursor: corner.across === corner.down ? 'nwse-resize' : 'nesw-resize',
            }}
          />
        ))}
    </figure>
  )
}
