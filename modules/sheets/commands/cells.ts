import type { Book } from '~/modules/sheets/book/openBook'
import { hasDecimalComma as isWithComma } from '~/modules/sheets/formats/formatValue'
import { editedText, readTyped, usualDateFormat } from '~/modules/sheets/formats/readTyped'
import { findFormulaReferences } from '~/modules/sheets/formulas/references'
import { toShownFormula, toStoredFormula } from '~/modules/sheets/formulas/storedFormula'
import { formatAt } from '~/modules/sheets/grid/cellFormat'
import type { RangeBounds } from '~/modules/sheets/model/address'
import { cellAt, keyAt, type OpenSheet, type Write } from '~/modules/sheets/model/openSheet'
import type { Cell, CellFormat, RichTextRun } from '~/modules/sheets/model/sheet'
import { keyIn } from '~/modules/sheets/model/workbook'
import { text } from '~/packages/core/text'

export const hasDecimalComma = ({ customs }: Pick<Book, 'customs'>): boolean => isWithComma(customs.locale)

/** Nothing is stored where nothing is set. */
export const writeCell = (sheet: OpenSheet, row: number, col: number, cell: Cell): Write => {
  const isEmpty = (cell.value === null || cell.value === '') && cell.formula === undefined
  const kept = isEmpty ? (cell.format ? { value: null, format: cell.format } : null) : cell
  return ['cells', keyIn(sheet, keyAt(sheet, row, col)), kept]
}

/** The cells of an area that hold anything, also where it is a whole column. */
export function* cellsIn(sheet: OpenSheet, area: RangeBounds): Generator<[row: number, col: number, cell: Cell]> {
  const { rows, cols, cells, usedCols } = sheet
  const wanted = Array.from(usedCols, (id): [col: number, id: number] => [cols.indexOf(id), id])
    .filter(([col]) => col >= area.startCol && col <= area.endCol)
    .toSorted(([one], [other]) => one - other)
  const isShort = area.endRow - area.startRow < cells.size
  const found = isShort
    ? Array.from({ length: area.endRow - area.startRow + 1 }, (_, at) => area.startRow + at)
    : [...cells.keys()].map(rows.indexOf).toSorted((one, other) => one - other)
  for (const row of found) {
    if (row < area.startRow || row > area.endRow) continue
    const line = cells.get(rows.idAt(row))
    if (!line) continue
    for (const [col, id] of wanted) {
      const cell = line.get(id)
      if (cell) yield [row, col, cell]
    }
  }
}

/** What stands in the editor when somebody opens a cell. */
export function editorText(book: Book, sheet: OpenSheet, row: number, col: number): string {
  const cell = cellAt(sheet, row, col)
  if (!cell) return ''
  if (cell.formula !== undefined) return toShownFormula(cell.formula, sheet, book.workbook, hasDecimalComma(book))
  return editedText(cell.value, formatAt(sheet, row, col), book.customs)
}

const dateFunctions = /^=\s*(?:TODAY|DATE|EDATE|EOMONTH|WORKDAY)\s*\(/i
const alike =
  /^(?:[^A-Za-z]|\$?[A-Za-z]{1,3}\$?\d|(?:SUM|AVERAGE|MIN|MAX|MEDIAN|ROUND|ROUNDUP|ROUNDDOWN|SUMIFS?|MINIFS|MAXIFS)\s*\()*$/i

/** A result looks like what it is made of: a sum of prices is one, too. */
function formatOfResult(book: Book, sheet: OpenSheet, shown: string): CellFormat | undefined {
  if (dateFunctions.test(shown)) return { numberFormat: 'date', dateFormat: usualDateFormat(book.customs.locale) }
  if (!alike.test(shown)) return undefined
  const [first] = findFormulaReferences(shown, hasDecimalComma(book))
  const source = first && (first.sheet ? book.workbook.byName(first.sheet) : sheet)
  const format = source && formatAt(source, first.range.start.row, first.range.start.col)
  const { numberFormat, decimalPlaces, numberCode, currency, dateFormat } = format ?? {}
  const isKept = numberFormat && !['general', 'text', 'percent'].includes(numberFormat)
  return isKept ? { numberFormat, decimalPlaces, numberCode, currency, dateFormat } : undefined
}

/** A list that goes on, or a row that came into one, looks like its neighbours. */
function formatOfNeighbours(sheet: OpenSheet, row: number, col: number): CellFormat | undefined {
  const above = row > 0 ? cellAt(sheet, row - 1, col)?.format : undefined
  const others = [cellAt(sheet, row + 1, col)?.format, row > 1 ? cellAt(sheet, row - 2, col)?.format : undefined]
  return above && others.some((other) => JSON.stringify(other) === JSON.stringify(above)) ? above : undefined
}

const withoutGaps = (format: CellFormat): CellFormat | undefined => {
  const entries = Object.entries(format).filter(([, value]) => value !== undefined && value !== false)
  return entries.length > 0 ? Object.fromEntries(entries) : undefined
}

/** A cell as somebody has typed it. */
export function typedCell(
  book: Book,
  sheet: OpenSheet,
  row: number,
  col: number,
  typed: string,
  runs?: RichTextRun[],
): Cell {
  const before = cellAt(sheet, row, col)
  const format = before?.format ?? (typed === '' ? undefined : formatOfNeighbours(sheet, row, col))
  const set = format || formatAt(sheet, row, col) ? { ...formatAt(sheet, row, col), ...format } : undefined
  const isOpen = !set?.numberFormat || set.numberFormat === 'general'
  const look = (found: CellFormat | undefined) =>
    found && isOpen ? withoutGaps({ ...format, ...found }) : format && withoutGaps(format)
  if (typed.startsWith('=') && typed.length > 1 && set?.numberFormat !== 'text') {
    const formula = toStoredFormula(typed, sheet, book.workbook, hasDecimalComma(book))
    const shown = toShownFormula(formula, sheet, book.workbook, hasDecimalComma(book))
    const found = look(formatOfResult(book, sheet, shown))
    return { value: null, formula, ...(found && { format: found }) }
  }
  const { value, format: read } = readTyped(typed, book.customs, set)
  const found = look(read)
  const isStyled =
    typeof value === 'string' && runs?.some((run) => Object.entries(run).some(([name, set]) => name !== 'text' && set))
  return { value, ...(found && { format: found }), ...(isStyled && { richText: runs }) }
}

export const typing = text('sheets:step.typing', 'Typing')

/** Empties cells and leaves their look. */
export function clearCells(book: Book, area: RangeBounds): void {
  const sheet = book.sheet()
  const writes = [...cellsIn(sheet, area)].flatMap(([row, col, { value, formula, format }]) =>
    value === null && formula === undefined ? [] : [writeCell(sheet, row, col, { value: null, format })],
  )
  book.change(text('sheets:step.clear', 'Clear'), writes)
}
