/*
 * Changes how cells look, and the sizes of rows and columns that follow from it. formatCells and
 * setBorders describe their changes per cell and leave the writing to formatWrites, which stores
 * them on the lines where whole rows or columns are chosen and on single cells otherwise.
 * stepDecimals works out a number of places and goes through formatCells. Sizes are measured from
 * the sheet as it is before the change, with the new format laid over it, and go into the same
 * book.change as the look.
 */
import type { Book } from '~/modules/sheets/book/openBook'
import { usualHeight, usualWidth } from '~/modules/sheets/grid/geometry'
import { growColumns } from '~/modules/sheets/grid/growColumns'
import { shownText } from '~/modules/sheets/grid/cellLook'
import { heightOf, textWidth } from '~/modules/sheets/grid/measure'
import { withDecimals } from '~/modules/sheets/formats/numberFormatCodes'
import { MAX_COLS, MAX_ROWS, type RangeBounds } from '~/modules/sheets/model/address'
import { cellAt, mergesOf, type OpenSheet, type Write } from '~/modules/sheets/model/openSheet'
import { numbersOf } from '~/modules/sheets/model/numberLook'
import type { CellFormat } from '~/modules/sheets/model/sheet'
import { keyIn } from '~/modules/sheets/model/workbook'
import { text, type Text } from '~/packages/core/text'
import { cellsIn, writeCell } from './cells'
import { valuesOfTexts } from './valuesOfTexts'

/**
 * A name that is missing leaves that part alone, while a name set to undefined removes it.
 */
type Changes = { [name in keyof CellFormat]: CellFormat[name] | undefined }

/** What is set to nothing hides what a row or a column says; without one it goes. */
function changed(format: CellFormat | undefined, changes: Changes): CellFormat | undefined {
  // With { bold: true } before, bold: undefined leaves nothing and gives undefined, while bold:
  // false is stored as false and so can override the line.
  const next = Object.fromEntries(Object.entries({ ...format, ...changes }).filter(([, value]) => value !== undefined))
  return Object.keys(next).length > 0 ? next : undefined
}

const isWholeCol = ({ startRow, endRow }: RangeBounds) => startRow === 0 && endRow === MAX_ROWS - 1
const isWholeRow = ({ startCol, endCol }: RangeBounds) => startCol === 0 && endCol === MAX_COLS - 1

/** Whole rows and columns have a look of their own, so that empty cells need none. */
function* ofLines(sheet: OpenSheet, area: RangeBounds, changes: Changes): Generator<Write> {
  // With every cell chosen, one default format is written instead of one entry for each line.
  if (isWholeCol(area) && isWholeRow(area)) {
    const usual = sheet.settings.get('defaultFormat') as CellFormat | undefined
    yield ['settings', keyIn(sheet, 'defaultFormat'), changed(usual, changes) ?? null]
    return
  }
  const isCols = isWholeCol(area)
  const { idAt, formats } = isCols ? sheet.cols : sheet.rows
  const [from, to] = isCols ? [area.startCol, area.endCol] : [area.startRow, area.endRow]
  for (let index = from; index <= to; index++) {
    // The name holds the id of the line, not its index. If no format is left, null is written for
    // it.
    const name = `${isCols ? 'colFormat' : 'rowFormat'}:${idAt(index)}`
    yield ['settings', keyIn(sheet, name), changed(formats.get(idAt(index)), changes) ?? null]
  }
}

/**
 * changesAt is asked for each cell that is written; ofAll is what whole lines get, since they have
 * no single cell to ask about.
 */
export function formatWrites(
  sheet: OpenSheet,
  area: RangeBounds,
  changesAt: (row: number, col: number) => Changes,
  ofAll = changesAt(area.startRow, area.startCol),
): Write[] {
  if (isWholeCol(area) || isWholeRow(area)) {
    // Only cells with a format of their own need a write here, as theirs would otherwise still
    // show the old look; the rest follow the line.
    const own = [...cellsIn(sheet, area)].filter(([, , { format }]) => format)
    return [
      ...ofLines(sheet, area, ofAll),
      ...own.map(([row, col, cell]) =>
        writeCell(sheet, row, col, { ...cell, format: changed(cell.format, changesAt(row, col)) }),
      ),
    ]
  }
  const writes: Write[] = []
  for (let row = area.startRow; row <= area.endRow; row++)
    for (let col = area.startCol; col <= area.endCol; col++) {
      // A place without a cell is treated as an empty one, so a look can be stored there too.
      const cell = cellAt(sheet, row, col) ?? { value: null }
      const format = changed(cell.format, changesAt(row, col))
      // The old format is taken out first, so that a cell whose look is gone keeps no format key.
      const { format: _, ...rest } = cell
      writes.push(writeCell(sheet, row, col, format ? { ...rest, format } : rest))
    }
  return writes
}

/** Rows grow with what comes into them, and never shrink by themselves. */
export function growRow(sheet: OpenSheet, row: number, needed: number): Write[] {
  const id = sheet.rows.idAt(row)
  // A row without a stored size counts as usualHeight. A need equal to the present height writes
  // nothing.
  return needed > (sheet.rows.sizes.get(id) ?? usualHeight) ? [['rowHeights', keyIn(sheet, id), needed]] : []
}

function growRows(book: Book, sheet: OpenSheet, area: RangeBounds, changes: Changes): Write[] {
  // Only a font size or switching on wrapping makes rows grow.
  if (!changes.fontSize && changes.wrap !== 'wrap') return []
  const needed = new Map<number, number>()
  for (const [row, col] of cellsIn(sheet, area)) {
    // The changes are not in the sheet yet, so they are laid over the calculated format before
    // measuring.
    const format = { ...book.calculation.formatAt(sheet, row, col), ...changes } as CellFormat
    const width = sheet.cols.sizes.get(sheet.cols.idAt(col)) ?? usualWidth
    // The highest cell decides for its row: needs of 30 and 45 give 45.
    needed.set(row, Math.max(needed.get(row) ?? 0, heightOf(shownText(book, sheet, row, col), format, width)))
  }
  return [...needed].flatMap(([row, height]) => growRow(sheet, row, height))
}

/**
 * The parts of a format that can make a text wider; other changes, such as a colour, leave the
 * columns alone.
 */
const widening = [
  'numberFormat',
  'numberCode',
  'decimalPlaces',
  'currency',
  'dateFormat',
  'bold',
  'fontSize',
  'fontFamily',
]

function growCols(book: Book, sheet: OpenSheet, area: RangeBounds, changes: Changes): Write[] {
  if (!widening.some((name) => name in changes)) return []
  const merges = mergesOf(sheet)
  // The first cell of a merged area is left out, because its text may run over more than its own
  // column.
  const written = [...cellsIn(sheet, area)]
    .filter(([row, col]) => !merges.some((merge) => merge.startRow === row && merge.startCol === col))
    .map(([row, col]) => ({
      col,
      value: book.calculation.valueAt(sheet, row, col),
      format: { ...book.calculation.formatAt(sheet, row, col), ...changes } as CellFormat,
    }))
  return growColumns(sheet, book.customs, written)
}

export const formatting = text('sheets:step.format', 'Format')

const ofNumbers = ['numberFormat', 'numberCode', 'decimalPlaces', 'currency', 'dateFormat']

/** Gives the chosen cells another look. */
export function formatCells(book: Book, area: RangeBounds, changes: Changes, label: Text = formatting): void {
  const sheet = book.sheet()
  const isOfNumbers = Object.keys(changes).some((name) => ofNumbers.includes(name))
  /** From now on the number of a formula looks as it was chosen; without a kind it follows from the formula again. */
  const changesAt = (row: number, col: number): Changes => {
    const { value, formula } = cellAt(sheet, row, col) ?? {}
    // A typed number simply takes the changes. Formulas, texts and empty cells also need isFound,
    // to tell a chosen number look from a found one.
    if (!isOfNumbers || (typeof value === 'number' && formula === undefined)) return changes
    // With a kind given this is false, so the look is chosen. With the kind set to undefined it is
    // undefined too, and changed() then drops the mark.
    if ('numberFormat' in changes) return { ...changes, isFound: changes.numberFormat && false }
    // Changing only a part, such as the decimals, fixes the rest as well: if a formula shows a
    // currency and gets decimalPlaces 1, the found number look is stored along with it as chosen.
    return { ...numbersOf(book.calculation.formatAt(sheet, row, col)), ...changes, isFound: false }
  }
  const isWhole = isWholeCol(area) || isWholeRow(area)
  // Under whole lines a cell without a format gets none here either, since the line carries the
  // change, just as in formatWrites.
  const values = valuesOfTexts(book, sheet, area, changes.numberFormat, ({ format }) =>
    format || !isWhole ? changed(format, changes) : undefined,
  )
  // Whole lines get the plain changes, without the isFound that changesAt adds for single cells.
  const writes = [...formatWrites(sheet, area, changesAt, changes), ...values]
  book.change(label, [...writes, ...growRows(book, sheet, area, changes), ...growCols(book, sheet, area, changes)])
}

export type Borders = 'all' | 'outer' | 'bottom' | 'none'

export function setBorders(book: Book, area: RangeBounds, which: Borders): void {
  const { startRow, endRow, startCol, endCol } = area
  // Undefined, not false, so that the sides are removed from the format.
  const none = { borderTop: undefined, borderBottom: undefined, borderLeft: undefined, borderRight: undefined }
  const sidesAt = (row: number, col: number): Changes => {
    if (which === 'all') return { borderTop: true, borderBottom: true, borderLeft: true, borderRight: true }
    if (which === 'bottom') return row === endRow ? { borderBottom: true } : {}
    if (which === 'none') return { ...none, borderStyle: undefined, borderColor: undefined }
    // In an area of three by three a corner gets two sides, the middle of an edge one and the
    // centre none. Sides that are not named stay as they were.
    return {
      ...(row === startRow && { borderTop: true }),
      ...(row === endRow && { borderBottom: true }),
      ...(col === startCol && { borderLeft: true }),
      ...(col === endCol && { borderRight: true }),
    }
  }
  book.change(text('sheets:step.borders', 'Borders'), formatWrites(book.sheet(), area, sidesAt))
}

/** As many decimals as one more or one less than are shown now. */
export function stepDecimals(book: Book, area: RangeBounds, step: 1 | -1): void {
  const sheet = book.sheet()
  // The first cell of the area decides, and all cells get the same number of places.
  const format = book.calculation.formatAt(sheet, area.startRow, area.startCol)
  if (format?.numberCode) return formatCells(book, area, { numberCode: withDecimals(format.numberCode, step) })
  const shown = shownText(book, sheet, area.startRow, area.startCol)
  // Takes the digits after the last point or comma, whatever sign follows: "12.50 €" gives "50",
  // so two places.
  const [, decimals = ''] = /[.,](\d+)\D*$/.exec(shown) ?? []
  // In "1,234" the three digits are taken as a group of thousands, so one step up gives 1 place
  // and not 4. In "1,234.5" the last part is "5", which counts as a decimal.
  const isGrouped = format?.decimalPlaces === undefined && !/[.,]\d{1,2}\D*$/.test(shown) && decimals.length === 3
  const now = format?.decimalPlaces ?? (isGrouped ? 0 : decimals.length)
  // Stays between 0 and 10, so a step beyond either end changes nothing in the count.
  formatCells(book, area, { decimalPlaces: Math.min(10, Math.max(0, now + step)) })
}

/** As wide as the widest text in a column, or as high as the highest in a row. */
export function fitLines(book: Book, kind: 'rows' | 'cols', from: number, to: number): void {
  const sheet = book.sheet()
  const writes: Write[] = []
  const isCols = kind === 'cols'
  const merges = mergesOf(sheet)
  for (let index = from; index <= to; index++) {
    const area = isCols
      ? { startRow: 0, endRow: MAX_ROWS - 1, startCol: index, endCol: index }
      : { startRow: index, endRow: index, startCol: 0, endCol: MAX_COLS - 1 }
    let size = 0
    for (const [row, col] of cellsIn(sheet, area)) {
      // The first cell of a merged area does not count, as its text has more room than this one
      // line.
      if (merges.some((merge) => merge.startRow === row && merge.startCol === col)) continue
      const [shown, format] = [shownText(book, sheet, row, col), book.calculation.formatAt(sheet, row, col)]
      const lines = shown.split('\n')
      // A column needs its widest line of text, a row the height its text takes at the present
      // column width.
      const needed = isCols
        ? Math.max(...lines.map((line) => textWidth(line, format))) + 14
        : heightOf(shown, format, sheet.cols.sizes.get(sheet.cols.idAt(col)) ?? usualWidth)
      size = Math.max(size, Math.ceil(needed))
    }
    const usual = isCols ? usualWidth : usualHeight
    // A line without anything to measure gets null, which removes its stored size. Otherwise a
    // widest text of 100 gives a column of 114, a text of 5 is raised from 19 to 24, and nothing
    // goes beyond 800.
    const fitting = size === 0 ? null : Math.min(800, Math.max(isCols ? 24 : usual, size))
    writes.push([isCols ? 'colWidths' : 'rowHeights', keyIn(sheet, sheet[kind].idAt(index)), fitting])
  }
  book.change(text('sheets:step.size', 'Size'), writes)
}
