/*
 * Turns a chart into SVG from the values its cells have now. The first two columns of the range
 * are read once; from them come the heading, the words and the points, which `renderChartSvg` then
 * draws. Nothing is kept between calls, so callers decide when to draw again.
 */
import type { Book } from '~/modules/sheets/book/openBook'
import { formatValue } from '~/modules/sheets/formats/formatValue'
import { FormulaError } from '~/modules/sheets/formulas/errors'
import { type Shown, shownText } from '~/modules/sheets/grid/cellLook'
import { cellKey, rangeName, type RangeBounds } from '~/modules/sheets/model/address'
import { cellAt, type OpenSheet } from '~/modules/sheets/model/openSheet'
import type { Cell, SheetChart } from '~/modules/sheets/model/sheet'
import { translations } from '~/packages/core/translations'
import { chartDataFromRange, hasHeading } from './chartData'
import { type ChartWords, renderChartSvg } from './renderChartSvg'

/** More of them cannot be told apart, and take long to draw. */
const mostPoints = 200

type Cells = Record<string, Pick<Cell, 'value'>>

/** The first two columns of a range with the results of their formulas. */
export function valuesIn(
  { calculation }: Pick<Book, 'calculation'> | Shown,
  sheet: OpenSheet,
  range: RangeBounds,
): Cells {
  const cells: Cells = {}
  // A range of one column ends at its own start, so that column is read once.
  const last = Math.min(range.endCol, range.startCol + 1)
  for (let row = range.startRow; row <= range.endRow; row++)
    for (let col = range.startCol; col <= last; col++) {
      // Left out rather than set to null, because `chartDataFromRange` skips a row only when its
      // value cell is missing altogether.
      if (!cellAt(sheet, row, col)) continue
      const value = calculation.valueAt(sheet, row, col)
      const isPlain = !(value instanceof FormulaError) && typeof value !== 'boolean'
      // An error becomes null, which is later drawn as 0; true and false become 1 and 0.
      cells[cellKey(row, col)] = { value: isPlain ? value : value instanceof FormulaError ? null : Number(value) }
    }
  return cells
}

function wordsFor(book: Shown, sheet: OpenSheet, range: RangeBounds, cells: Cells): ChartWords {
  const { locale } = book.customs
  const col = Math.min(range.endCol, range.startCol + 1)
  const hasName = hasHeading(cells, range)
  // The first row below the heading sets the format for all values. The cap at `endRow` matters
  // for a range that is nothing but a heading.
  const format = book.calculation.formatAt(sheet, Math.min(range.endRow, range.startRow + Number(hasName)), col)
  const isMoney = format?.numberFormat === 'currency' || format?.numberFormat === 'accounting'
  const plain = new Intl.NumberFormat(locale, { maximumFractionDigits: 2 })
  return {
    locale,
    series: hasName ? shownText(book, sheet, range.startRow, col) : '',
    // Whole amounts of money lose their decimals, so 48 is written without them while 48.5 keeps
    // those of its format. Without a format there are at most two decimals.
    write: (value) =>
      format?.numberFormat && format.numberFormat !== 'general'
        ? formatValue(value, isMoney && value % 1 === 0 ? { ...format, decimalPlaces: 0 } : format, book.customs)
        : plain.format(value),
    empty: translations.t('sheets:chart.empty', 'No numbers in {{range}}', { range: rangeName(range) }),
    other: translations.t('sheets:chart.other', 'Other'),
  }
}

/** A chart with the values that its cells have now. */
export function drawLiveChart(book: Shown, sheet: OpenSheet, chart: SheetChart): { svg: string; hasMore: boolean } {
  const { range, width, height } = chart
  const cells = valuesIn(book, sheet, range)
  const words = wordsFor(book, sheet, range, cells)
  const points = chartDataFromRange(cells, range, (_, row) => shownText(book, sheet, row, range.startCol))
  // A ring gets all points, as its smaller parts are summed into one later and would be missing
  // from that sum. Other kinds stop at 200, and `hasMore` tells that some were left out.
  const shown = chart.kind === 'donut' ? points : points.slice(0, mostPoints)
  return { svg: renderChartSvg(chart, shown, width, height, words), hasMore: shown.length < points.length }
}
