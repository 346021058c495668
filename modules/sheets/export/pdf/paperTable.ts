import { type Geometry, geometryOf, ROW_HEADER_WIDTH } from '~/modules/sheets/grid/geometry'
import { MAX_COLS, MAX_ROWS } from '~/modules/sheets/model/address'
import { chartsOf, type OpenSheet } from '~/modules/sheets/model/openSheet'
import { usedRange } from '~/modules/sheets/book/choose'
import {
  headerHeight,
  PDF_SIDE_MARGIN,
  type PdfChartLayout,
  PX_TO_MM,
  rowNumberWidth,
  usableHeight,
} from './placeCharts'

/** Smaller letters nobody can read: then columns go on on further pages. */
const smallest = 0.5

/** The columns that stand beside each other on one page. */
export type Strip = { from: number; to: number; scale: number }

/** All columns on one page where that can still be read, else as many as have room. */
export function stripsOf({ cols }: Geometry, lastCol: number, room: number): Strip[] {
  const whole = (cols.starts[lastCol + 1] ?? 0) * PX_TO_MM
  if (whole * smallest <= room) return [{ from: 0, to: lastCol, scale: Math.min(1, room / (whole || 1)) }]
  const strips: Strip[] = []
  const scale = smallest * 1.4
  for (let from = 0; from <= lastCol;) {
    let to = from
    const start = cols.starts[from] ?? 0
    while (to < lastCol && ((cols.starts[to + 2] ?? 0) - start) * PX_TO_MM * scale <= room) to++
    const wide = ((cols.starts[to + 1] ?? 0) - start) * PX_TO_MM
    strips.push({ from, to, scale: Math.min(scale, room / wide) })
    from = to + 1
  }
  return strips
}

/** How high the rows are that stay at the head of the grid, and of each page. Those that would fill half of it stand on the first one. */
export function headRows({ rows }: Geometry, layout: PdfChartLayout): number {
  const height = (rows.starts[rows.frozen] ?? 0) * PX_TO_MM * layout.scale
  return height * 2 > usableHeight(layout) ? 0 : height
}

/** Where each row begins, in millimetres from the top of the table; one that would be cut begins on the next page. */
export function rowTops(geometry: Geometry, lastRow: number, layout: PdfChartLayout): number[] {
  const { rows } = geometry
  const usable = usableHeight(layout)
  const head = headRows(geometry, layout)
  const tops: number[] = []
  let top = headerHeight(layout)
  for (let row = 0; row <= lastRow; row++) {
    const height = rows.sizeOf(row) * PX_TO_MM * layout.scale
    const left = usable - (top % usable)
    if (top > 0 && left > usable - 1e-6) top += head
    else if (height > left + 1e-6 && height <= usable - head) top += left + head
    tops.push(top)
    top += height
  }
  return [...tops, top]
}

/** How much of a sheet is written in or covered by charts, and how it lies on the grid. */
export function measureSheet(sheet: OpenSheet) {
  const { maxRow, maxCol } = usedRange(sheet)
  const whole = geometryOf(sheet, { rows: MAX_ROWS, cols: MAX_COLS })
  const charts = chartsOf(sheet)
  const lastRow = Math.max(maxRow, ...charts.map(({ y, height }) => whole.rows.at(y + height)))
  const lastCol = Math.max(maxCol, ...charts.map(({ x, width }) => whole.cols.at(x + width - ROW_HEADER_WIDTH)))
  return { lastRow, lastCol, geometry: geometryOf(sheet, { rows: lastRow + 1, cols: lastCol + 1 }) }
}

export const tableWidth = (pageWidth: number, layout: Pick<PdfChartLayout, 'inclRows' | 'scale'>): number =>
  pageWidth - 2 * PDF_SIDE_MARGIN - rowNumberWidth(layout)
