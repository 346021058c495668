/*
 * Draws the part of the sheet that is in view and translates between places on the screen and
 * cells. A draw reuses the geometry and the gathered merges and rules until it is called as stale
 * or the sheet has grown. It also stores the scroll position in view, on which hit, show and
 * rectOf then rely. Geometry and view are kept without zoom: what comes from the page is divided
 * by it, and what goes back is multiplied.
 */
import { type CellPosition, MAX_COLS, MAX_ROWS, type RangeBounds } from '~/modules/sheets/model/address'
import { mergesOf, type OpenSheet, rulesOf } from '~/modules/sheets/model/openSheet'
import type { Shown } from './cellLook'
import {
  type Box,
  type Extent,
  type Geometry,
  geometryOf,
  getCellViewportRect,
  grown,
  scrollCellIntoView,
  type View,
} from './geometry'
import { drawHeads, type GridParts, layOutGrid } from './layOutGrid'
import { drawMarks, type Mark } from './paintMarks'
import { createRowPainter, type Drawing } from './paintRows'

/** What a place on the screen belongs to. */
export type Hit = CellPosition & {
  zone: 'cell' | 'row' | 'col' | 'corner'
  /** Close to the end of a row's or column's head, which is pulled to change its size. */
  edge?: number
}

export type GridView = {
  /** Draws what is in view; with `isStale`, after anything of the sheet has changed. */
  draw: (isStale?: boolean) => void
  mark: (marks: Mark[]) => void
  hit: (event: { clientX: number; clientY: number }) => Hit
  /** Scrolls so far that a cell is seen; says whether that was needed. */
  show: (place: CellPosition) => boolean
  /** Where a cell stands within the grid. */
  rectOf: (area: RangeBounds) => Box
  geometry: () => Geometry
}

/**
 * Sheet, choice and zoom are functions, so that every use gets the present one and not that of the
 * time of creation.
 */
type Wanted = {
  book: Shown
  sheet: () => OpenSheet
  chosen: () => RangeBounds
  zoom: () => number
}

/** Drawn beyond the edges, so that nothing is missing while the view moves. */
const margin = { rows: 6, cols: 2 }
/**
 * Measured before zoom, as hit compares it with unzoomed places.
 */
const edgeWidth = 5

/**
 * Both ends are included. An end before the start gives an empty list, as between(0, -1) does
 * where nothing is frozen.
 */
const between = (from: number, to: number) => Array.from({ length: Math.max(0, to - from + 1) }, (_, at) => from + at)

export function createGridView(parts: GridParts, { book, sheet, chosen, zoom }: Wanted): GridView {
  const { scroller } = parts
  const rows = createRowPainter(parts.body, parts.side)
  const frozen = createRowPainter(parts.frozenBody, parts.frozenSide)
  // By the id of the sheet, so that each one has its own number of drawn rows and columns.
  const extents = new Map<string, Extent>()
  let geometry: Geometry | undefined
  let drawing: Drawing | undefined
  /** The next drawing has more rows or columns. */
  let hasGrown = false
  // The choice and columns for which the heads were last drawn; an empty text forces them to be
  // drawn again.
  let shownHeads = ''

  const isMirrored = () => getComputedStyle(scroller).direction === 'rtl'
  /** Asking the page for it makes the browser lay everything out: once for each drawing is enough. */
  const look = (): View => ({
    top: scroller.scrollTop / zoom(),
    left: Math.abs(scroller.scrollLeft) / zoom(),
    width: scroller.clientWidth / zoom(),
    height: scroller.clientHeight / zoom(),
  })

  // The last measured scroll position. It is renewed by draw and after a scroll in show, not by
  // scrolling alone.
  let view = look()

  // Starts from 200 rows and 26 columns, or from what was kept for this sheet, and takes in the
  // last written row, the last used column and the end of the choice.
  function extentOf(open: OpenSheet): Extent {
    const { rows: down, cols: across, cells, usedCols } = open
    let [maxRow, maxCol] = [0, 0]
    for (const id of cells.keys()) maxRow = Math.max(maxRow, down.indexOf(id))
    for (const id of usedCols) maxCol = Math.max(maxCol, across.indexOf(id))
    const { endRow, endCol } = chosen()
    // A whole column reaches to the end of the sheet, and nobody wants to go there.
    const place = { row: endRow === MAX_ROWS - 1 ? 0 : endRow, col: endCol === MAX_COLS - 1 ? 0 : endCol }
    const extent = grown(grown(extents.get(open.id) ?? { rows: 200, cols: 26 }, { row: maxRow, col: maxCol }), place)
    extents.set(open.id, extent)
    return extent
  }

  function draw(isStale = false): void {
    const open = sheet()
    // Growth that is found at the end of one draw takes effect here, in the next one.
    if (isStale || hasGrown || !geometry) {
      hasGrown = false
      geometry = geometryOf(open, extentOf(open))
      layOutGrid(parts, geometry, zoom())
      // Merges, rules and grid lines are gathered anew below, together with the geometry they are
      // drawn on.
      drawing = undefined
      shownHeads = ''
    }
    const { rows: down, cols: across, headWidth, headHeight } = geometry
    drawing ??= {
      book,
      sheet: open,
      geometry,
      merges: mergesOf(open),
      rules: rulesOf(open),
      hasLines: open.settings.get('hidesGridlines') !== true,
      chosen: chosen(),
    }
    // The choice changes without a stale draw, so it is renewed even in a drawing that is kept.
    drawing.chosen = chosen()
    view = look()
    // The frozen rows cover the top of the view, so their height is added before looking up the
    // first row. If row 50 comes next below them, drawing starts at 44, but never among the frozen
    // rows, which have a painter of their own.
    const first = Math.max(down.frozen, down.at(view.top + (down.starts[down.frozen] ?? 0)) - margin.rows)
    const last = Math.min(down.count - 1, down.at(view.top + view.height - headHeight) + margin.rows)
    const firstCol = Math.max(across.frozen, across.at(view.left + (across.starts[across.frozen] ?? 0)) - margin.cols)
    const lastCol = Math.min(across.count - 1, across.at(view.left + view.width - headWidth) + margin.cols)
    const cols = [...between(0, across.frozen - 1), ...between(firstCol, lastCol)]
    // Merged cells that begin above the view, or among the frozen rows, reach into it.
    const above = drawing.merges.filter(({ startRow, endRow }) => startRow < first && endRow >= first)
    // Two merges may begin in the same row; the set keeps that row from being drawn twice.
    const wanted = [...new Set([...above.map(({ startRow }) => startRow), ...between(first, last)])]
    // Rows without height are left out of both painters.
    const isSeen = (row: number) => down.sizeOf(row) > 0
    rows.draw(wanted.filter(isSeen), cols, drawing)
    frozen.draw(between(0, down.frozen - 1).filter(isSeen), cols, drawing)
    const { startCol, endCol } = drawing.chosen
    // The ends of the choice belong to the key because the heads are drawn with it: a new choice
    // redraws them even if the same columns are in view.
    const heads = [startCol, endCol, ...cols].join()
    if (heads !== shownHeads) drawHeads(parts, geometry, cols, drawing.chosen)
    shownHeads = heads
    // Whoever comes to the end finds more.
    if (last === down.count - 1 && down.count < MAX_ROWS && view.top > 0)
      extend(open, { rows: down.count, cols: across.count - 2 })
    // The column handed over lies one past the last, the row well within the sheet, so the two
    // directions are told apart. The condition on view.left keeps a sheet that was never scrolled
    // from growing.
    if (lastCol === across.count - 1 && across.count < MAX_COLS && view.left > 0)
      extend(open, { rows: down.count - 2, cols: across.count })
  }

  function extend(open: OpenSheet, { rows: row, cols: col }: Extent): void {
    const before = extents.get(open.id)
    if (!before) return
    // Only the extent is changed. The geometry stays as it is until the next draw, since this one
    // still uses it.
    extents.set(open.id, grown(before, { row: Math.min(row, MAX_ROWS - 1), col: Math.min(col, MAX_COLS - 1) }))
    hasGrown = true
  }

  const geometryNow = () => {
    // Whoever asks before the first draw sets it off, so there is always a geometry to answer
    // with.
    if (!geometry) draw(true)
    return geometry as Geometry
  }

  return {
    draw,
    geometry: geometryNow,
    mark: (marks) => drawMarks(parts, geometryNow(), marks),
    // Places are counted from the corner where the cells begin, so heads give negative numbers. At
    // zoom 2, a point 300 pixels into the grid lies at 150; with a head of 50 that is 100, and
    // scrolled by 400 it is 500. Over frozen columns or rows the scroll is not added, as they stay
    // where they are.
    hit({ clientX, clientY }) {
      const now = geometryNow()
      const box = scroller.getBoundingClientRect()
      const x = (isMirrored() ? box.right - clientX : clientX - box.left) / zoom() - now.headWidth
      const y = (clientY - box.top) / zoom() - now.headHeight
      const inCols = x < (now.cols.starts[now.cols.frozen] ?? 0) ? x : x + view.left
      const inRows = y < (now.rows.starts[now.rows.frozen] ?? 0) ? y : y + view.top
      const place = { row: now.rows.at(inRows), col: now.cols.at(inCols) }
      const zone = x < 0 && y < 0 ? 'corner' : y < 0 ? 'col' : x < 0 ? 'row' : 'cell'
      // Both sides of a border belong to the line before it. With a border at 100, a pointer at 97
      // and one at 103 both find the line that ends there. The start of the very first line is no
      // edge.
      const edgeOf = (band: Geometry['rows'], at: number, index: number) => {
        if ((band.starts[index + 1] ?? 0) - at < edgeWidth) return index
        return index > 0 && at - (band.starts[index] ?? 0) < edgeWidth ? index - 1 : undefined
      }
      const edge =
        zone === 'col'
          ? edgeOf(now.cols, inCols, place.col)
          : zone === 'row'
            ? edgeOf(now.rows, inRows, place.row)
            : undefined
      return { ...place, zone, edge }
    },
    show(place) {
      const now = geometryNow()
      const next = scrollCellIntoView(now, place, view)
      if (next.top !== view.top) scroller.scrollTop = next.top * zoom()
      if (next.left !== view.left) scroller.scrollLeft = next.left * zoom() * (isMirrored() ? -1 : 1)
      const hasMoved = next.top !== view.top || next.left !== view.left
      // Measured again because the browser limits how far it scrolls, and so that rectOf is right
      // even before the next draw.
      if (hasMoved) view = look()
      return hasMoved
    },
    rectOf(area) {
      const { top, left, width, height } = getCellViewportRect(geometryNow(), area, view)
      const by = zoom()
      return { top: top * by, left: left * by, width: width * by, height: height * by }
    },
  }
}
