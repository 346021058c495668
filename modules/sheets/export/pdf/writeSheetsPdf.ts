/*
 * Writes a workbook as a PDF, sheet after sheet. Each sheet is cut into strips of columns that fit
 * beside each other, and each strip into pages by the tops of its rows; the page number runs on
 * through all of them. On a page the quiet lines come first, then the cells, the row numbers and
 * the charts, so that later things cover earlier ones. One paper and one stage serve all sheets,
 * and the stage is closed even when drawing fails.
 */
import { drawLiveChart } from '~/modules/sheets/charts/liveChart'
import type { Customs } from '~/modules/sheets/formats/formatValue'
import type { Shown } from '~/modules/sheets/grid/cellLook'
import { storedLook } from '~/modules/sheets/grid/storedLook'
import { columnLetters } from '~/modules/sheets/model/address'
import { chartsOf, nameOf, type OpenSheet } from '~/modules/sheets/model/openSheet'
import type { SheetChart, SpreadsheetData } from '~/modules/sheets/model/sheet'
import { writePdf } from '~/modules/exchange/services/pdf/writePdf'
import { directionOf } from '~/packages/core/languages/directionOf'
import { translations } from '~/packages/core/translations'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { lastSeenWorkspace } from '~/packages/core/workspace/lastSeenWorkspace'
import { blobOfDataUrl } from '~/packages/core/files/blobOfDataUrl'
import { type CellStage, openCellStage } from './cellStage'
import { createCellPainter, type Painting } from './drawCells'
import { createPaper, type Paper } from './paper'
import { headRows, measureSheet, rowTops, type Strip, stripsOf, tableWidth } from './paperTable'
import {
  headerHeight,
  PDF_HEADER_FONT_PT,
  PDF_SIDE_MARGIN,
  type PdfChartLayout,
  placeChartOnPage,
  PX_TO_MM,
  rowNumberWidth,
  usableHeight,
} from './placeCharts'
import { rasterizeChartSvg } from './rasterizeChartSvg'

type Headings = { includeColHeaders: boolean; includeRowNumbers: boolean }

/** Below the name of the sheet. */
const startY = 17

/** A chart that cannot be drawn is left out; the rest of the paper is made. */
async function drawChart(paper: Paper, book: Shown, sheet: OpenSheet, chart: SheetChart, layout: PdfChartLayout) {
  // Nothing comes back for a chart that would be too small to see.
  const place = placeChartOnPage(chart, layout)
  if (!place) return
  try {
    const { svg } = drawLiveChart(book, sheet, chart)
    const picture = await rasterizeChartSvg(svg, chart.width, chart.height)
    if (!picture) return
    const data = new Uint8Array(await blobOfDataUrl(picture).arrayBuffer())
    const box = [place.left, place.top, place.width, place.height] as const
    // White below the picture keeps cells from showing through where the chart is transparent.
    paper.fill(...box, '#ffffff')
    paper.picture({ data, type: 'png', width: chart.width, height: chart.height }, ...box)
  } catch (error) {
    console.error('[export] addImage(chart) failed:', error)
  }
}

/** How far down the table something stands that stands on the grid, as rows may have gone on to the next page. */
function paperY(y: number, starts: Float64Array, tops: number[], layout: PdfChartLayout): number {
  const by = PX_TO_MM * layout.scale
  let row = 0
  // The tops hold one entry more than there are rows, so this stops at the last row, also for a
  // chart further down.
  while (row < tops.length - 2 && (starts[row + 1] ?? 0) <= y) row++
  // Back in pixels and without the heading, as placing the chart adds both again. A row at 980
  // pixels that went on to the next page at 262 mm now begins at about 990.2, so a chart at 990
  // comes to about 1000.2.
  return ((tops[row] ?? 0) - headerHeight(layout)) / by + (y - (starts[row] ?? 0))
}

/**
 * Draws the strips of one sheet from the given page number on and returns the number for the page
 * after them.
 */
async function drawSheet(
  paper: Paper,
  stage: CellStage,
  { book, sheet }: Omit<Painting, 'geometry'>,
  headings: Headings,
  firstPage: number,
) {
  const charts = chartsOf(sheet)
  const { lastRow, lastCol, geometry } = measureSheet(sheet)
  const { paintLines, paintRows } = createCellPainter(paper, stage, { book, sheet, geometry })
  let page = firstPage
  const { includeColHeaders: inclCols, includeRowNumbers: inclRows } = headings
  // Row numbers are widest at scale 1, and no strip is larger than that, so the columns fit at any
  // smaller scale too.
  const room = tableWidth(paper.width, { inclRows, scale: 1 })

  async function drawStrip(strip: Strip): Promise<void> {
    const size = { pageWidth: paper.width, pageHeight: paper.height }
    // How many pages there will be is not known yet; the tops do not depend on it, and the last
    // page is put in below.
    const plain = { ...size, scale: strip.scale, startY, inclRows, inclCols, sheetFirstPage: page, sheetLastPage: page }
    const tops = rowTops(geometry, lastRow, plain)
    const usable = usableHeight(plain)
    const isShown = ({ x }: SheetChart) => {
      // Charts count from the left of the row numbers, columns from their right. The left edge
      // decides: a chart goes to the one strip it begins in, and the last strip takes those beyond
      // the table.
      const at = x - 52
      const isFirst = strip.from === 0 || at >= (geometry.cols.starts[strip.from] ?? 0)
      return isFirst && (strip.to === lastCol || at < (geometry.cols.starts[strip.to + 1] ?? 0))
    }
    // From here x counts from the start of the strip and y follows the rows on paper, both still
    // in pixels.
    const placed = charts.filter(isShown).map((chart) => ({
      ...chart,
      x: chart.x - (geometry.cols.starts[strip.from] ?? 0),
      y: paperY(chart.y, geometry.rows.starts, tops, plain),
    }))
    // One millimetre more makes a chart that begins exactly at a page break count for the next
    // page: 263 of 262 mm gives two pages. Its height does not matter, since it is moved up to
    // fit.
    const lowest = Math.max(
      tops.at(-1) ?? 0,
      ...placed.map(({ y }) => headerHeight(plain) + y * PX_TO_MM * strip.scale + 1),
    )
    // A table that ends exactly with the page opens no further one, and an empty sheet still gets
    // a page.
    const count = Math.max(1, Math.ceil((lowest - 1e-6) / usable))
    const layout: PdfChartLayout = { ...plain, sheetLastPage: page + count - 1 }
    const left = PDF_SIDE_MARGIN + rowNumberWidth(layout)
    const by = PX_TO_MM * strip.scale

    // Runs on over the pages, so each row is taken up once after the repeated head.
    let row = 0
    for (let at = 0; at < count; at++) {
      paper.newPage()
      // Hundreds of pages take a while, in which the browser has to answer.
      await new Promise((resolve) => setTimeout(resolve))
      paper.note(nameOf(sheet), PDF_SIDE_MARGIN, 12, 9)
      if (at === 0 && inclCols)
        for (let col = strip.from; col <= strip.to; col++) {
          const x = left + ((geometry.cols.starts[col] ?? 0) - (geometry.cols.starts[strip.from] ?? 0)) * by
          paper.note(columnLetters(col), x + 1, startY + headerHeight(layout) - 1, PDF_HEADER_FONT_PT * strip.scale)
        }
      const shown: { row: number; top: number }[] = []
      // The tops already leave this room on later pages. Pages that hold nothing but charts repeat
      // no rows.
      if (at > 0 && headRows(geometry, layout) > 0 && row <= lastRow)
        for (let head = 0; head < geometry.rows.frozen; head++)
          shown.push({ row: head, top: startY + (geometry.rows.starts[head] ?? 0) * by })
      // A row at exactly 262 mm waits for the second page, where it begins at the top; the small
      // tolerance absorbs rounding.
      for (; row <= lastRow && (tops[row] ?? 0) < (at + 1) * usable - 1e-6; row++)
        shown.push({ row, top: startY + (tops[row] ?? 0) - at * usable })
      // Has to come before the rows, whose fills and long texts cover these lines.
      paintLines(shown, left, strip)
      await paintRows(shown, left, strip)
      for (const { row, top } of inclRows ? shown : []) {
        const high = geometry.rows.sizeOf(row) * by
        if (high > 0) paper.note(String(row + 1), PDF_SIDE_MARGIN, top + high * 0.65, PDF_HEADER_FONT_PT * strip.scale)
      }
      for (const chart of placed) {
        const original = charts.find(({ id }) => id === chart.id)
        // A chart is drawn on the one page it is placed on, so the page number may not move on
        // before this loop ends.
        if (original && placeChartOnPage(chart, layout)?.page === page)
          await drawChart(paper, book, sheet, { ...chart, range: original.range }, layout)
      }
      page++
    }
  }
  // One strip after the other, as they share the page number and add to the page opened last.
  for (const strip of stripsOf(geometry, lastCol, room)) await drawStrip(strip)
  return page
}

/** Sheets on the paper of the workspace, with their charts where they stand on the grid. */
export async function writeSheetsPdf(
  title: string,
  data: SpreadsheetData,
  customs: Customs,
  headings: Headings,
): Promise<Blob> {
  const book = storedLook(data, customs)
  const sheets = book.workbook.order()
  // The start of the column after the last is the right edge of the table; the zero stands for a
  // workbook without sheets.
  const widest = Math.max(
    0,
    ...sheets.map((sheet) => {
      const { geometry, lastCol } = measureSheet(sheet)
      return geometry.cols.starts[lastCol + 1] ?? 0
    }),
  )
  // What is wider than a page gets letters that can be read.
  const country = countryOfWorkspace(lastSeenWorkspace())
  const { language } = translations
  // The widest sheet turns the paper for all: 800 pixels are about 211.7 mm and lie across, 790
  // are about 209 and stand upright.
  const paper = createPaper(country, widest * PX_TO_MM > 210, directionOf(language) === 'rtl')
  const stage = await openCellStage(book, language)
  try {
    let page = 1
    for (const sheet of sheets) page = await drawSheet(paper, stage, { book, sheet }, headings, page)
  } finally {
    stage.close()
  }
  // The pages are finished after the last sheet, because each number names the total as well.
  return writePdf({ title, language, pages: paper.finish(), pictures: paper.pictures })
}
