import { MAX_COLS, MAX_ROWS, type CellPosition, type RangeBounds } from '~/modules/sheets/model/address'
import type { OpenSheet } from '~/modules/sheets/model/openSheet'

export const HEADER_ROW_HEIGHT = 28
export const ROW_HEADER_WIDTH = 52
export const usualHeight = 24
export const usualWidth = 100

/** Rows or columns from the first one on, with where each begins. Hidden ones take no room. */
export type Band = {
  count: number
  starts: Float64Array
  /** Of those that do not scroll. */
  frozen: number
  sizeOf: (index: number) => number
  /** What lies at a distance from the first one. */
  at: (distance: number) => number
}

export type Geometry = { rows: Band; cols: Band; headWidth: number; headHeight: number }

function bandOf(
  { places, idAt, sizes, hidden }: OpenSheet['rows'],
  count: number,
  usual: number,
  frozen: number,
): Band {
  const starts = new Float64Array(count + 1)
  const isUsual = sizes.size === 0 && hidden.size === 0
  let sum = 0
  for (let index = 0; index < count; index++) {
    const id = places.size === 0 ? index : idAt(index)
    sum += isUsual ? usual : hidden.has(id) ? 0 : (sizes.get(id) ?? usual)
    starts[index + 1] = sum
  }
  return {
    count,
    starts,
    frozen: Math.min(frozen, count),
    sizeOf: (index) => (starts[index + 1] ?? 0) - (starts[index] ?? 0),
    at(distance) {
      let [low, high] = [0, count - 1]
      while (low < high) {
        const middle = (low + high) >> 1
        if ((starts[middle + 1] ?? 0) > distance) high = middle
        else low = middle + 1
      }
      return low
    },
  }
}

/** How much of a sheet is there to be scrolled to: it grows with what is written and where somebody goes. */
export type Extent = { rows: number; cols: number }
export const firstExtent: Extent = { rows: 200, cols: 26 }

export function grown(extent: Extent, { row, col }: CellPosition): Extent {
  const next = (size: number, place: number, step: number, most: number) =>
    place < size - 1 ? size : Math.min(most, (Math.floor(place / step) + 2) * step)
  const rows = next(extent.rows, row, 100, MAX_ROWS)
  const cols = next(extent.cols, col, 13, MAX_COLS)
  return rows === extent.rows && cols === extent.cols ? extent : { rows, cols }
}

export function geometryOf(sheet: OpenSheet, { rows, cols }: Extent): Geometry {
  const { settings } = sheet
  const hasHeadings = settings.get('hidesHeadings') !== true
  return {
    rows: bandOf(sheet.rows, rows, usualHeight, Number(settings.get('frozenRows') ?? 0)),
    cols: bandOf(sheet.cols, cols, usualWidth, Number(settings.get('frozenCols') ?? 0)),
    headWidth: hasHeadings ? ROW_HEADER_WIDTH : 0,
    headHeight: hasHeadings ? HEADER_ROW_HEIGHT : 0,
  }
}

export type Box = { top: number; left: number; width: number; height: number }

/** Where an area lies, from the first cell on. */
export function boxOf({ rows, cols }: Geometry, area: RangeBounds): Box {
  const top = rows.starts[Math.min(area.startRow, rows.count)] ?? 0
  const left = cols.starts[Math.min(area.startCol, cols.count)] ?? 0
  return {
    top,
    left,
    height: (rows.starts[Math.min(area.endRow + 1, rows.count)] ?? 0) - top,
    width: (cols.starts[Math.min(area.endCol + 1, cols.count)] ?? 0) - left,
  }
}

export type View = { top: number; left: number; width: number; height: number }

/** What has to be scrolled so far that a cell is seen, on one axis. */
function scrolled(band: Band, index: number, from: number, room: number): number {
  const margin = index < band.frozen ? 0 : (band.starts[band.frozen] ?? 0)
  const [start, size] = [band.starts[index] ?? 0, band.sizeOf(index)]
  if (start < from + margin) return Math.max(0, start - margin)
  return start + size > from + room ? Math.max(0, start + size - room) : from
}

/** Where the view has to stand so that a cell is seen. */
export function scrollCellIntoView(
  { rows, cols, headWidth, headHeight }: Geometry,
  { row, col }: CellPosition,
  view: View,
) {
  return {
    top: scrolled(rows, row, view.top, view.height - headHeight),
    left: scrolled(cols, col, view.left, view.width - headWidth),
  }
}

/** Where a cell stands in what is seen of the sheet. */
export function getCellViewportRect(geometry: Geometry, area: RangeBounds, view: View): Box {
  const { top, left, width, height } = boxOf(geometry, area)
  return {
    top: geometry.headHeight + top - (area.startRow < geometry.rows.frozen ? 0 : view.top),
    left: geometry.headWidth + left - (area.startCol < geometry.cols.frozen ? 0 : view.left),
    width,
    height,
  }
}

type IsFilled = (row: number, col: number) => boolean

/** Where Ctrl with an arrow leads: to the end of what is filled, else to what is filled next. */
export function jumpToDataEdge(
  row: number,
  col: number,
  rowStep: number,
  colStep: number,
  isFilled: IsFilled,
): CellPosition {
  const isThere = (r: number, c: number) => r >= 0 && r < MAX_ROWS && c >= 0 && c < MAX_COLS
  let [r, c] = [row + rowStep, col + colStep]
  const goWhile = (wanted: boolean) => {
    while (isThere(r, c) && isFilled(r, c) === wanted) {
      r += rowStep
      c += colStep
    }
  }
  if (isFilled(row, col) && isThere(r, c) && isFilled(r, c)) {
    goWhile(true)
    r -= rowStep
    c -= colStep
  } else goWhile(false)
  return { row: Math.min(MAX_ROWS - 1, Math.max(0, r)), col: Math.min(MAX_COLS - 1, Math.max(0, c)) }
}
