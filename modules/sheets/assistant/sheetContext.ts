/*
 * Turns part of a sheet into plain text for the AI. areaInQuestion decides which cells are meant,
 * describeCells writes them as a table with tabs between columns, and figuresOf adds a line for
 * each column where that table had to be cut. The panel names its range through areaInQuestion
 * too, so both follow the same choice.
 */
import { chosenArea, usedRange } from '~/modules/sheets/book/choose'
import type { Book } from '~/modules/sheets/book/openBook'
import { formatValue } from '~/modules/sheets/formats/formatValue'
import { shownText } from '~/modules/sheets/grid/cellLook'
import { columnLetters, rangeName, type RangeBounds } from '~/modules/sheets/model/address'
import { nameOf, type OpenSheet } from '~/modules/sheets/model/openSheet'
import { cellsIn } from '~/modules/sheets/commands/cells'
import { totalRowsIn } from '~/modules/sheets/commands/totalRows'

/**
 * Bounds the length of the table: of a larger area only the first 200 rows and 30 columns are
 * written out.
 */
const [mostRows, mostCols] = [200, 30]

/** What is chosen, as far as it holds anything, else all that the sheet holds. */
export function areaInQuestion(book: Book): RangeBounds {
  const [sheet, area] = [book.sheet(), chosenArea(book)]
  const { maxRow, maxCol } = usedRange(sheet)
  const isOne = area.startRow === area.endRow && area.startCol === area.endCol
  const whole = { startRow: 0, startCol: 0, endRow: maxRow, endCol: maxCol }
  // A single cell says little about what is meant, so it counts as no choice, as does an area that
  // begins beyond the last used row or column.
  if (isOne || area.startRow > maxRow || area.startCol > maxCol) return whole
  // Whole columns reach down to the end of the sheet; where the last used row is 99, they end at
  // 99 here.
  return { ...area, endRow: Math.min(area.endRow, maxRow), endCol: Math.min(area.endCol, maxCol) }
}

/** The figures of each column, over all rows but totals: what the table cannot say that is cut short. */
function figuresOf(book: Book, sheet: OpenSheet, area: RangeBounds): string[] {
  const columns = new Map<number, { count: number; numbers: number; sum: number; min: number; max: number }>()
  // Rows of totals are left out, or the sums would count the same figures twice.
  const totals = totalRowsIn(sheet, area)
  for (const [row, col] of cellsIn(sheet, area)) {
    if (totals.has(row)) continue
    const value = book.calculation.valueAt(sheet, row, col)
    if (value === null || value === '') continue
    // The infinities give way to the first number. In a column without numbers they stay, which is
    // why figures are written only where `numbers` is above 0.
    const known = columns.get(col) ?? { count: 0, numbers: 0, sum: 0, min: Infinity, max: -Infinity }
    known.count++
    if (typeof value === 'number') {
      known.numbers++
      known.sum += value
      known.min = Math.min(known.min, value)
      known.max = Math.max(known.max, value)
    }
    columns.set(col, known)
  }
  // The map keeps columns in the order in which they were first met, so they are put in the order
  // of the sheet before the rest is cut off.
  return [...columns]
    .toSorted(([one], [other]) => one - other)
    .slice(0, 256)
    .map(([col, { count, numbers, sum, min, max }]) => {
      const name = `${columnLetters(col)} (${shownText(book, sheet, area.startRow, col)})`
      // The area's first row is taken for headings, so the format is read one row below it, or
      // from that row itself if it is the only one.
      const format = book.calculation.formatAt(sheet, Math.min(area.endRow, area.startRow + 1), col)
      const isDay = format?.numberFormat === 'date' || format?.numberFormat === 'time'
      const write = (value: number) => (isDay ? formatValue(value, format, book.customs) : value)
      // Adding up dates or times of day says nothing, so they get only a smallest and a largest.
      // Texts count as filled but not in the average: 10, 20 and "n/a" give 3 filled, sum 30,
      // average 15.
      const sums = isDay ? '' : `, sum ${sum}, average ${sum / numbers}`
      const figures = numbers > 0 ? `${sums}, smallest ${write(min)}, largest ${write(max)}` : ''
      return `${name}: ${count} filled${figures}`
    })
}

/** Cells as text for the AI, with the letters and numbers by which it can name them. */
export function describeCells(book: Book): string {
  const [sheet, area] = [book.sheet(), areaInQuestion(book)]
  const endRow = Math.min(area.endRow, area.startRow + mostRows - 1)
  const endCol = Math.min(area.endCol, area.startCol + mostCols - 1)
  const cols = Array.from({ length: endCol - area.startCol + 1 }, (_, at) => area.startCol + at)
  const lines = [['', ...cols.map(columnLetters)].join('\t')]
  for (let row = area.startRow; row <= endRow; row++) {
    // A tab or line break within a cell would look like the start of another column or row, so
    // each run of blanks becomes one space.
    const texts = cols.map((col) => shownText(book, sheet, row, col).replaceAll(/\s+/g, ' '))
    // Empty rows are left out; the number in front, counted from 1, still tells where the others
    // stand.
    if (texts.some(Boolean)) lines.push([row + 1, ...texts].join('\t'))
  }
  const isCut = endRow < area.endRow || endCol < area.endCol
  return [
    `Sheet "${nameOf(sheet)}", ${rangeName(area)}`,
    ...lines,
    ...(isCut
      ? [
          `These are only the first cells. Figures of all ${area.endRow - area.startRow + 1} rows, without those that add up others:`,
          ...figuresOf(book, sheet, area),
        ]
      : []),
  ].join('\n')
}
