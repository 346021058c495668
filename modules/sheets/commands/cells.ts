/*
 * Turns what somebody types into a stored cell, and back into text for the editor. typedCell
 * settles on a format from the cell itself, its row and column, its neighbours and the typed text,
 * and hands formulas to formulaCell. Functions that change cells end in writeCell, which decides
 * what is worth storing, while cellsIn is the shared way to walk the stored cells of an area. The
 * isFound mark runs through all of it: false means that somebody chose the number look.
 */
import type { Book } from '~/modules/sheets/book/openBook'
import { hasDecimalComma as isWithComma } from '~/modules/sheets/formats/customs'
import { editedText, readTyped } from '~/modules/sheets/formats/readTyped'
import { withPlaces } from '~/modules/sheets/formulas/resultLook'
import { shiftFormulaReferences } from '~/modules/sheets/formulas/references'
import { toShownFormula, toStoredFormula } from '~/modules/sheets/formulas/storedFormula'
import { formatAt } from '~/modules/sheets/grid/cellFormat'
import type { RangeBounds } from '~/modules/sheets/model/address'
import { linkOfText } from '~/modules/sheets/links/linkOfText'
import { cellAt, keyAt, type OpenSheet, type Write } from '~/modules/sheets/model/openSheet'
import { chosenPart, withoutNumbers } from '~/modules/sheets/model/numberLook'
import type { Cell, CellFormat, RichTextRun } from '~/modules/sheets/model/sheet'
import { keyIn } from '~/modules/sheets/model/workbook'
import { text } from '~/packages/core/text'

export const hasDecimalComma = ({ customs }: Pick<Book, 'customs'>): boolean => isWithComma(customs.locale)

/** Nothing is stored where nothing is set. */
export const writeCell = (sheet: OpenSheet, row: number, col: number, cell: Cell): Write => {
  // An empty string counts as nothing, but 0 does not, and a formula keeps its cell although its
  // value is null. An empty cell with a format keeps only that, so its link and rich text go;
  // without one, null is written.
  const isEmpty = (cell.value === null || cell.value === '') && cell.formula === undefined
  const kept = isEmpty ? (cell.format ? { value: null, format: cell.format } : null) : cell
  return ['cells', keyIn(sheet, keyAt(sheet, row, col)), kept]
}

/** The cells of an area that hold anything, also where it is a whole column. */
export function* cellsIn(sheet: OpenSheet, area: RangeBounds): Generator<[row: number, col: number, cell: Cell]> {
  const { rows, cols, cells, usedCols } = sheet
  // Columns are stored by id, so their positions are looked up first and sorted to yield each row
  // from left to right.
  const wanted = Array.from(usedCols, (id): [col: number, id: number] => [cols.indexOf(id), id])
    .filter(([col]) => col >= area.startCol && col <= area.endCol)
    .toSorted(([one], [other]) => one - other)
  // Walks whichever is shorter: for rows 0 to 9 in a sheet with 500 stored rows it counts ten
  // indexes, for a whole column with three stored rows it visits just those three.
  const isShort = area.endRow - area.startRow < cells.size
  const found = isShort
    ? Array.from({ length: area.endRow - area.startRow + 1 }, (_, at) => area.startRow + at)
    : [...cells.keys()].map(rows.indexOf).toSorted((one, other) => one - other)
  for (const row of found) {
    // Matters for the second way, where stored rows outside the area come along too.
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

/** A list that goes on, or a row that came into one, looks like its neighbours. */
function formatOfNeighbours(sheet: OpenSheet, row: number, col: number): CellFormat | undefined {
  // For row 5 this looks at rows 4, 6 and 3. Row 4 must have a format, and one of the other two
  // the same one, so a single formatted neighbour is not enough.
  const [above, ...others] = [row - 1, row + 1, row - 2].map((at) => {
    const format = at >= 0 ? cellAt(sheet, at, col)?.format : undefined
    // Whether a look was chosen or found must not make two neighbours differ; JSON.stringify
    // leaves out undefined.
    return format && { ...format, isFound: undefined }
  })
  return above && others.some((other) => JSON.stringify(other) === JSON.stringify(above)) ? above : undefined
}

/** Whether a formula does in its cell what the one above does there. */
function goesOn(book: Book, sheet: OpenSheet, row: number, col: number, formula: string): boolean {
  const above = row > 0 ? cellAt(sheet, row - 1, col)?.formula : undefined
  if (above === undefined) return false
  // Compared as shown, not as stored: =A1*2 above, shifted by one row, equals =A2*2 here.
  const [before, now] = [above, formula].map((one) => toShownFormula(one, sheet, book.workbook))
  return shiftFormulaReferences(before ?? '', 1, 0) === now
}

const withoutGaps = (format: CellFormat | undefined): CellFormat | undefined => {
  const { isFound, ...look } = format ?? {}
  // False is dropped like undefined, but isFound survives as false, because there it has a
  // meaning. Alone it is no look: { bold: false, isFound: false } gives undefined.
  const entries = Object.entries(look).filter(([, value]) => value !== undefined && value !== false)
  return entries.length > 0 ? { ...Object.fromEntries(entries), ...(isFound !== undefined && { isFound }) } : undefined
}

const hasTime = (format: CellFormat | undefined) => /h/i.test(format?.dateFormat ?? '')
const isMoment = (format: CellFormat | undefined) => format?.numberFormat === 'date' || format?.numberFormat === 'time'

/** The look of the cells above is for values that fit it: below amounts 7 is one, below days it is 7. */
function fits(look: CellFormat, read: CellFormat | undefined, usual: string): boolean {
  const [kind, own] = [look.numberFormat ?? 'general', read?.numberFormat]
  // A plain 7 below days has no kind of its own and does not fit. A day typed with a time fits
  // only a look that shows hours, or the time would be hidden.
  if (isMoment(look) || isMoment(read)) return kind === own && (own === 'time' || !hasTime(read) || hasTime(look))
  if (own === 'currency')
    return (look.currency ?? usual) === read?.currency && (kind === 'currency' || kind === 'accounting')
  return own !== 'percent' || kind === 'percent'
}

function formulaCell(book: Book, sheet: OpenSheet, row: number, col: number, typed: string): Cell {
  const before = cellAt(sheet, row, col)
  const formula = toStoredFormula(typed, sheet, book.workbook, hasDecimalComma(book))
  // Called only if the cell has no format yet. A formula that continues the one above takes its
  // whole format, any other takes just the look its neighbours share, without the number part.
  const ofOthers = () => {
    const format = formatOfNeighbours(sheet, row, col)
    return goesOn(book, sheet, row, col, formula) ? cellAt(sheet, row - 1, col)?.format : withoutNumbers(format)
  }
  // A day that was typed there before says nothing about the result, nor does what the former formula came to.
  const isOther =
    before?.formula === undefined ? isMoment(before?.format) : book.calculation.formatAt(sheet, row, col)?.isFound
  // A number look that was chosen, with isFound false, outlives a new formula; one that was merely
  // found is dropped.
  const isOpen = before?.format?.isFound !== false && isOther
  const format = withoutGaps(before?.format ? (isOpen ? withoutNumbers(before.format) : before.format) : ofOthers())
  return { value: null, formula, ...(format && { format }) }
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
  // What a former formula brought along is not the cell's own look; just the chosen part of it
  // stays.
  const own = before?.formula === undefined ? before?.format : chosenPart(before.format)
  const ofLines = formatAt(sheet, row, col, own)
  // A lone "=" is text, and so is a formula in a cell formatted as text.
  if (typed.startsWith('=') && typed.length > 1 && ofLines?.numberFormat !== 'text')
    return formulaCell(book, sheet, row, col, typed)
  const ofOthers = own || typed === '' ? undefined : formatOfNeighbours(sheet, row, col)
  const read = readTyped(typed, book.customs, { ...ofLines, ...ofOthers })
  // Judged by a reading without any format, so that the neighbours' look cannot influence its own
  // test. If 7 stands below days, the test fails, the value is read again without their format,
  // and their number look is left off.
  const isFitting = !ofOthers || fits(ofOthers, readTyped(typed, book.customs).format, book.customs.currency)
  const format = own ?? (isFitting ? ofOthers : withoutNumbers(ofOthers))
  const set = { ...ofLines, ...format }.numberFormat ?? 'general'
  const { value } = isFitting ? read : readTyped(typed, book.customs, ofLines)
  // The format read from the text counts only where no kind of number is set yet.
  const look = withoutGaps(set === 'general' ? { ...format, ...read.format } : format)
  const found = look && ofOthers && isFitting ? withPlaces(look, value) : look
  const isStyled =
    typeof value === 'string' && runs?.some((run) => Object.entries(run).some(([name, on]) => name !== 'text' && on))
  // Corrected words still lead where they did.
  const isKept = typeof value === 'string' && before?.formula === undefined && !linkOfText(value)
  const link = isKept ? before?.link : undefined
  return { value, ...(found && { format: found }), ...(isStyled && { richText: runs }), ...(link && { link }) }
}

export const typing = text('sheets:step.typing', 'Typing')

/** Empties cells and leaves their look. */
export function clearCells(book: Book, area: RangeBounds): void {
  const sheet = book.sheet()
  // Cells that hold nothing but a look are skipped, as they would be written back unchanged.
  const writes = [...cellsIn(sheet, area)].flatMap(([row, col, { value, formula, format }]) =>
    value === null && formula === undefined ? [] : [writeCell(sheet, row, col, { value: null, format })],
  )
  book.change(text('sheets:step.clear', 'Clear'), writes)
}
