/*
 * Brings the sheets of a read file into the app in three ways: as new sheets of the open book,
 * over the cells from the active one on, or as a workbook of its own. bookOf turns found sheets
 * into stored data, which importAsSheets and importAsWorkbook take; importAtCell works on a found
 * sheet directly. Both ways into the open book gather all their writes first and hand them to one
 * book.change, and move the selection only if that succeeds. Column widths and row heights come
 * from fitting in each case.
 */
import { createDesignProject } from '~/modules/create/services/createDesignProject'
import { saveDesign } from '~/modules/create/services/store/saveDesign'
import { choose } from '~/modules/sheets/book/choose'
import { entriesOf } from '~/modules/sheets/book/differences'
import type { Book } from '~/modules/sheets/book/openBook'
import { firstSelection } from '~/modules/sheets/book/selection'
import { writeBook } from '~/modules/sheets/book/writeBook'
import { cellsIn, writeCell } from '~/modules/sheets/commands/cells'
import { mergeCells, partCells } from '~/modules/sheets/commands/merging'
import { freeName } from '~/modules/sheets/commands/sheets'
import { type Customs, formatValue } from '~/modules/sheets/formats/formatValue'
import { moveReferences } from '~/modules/sheets/formulas/references'
import { toStoredFormula } from '~/modules/sheets/formulas/storedFormula'
import { readTokens } from '~/modules/sheets/formulas/tokens'
import { usualHeight, usualWidth } from '~/modules/sheets/grid/geometry'
import { heightOf, textWidth } from '~/modules/sheets/grid/measure'
import { storedLook } from '~/modules/sheets/grid/storedLook'
import { type CellPosition, MAX_COLS, MAX_ROWS, overlap, parseCellKey } from '~/modules/sheets/model/address'
import { mergesOf, type OpenSheet, type Write } from '~/modules/sheets/model/openSheet'
import type { Cell, Sheet, SpreadsheetData } from '~/modules/sheets/model/sheet'
import { openStored, ruleById } from '~/modules/sheets/model/storedWorkbook'
import { createWorkbook, keyIn } from '~/modules/sheets/model/workbook'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { Design } from '~/shared/drawing/stored/design'
import type { FoundSheet } from './pendingImport'

const importing = text('sheets:step.import', 'Import')

/**
 * The margin is added to the measured text before the upper limit applies: a text of 310 needs 326
 * and gets 320.
 */
const [narrowest, widest, margin] = [60, 320, 16]

/** So many rows show how wide a text is; a larger number may come later, and shows nothing where it doesn't fit. */
const firstRows = 100

/**
 * Columns get as wide as what they hold where the file says nothing of their widths, and as their numbers in any case: those are
 * written in the reader's own way. Rows get as high as their lines.
 */
function fitting(
  { cells, colWidths, rowHeights }: FoundSheet,
  customs: Customs,
): Pick<FoundSheet, 'colWidths' | 'rowHeights'> {
  // One known width is enough to count the widths as given by the file; texts then no longer widen
  // a column.
  const isKnown = Object.keys(colWidths).length > 0
  const widths = new Map<number, number>()
  const largest = new Map<number, number>()
  const places = Object.entries(cells).flatMap(([key, cell]) => {
    const place = parseCellKey(key)
    return place && cell.value !== null ? [{ ...place, ...cell }] : []
  })
  for (const { row, col, value, format } of places) {
    if (typeof value === 'number') {
      const size = Math.abs(value)
      // Measuring is slow work for long sheets, so further down only a number at least ten times
      // the largest so far is measured: after 5 a 49 is passed over, a 50 is not.
      if (row > firstRows && size < 10 * (largest.get(col) ?? 0)) continue
      largest.set(col, Math.max(largest.get(col) ?? 0, size))
    } else if (isKnown || row > firstRows) continue
    const lines = formatValue(value, format, customs).split('\n')
    const needed = Math.ceil(Math.max(...lines.map((line) => textWidth(line, format))) + margin)
    widths.set(col, Math.max(widths.get(col) ?? 0, Math.min(widest, needed)))
  }
  // Some programs store formulas without what they come to, which may be longer than all above it.
  for (const [key, { value, formula }] of Object.entries(cells)) {
    // An empty value with a formula has nothing to measure, so its column gets at least the usual
    // width.
    const col = formula !== undefined && value === null ? parseCellKey(key)?.col : undefined
    if (col !== undefined && !isKnown) widths.set(col, Math.max(widths.get(col) ?? 0, usualWidth))
  }
  const fitted: Record<string, number> = { ...colWidths }
  for (const [col, width] of widths) {
    // Where the file gives widths, a column without one counts as usually wide and is written only
    // if a number needs more.
    const least = isKnown ? (colWidths[col] ?? usualWidth) : narrowest
    if (!isKnown || width > least) fitted[col] = Math.max(least, width)
  }
  // Heights come after widths, because wrapped text breaks at the final width of its column.
  const heights: Record<string, number> = { ...rowHeights }
  for (const { row, col, value, format } of places) {
    // A height from the file wins over a measured one.
    if (typeof value !== 'string' || rowHeights[row] !== undefined) continue
    if (format?.wrap !== 'wrap' && !value.includes('\n')) continue
    const height = heightOf(value, format, fitted[col] ?? usualWidth)
    // The highest cell decides for its row, and a row that needs no more than the usual height
    // gets no entry.
    if (height > (heights[row] ?? usualHeight)) heights[row] = height
  }
  return { colWidths: fitted, rowHeights: heights }
}

/** Sheets of a file as ours. Each has a name of its own: formulas find them by it. */
export function bookOf(found: FoundSheet[], usualName: string, customs: Customs): SpreadsheetData {
  const taken = new Set<string>()
  const sheets = found.map((one): Sheet => {
    // These three describe the found sheet only and are kept out of the stored one.
    const { rowCount: _rows, columnCount: _columns, hasHeadings: _headings, ...sheet } = one
    const plain = sheet.name.trim() || usualName
    let name = plain
    // Names are compared without regard to case: after "Data" a sheet "data" becomes "data 2", and
    // the next one "data 3".
    for (let count = 2; taken.has(name.toLowerCase()); count++) name = `${plain} ${count}`
    taken.add(name.toLowerCase())
    return { ...sheet, ...fitting(one, customs), name, id: crypto.randomUUID() }
  })
  // A hidden sheet is opened only if there is no visible one.
  const first = sheets.find(({ isHidden }) => !isHidden) ?? sheets[0]
  return { sheets, activeSheetId: first?.id ?? '' }
}

/** Adds the sheets behind the open one, as one step that can be undone. */
export function importAsSheets(book: Book, data: SpreadsheetData): boolean {
  // The order is read before the change, as it has to hold the old sheets and the new ones
  // together.
  const ids = book.workbook.order().map(({ id }) => id)
  const added = data.sheets.map(({ id }) => id)
  ids.splice(ids.indexOf(book.sheetId.get()) + 1, 0, ...added)
  // The data is opened in a separate workbook, so that its sheets can be read as entries and these
  // written into the open book.
  const source = openStored(createWorkbook(), data)
  const writes: Write[] = []
  const names: string[] = []
  for (const sheet of source.order())
    for (const write of entriesOf(sheet)) {
      const [part, key, value] = write
      if (part !== 'settings' || key !== keyIn(sheet, 'name')) writes.push(write)
      else {
        // The book doesn't know the new sheets until the change is made, so names given in this
        // round are passed along to keep two of them from getting the same one.
        const name = freeName(book, String(value), undefined, names)
        names.push(name)
        writes.push([part, key, name])
      }
    }
  // Nobody needs the empty sheet with which a new workbook begins.
  const [first, second] = book.workbook.order()
  const isUntouched = first !== undefined && !second && first.cells.size === 0 && first.charts.size === 0
  // Writing null for each of its entries takes the empty sheet away, within the same step.
  const gone = isUntouched ? Array.from(entriesOf(first), ([part, key]): Write => [part, key, null]) : []
  const order = isUntouched ? added : ids
  const isDone = book.change(importing, [...writes, ...gone, ['workbook', 'order', order]])
  if (isDone) {
    // The new sheets can be opened only after the change. The selection follows last, since it is
    // made for the sheet that is then open.
    book.sheetId.set(data.activeSheetId || (ids[0] ?? ''))
    book.selection.set(firstSelection(book.sheet()))
  }
  return isDone
}

/** What lies around the cells of a sheet: sizes, what is hidden, and colours by rule, from another cell on. */
function frameAt(sheet: OpenSheet, found: FoundSheet, customs: Customs, { row, col }: CellPosition): Write[] {
  // An empty sheet takes the sizes of the file as they are. One with cells only grows, so that
  // what it already shows keeps its room.
  const isEmpty = sheet.cells.size === 0
  const { colWidths, rowHeights } = fitting(found, customs)
  const { hiddenRows = [], hiddenCols = [], conditionalFormats = [], frozenRows, frozenCols, hidesGridlines } = found
  const sizes = (kind: 'rows' | 'cols', wanted: Record<string, number>, from: number): Write[] =>
    Object.entries(wanted).flatMap(([at, size]): Write[] => {
      // Places in the file count from its own first cell: width 1 of a file put at column 3
      // belongs to column 4.
      const [isRow, index] = [kind === 'rows', Number(at) + from]
      if (index >= (isRow ? MAX_ROWS : MAX_COLS)) return []
      const id = sheet[kind].idAt(index)
      const now = sheet[kind].sizes.get(id) ?? (isRow ? usualHeight : usualWidth)
      return isEmpty || size > now ? [[isRow ? 'rowHeights' : 'colWidths', keyIn(sheet, id), size]] : []
    })
  const rules = conditionalFormats.flatMap((rule): Write[] => {
    // A rule that begins beyond the edge of the sheet is dropped, and one that only ends there is
    // cut off.
    const [startRow, startCol] = [rule.startRow + row, rule.startCol + col]
    if (startRow >= MAX_ROWS || startCol >= MAX_COLS) return []
    const [endRow, endCol] = [Math.min(MAX_ROWS - 1, rule.endRow + row), Math.min(MAX_COLS - 1, rule.endCol + col)]
    // With a new id, the same file brought in twice doesn't write over its earlier rules.
    const placed = { ...rule, id: crypto.randomUUID(), startRow, startCol, endRow, endCol }
    return [['settings', keyIn(sheet, `rule:${placed.id}`), ruleById(sheet, placed)]]
  })
  // Hidden rows and columns are kept by id rather than by number, so the shifted place is looked
  // up first.
  const hidden = [
    ...hiddenRows.filter((at) => at + row < MAX_ROWS).map((at) => `hiddenRow:${sheet.rows.idAt(at + row)}`),
    ...hiddenCols.filter((at) => at + col < MAX_COLS).map((at) => `hiddenCol:${sheet.cols.idAt(at + col)}`),
  ]
  // Frozen rows and columns and gridlines concern the sheet as a whole, so they come along only
  // when the file fills an empty sheet from its first cell.
  const whole = isEmpty && row === 0 && col === 0 ? { frozenRows, frozenCols, hidesGridlines } : {}
  return [
    ...sizes('rows', rowHeights, row),
    ...sizes('cols', colWidths, col),
    ...rules,
    ...hidden.map((name): Write => ['settings', keyIn(sheet, name), true]),
    ...Object.entries(whole).flatMap(([name, value]): Write[] =>
      value === undefined ? [] : [['settings', keyIn(sheet, name), value]],
    ),
  ]
}

/** Puts a sheet of a file over the cells from the active one on. */
export function importAtCell(book: Book, found: FoundSheet): boolean {
  const { cells, rowCount, columnCount, mergedCells = [] } = found
  const [sheet, { row, col }] = [book.sheet(), book.selection.get().active]
  // The ends are included: three rows from row 2 on end at row 4. What would go beyond the last
  // row or column is cut off.
  const target = {
    startRow: row,
    startCol: col,
    endRow: Math.min(MAX_ROWS, row + rowCount) - 1,
    endCol: Math.min(MAX_COLS, col + columnCount) - 1,
  }
  // There is one write for each part and key, and a later one replaces an earlier one. So the
  // target can be cleared first and then filled.
  const writes = new Map<string, Write>()
  const add = (write: Write) => writes.set(`${write[0]} ${write[1]}`, write)
  for (const [r, c] of cellsIn(sheet, target)) add(writeCell(sheet, r, c, { value: null }))
  // They would hide what comes in.
  for (const merge of mergesOf(sheet)) if (overlap(merge, target)) add(partCells(sheet, merge))
  for (const [key, cell] of Object.entries(cells)) {
    const place = parseCellKey(key)
    // Cells outside the target are left out, as nothing was cleared for them.
    if (!place || place.row + row > target.endRow || place.col + col > target.endCol) continue
    const { formula, ...plain } = cell
    // Other sheets of the file don't come along: of what reads them the last result stays.
    const isOwn = formula !== undefined && readTokens(formula).every(({ kind }) => kind !== 'sheet')
    // References move as far as the cells do. The leading "=" is taken off for this and put back
    // before the formula is stored.
    const moved: Cell = isOwn
      ? { ...plain, formula: toStoredFormula(`=${moveReferences(formula.slice(1), row, col)}`, sheet, book.workbook) }
      : plain
    add(writeCell(sheet, place.row + row, place.col + col, moved))
  }
  for (const merge of mergedCells) {
    const [startRow, endRow] = [merge.startRow + row, merge.endRow + row]
    const [startCol, endCol] = [merge.startCol + col, merge.endCol + col]
    // A merge that would cross the edge is left out as a whole; its cells still come in as far as
    // they fit.
    if (endRow >= MAX_ROWS || endCol >= MAX_COLS) continue
    add(mergeCells(sheet, { startRow, endRow, startCol, endCol }))
  }
  // frameAt looks at the sheet before the change, so "empty" means empty before this import.
  const isDone = book.change(importing, [...writes.values(), ...frameAt(sheet, found, book.customs, { row, col })])
  if (isDone) choose(book, target)
  return isDone
}

/** Keeps the sheets as a workbook of their own, beside the open one. Sent again with the same id it is made once. */
export async function importAsWorkbook(
  id: string,
  name: string,
  { workspace_id, folder_id }: Design,
  data: SpreadsheetData,
  source_template_id?: string,
): Promise<void> {
  const begins = source_template_id ? undefined : 'imported'
  // The design is created first, and its content is then saved under the same id, with no earlier
  // version to build on.
  await createDesignProject({ id, name, workspace_id, folder_id, project_type: 'sheet', source_template_id, begins })
  const { activeSheetId, currency = 'EUR' } = data
  const look = storedLook(data, { locale: 'en', currency })
  const open = { ...look, activeSheetId, currency, region: translations.language }
  const file = await writeBook(open, () => true)
  const { outcome } = await saveDesign({ id, workspace_id, kind: 'sheet', current_version: null }, file)
  // Throwing lets the caller learn of the failure, as nothing is returned.
  if (outcome === 'failed') throw new Error('The workbook could not be saved')
}
