/*
 * Inserts, changes and removes the charts of a book. Each chart is one entry in the settings of
 * its sheet, so each command is a single write given to `book.change`, whose result tells the
 * caller whether it took. Inserting first settles the range, then reads its values to find a
 * title, and looks for a free place beside the table.
 */
import { chosenArea, tableAround, usedRange } from '~/modules/sheets/book/choose'
import type { Book } from '~/modules/sheets/book/openBook'
import { cellsIn } from '~/modules/sheets/commands/cells'
import { totalRowsIn } from '~/modules/sheets/commands/totalRows'
import { shownText } from '~/modules/sheets/grid/cellLook'
import { boxOf, type Geometry, geometryOf, ROW_HEADER_WIDTH } from '~/modules/sheets/grid/geometry'
import { MAX_COLS, MAX_ROWS, type RangeBounds } from '~/modules/sheets/model/address'
import { areaById, chartsOf, type OpenSheet, type Write } from '~/modules/sheets/model/openSheet'
import type { SheetChart } from '~/modules/sheets/model/sheet'
import { keyIn } from '~/modules/sheets/model/workbook'
import { type Text, text } from '~/packages/core/text'
import { hasHeading } from './chartData'
import { valuesIn } from './liveChart'

/** What a new chart is like. */
const usual = { width: 456, height: 322 }
/**
 * Between a chart and the one placed below it.
 */
const gap = 24
/**
 * Between the frozen rows and a new chart.
 */
const edge = 12

/**
 * The whole chart is written each time, under a key made from its id, so a change replaces the
 * entry and never adds a second one.
 */
const writeChart = (sheet: OpenSheet, chart: SheetChart): Write => [
  'settings',
  keyIn(sheet, `chart:${chart.id}`),
  { ...chart, range: areaById(sheet, chart.range) },
]

/** Without the totals below it: beside them all else would look small, and be half of a pie. */
function withoutTotals(sheet: OpenSheet, area: RangeBounds): RangeBounds {
  const totals = totalRowsIn(sheet, area)
  let { endRow } = area
  // Goes up from the end and stops at the first row that is no total. With rows 0 to 3 and a total
  // in 3 the end becomes 2. An area of two or more rows keeps at least two, even if all are
  // totals.
  while (totals.has(endRow) && endRow > area.startRow + 1) endRow--
  return { ...area, endRow }
}

/** What is chosen, as far as it holds anything; a single cell stands for the table around it. */
function rangeToDraw(book: Book): RangeBounds {
  const [sheet, area] = [book.sheet(), chosenArea(book)]
  const isOne = area.startRow === area.endRow && area.startCol === area.endCol
  if (isOne) return withoutTotals(sheet, tableAround(sheet, { row: area.startRow, col: area.startCol }))
  const { maxRow, maxCol } = usedRange(sheet)
  const [endRow, endCol] = [Math.min(area.endRow, maxRow), Math.min(area.endCol, maxCol)]
  // Keeps the end from falling before the start when the area lies beyond all filled cells: with
  // the last used row 9 and rows 20 to 30 chosen, the end is first cut to 9 and then raised to 20.
  const filled = { ...area, endRow: Math.max(area.startRow, endRow), endCol: Math.max(area.startCol, endCol) }
  return withoutTotals(sheet, filled)
}

/**
 * Compares with the usual size, as the new chart has no other yet. Charts that only touch are not
 * over each other.
 */
const isOver = (one: SheetChart, x: number, y: number) =>
  x < one.x + one.width && x + usual.width > one.x && y < one.y + one.height && y + usual.height > one.y

/** Beside the table, one free column away; further on where something stands there. */
function freePlace(sheet: OpenSheet, range: RangeBounds, geometry: Geometry): { x: number; y: number } {
  const table = tableAround(sheet, { row: range.startRow, col: range.startCol })
  const { rows, cols } = geometry
  // Gives x as charts store it, with the row headings included. A column past the last one counts
  // as the end of the columns.
  const startOf = (col: number) => (cols.starts[Math.min(col, cols.count)] ?? 0) + ROW_HEADER_WIDTH
  // What stays in view covers what scrolls below it.
  const top = Math.max(
    (rows.starts[rows.frozen] ?? 0) + edge,
    boxOf(geometry, { ...range, startRow: table.startRow }).top,
  )
  const covers = (col: number): boolean => {
    const area = {
      startRow: table.startRow,
      endRow: Math.min(MAX_ROWS - 1, rows.at(top + usual.height)),
      startCol: col,
      endCol: Math.min(MAX_COLS - 1, cols.at(startOf(col) - ROW_HEADER_WIDTH + usual.width)),
    }
    // One filled cell is enough, so no more than the first is asked for.
    return cellsIn(sheet, area).next().done !== true
  }
  // A table that ends in column B (1) gives column D (3), which leaves C free.
  const beside = Math.min(MAX_COLS - 1, table.endCol + 2)
  // If cells would be hidden there, the chart goes to the right of all that the sheet uses.
  const x = startOf(covers(beside) ? usedRange(sheet).maxCol + 2 : beside)
  let y = top
  const others = chartsOf(sheet)
  // Each pass goes below the chart in the way and then tries all of them again, as the new place
  // may meet another. A chart at y 12 with height 322 gives 12 + 322 + 24 = 358. As y only grows,
  // the loop ends.
  for (let other = others.find((one) => isOver(one, x, y)); other; other = others.find((one) => isOver(one, x, y)))
    y = other.y + other.height + gap
  return { x, y }
}

/** Draws what is chosen, in a colour of the brand. Gives back the id of the new chart. */
export function insertChart(book: Book, color?: string): string | undefined {
  const [sheet, range] = [book.sheet(), rangeToDraw(book)]
  // Measures up to 200 rows past the range, since the chart may reach further down than its table.
  const geometry = geometryOf(sheet, { rows: Math.min(MAX_ROWS, range.endRow + 200), cols: MAX_COLS })
  const id = crypto.randomUUID()
  const count = range.endRow - range.startRow + 1
  const cells = valuesIn(book, sheet, range)
  // Only a range with a heading gives a title: the text above its second column.
  const series = hasHeading(cells, range) && shownText(book, sheet, range.startRow, range.startCol + 1)
  // A condition that fails spreads nothing, so the setting is left out altogether. Above 13 rows,
  // a heading counted in, the values start hidden.
  const chart: SheetChart = {
    id,
    range,
    kind: 'column',
    ...(color && { color: color.toUpperCase() }),
    ...(series && { title: series }),
    ...usual,
    ...freePlace(sheet, range, geometry),
    ...(count > 13 && { hidesValues: true }),
  }
  return book.change(text('sheets:step.addChart', 'Insert chart'), [writeChart(sheet, chart)]) ? id : undefined
}

const changing = text('sheets:step.chart', 'Chart')

/**
 * What `changes` leaves out is written back as `chart` holds it, so callers should pass the chart
 * as it is now.
 */
export function changeChart(
  book: Book,
  chart: SheetChart,
  changes: Partial<SheetChart>,
  label: Text = changing,
): boolean {
  return book.change(label, [writeChart(book.sheet(), { ...chart, ...changes })])
}

/**
 * Writing null under the chart's key takes the entry out.
 */
export function removeChart(book: Book, { id }: SheetChart): boolean {
  return book.change(text('sheets:step.removeChart', 'Delete chart'), [
    ['settings', keyIn(book.sheet(), `chart:${id}`), null],
  ])
}
