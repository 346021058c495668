/** Of 96 pixels in an inch. */
export const PX_TO_MM = 25.4 / 96
export const PDF_SIDE_MARGIN = 15
export const PDF_BOTTOM_MARGIN = 18
export const PDF_HEADER_FONT_PT = 8
export const PDF_CELL_INSET = 1
const mmOfPoint = 0.352778
/** How wide the numbers of the rows are on the grid, from where charts count. */
const rowNumbers = 52

/** How the table of a sheet lies on its pages, in millimetres. */
export type PdfChartLayout = {
  scale: number
  /** Where the table begins on each page. */
  startY: number
  inclRows: boolean
  inclCols: boolean
  sheetFirstPage: number
  sheetLastPage: number
  pageWidth: number
  pageHeight: number
}

export const rowNumberWidth = ({ inclRows, scale }: Pick<PdfChartLayout, 'inclRows' | 'scale'>): number =>
  inclRows ? Math.max(3, 8 * scale) : 0

export const headerHeight = ({ inclCols, scale }: Pick<PdfChartLayout, 'inclCols' | 'scale'>): number =>
  inclCols ? (PDF_HEADER_FONT_PT * mmOfPoint + 2 * PDF_CELL_INSET) * scale : 0

/** How much of the table a page holds. */
export const usableHeight = ({ startY, pageHeight }: Pick<PdfChartLayout, 'startY' | 'pageHeight'>): number =>
  Math.max(1, pageHeight - startY - PDF_BOTTOM_MARGIN)

type Box = { x: number; y: number; width: number; height: number }
export type PlacedChart = { page: number; left: number; top: number; width: number; height: number }

/** Where a chart of the grid stands on paper: whole, within the margins, and on the pages of its sheet. */
export function placeChartOnPage({ x, y, width, height }: Box, layout: PdfChartLayout): PlacedChart | undefined {
  const { scale, startY, sheetFirstPage, sheetLastPage, pageWidth, pageHeight } = layout
  const usable = usableHeight(layout)
  const [wide, high] = [Math.max(20, width * PX_TO_MM * scale), Math.max(14, height * PX_TO_MM * scale)]
  const across = PDF_SIDE_MARGIN + rowNumberWidth(layout) + Math.max(0, x - rowNumbers) * PX_TO_MM * scale
  const down = headerHeight(layout) + y * PX_TO_MM * scale
  const before = Math.max(0, Math.floor(down / usable))
  const fit = Math.min(1, (pageWidth - 2 * PDF_SIDE_MARGIN) / wide, (pageHeight - startY - PDF_BOTTOM_MARGIN) / high)
  const [drawnWidth, drawnHeight] = [wide * fit, high * fit]
  if (drawnWidth <= 4 || drawnHeight <= 4) return undefined
  const lowest = pageHeight - PDF_BOTTOM_MARGIN - drawnHeight
  return {
    page: Math.min(sheetLastPage, sheetFirstPage + before),
    left: Math.max(PDF_SIDE_MARGIN, Math.min(across, pageWidth - PDF_SIDE_MARGIN - drawnWidth)),
    top: Math.max(startY, Math.min(startY + down - before * usable, lowest)),
    width: drawnWidth,
    height: drawnHeight,
  }
}
