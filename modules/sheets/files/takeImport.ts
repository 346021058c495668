import { createDesignProject } from '~/modules/create/services/createDesignProject'
import { saveDesign } from '~/modules/create/services/store/saveDesign'
import { choose } from '~/modules/sheets/book/choose'
import { entriesOf } from '~/modules/sheets/book/differences'
import type { Book } from '~/modules/sheets/book/openBook'
import { firstSelection } from '~/modules/sheets/book/selection'
import { cellsIn, writeCell } from '~/modules/sheets/commands/cells'
import { freeName } from '~/modules/sheets/commands/sheets'
import { moveReferences } from '~/modules/sheets/formulas/references'
import { toStoredFormula } from '~/modules/sheets/formulas/storedFormula'
import { textWidth } from '~/modules/sheets/grid/measure'
import { MAX_COLS, MAX_ROWS, parseCellKey } from '~/modules/sheets/model/address'
import { areaKeys, type Write } from '~/modules/sheets/model/openSheet'
import type { Cell, Sheet, SpreadsheetData } from '~/modules/sheets/model/sheet'
import { openStored } from '~/modules/sheets/model/storedWorkbook'
import { createWorkbook, keyIn } from '~/modules/sheets/model/workbook'
import { text } from '~/packages/core/text'
import type { Design } from '~/shared/drawing/stored/design'
import type { FoundSheet } from './pendingImport'

const importing = text('sheets:step.import', 'Import')

const [narrowest, widest, margin] = [60, 320, 16]

/** Files with separated fields know nothing of widths: columns get as wide as what they hold. */
function fittingWidths({ cells, colWidths }: FoundSheet): Record<string, number> {
  if (Object.keys(colWidths).length > 0) return colWidths
  const widths = new Map<number, number>()
  for (const [key, { value }] of Object.entries(cells)) {
    const place = parseCellKey(key)
    if (!place || place.row > 100) continue
    const needed = Math.ceil(textWidth(String(value ?? '')) + margin)
    widths.set(place.col, Math.max(widths.get(place.col) ?? 0, needed))
  }
  return Object.fromEntries(
    [...widths].map(([col, width]) => [col, Math.min(widest, Math.max(narrowest, width))] as const),
  )
}

/** Sheets of a file as ours. Each has a name of its own: formulas find them by it. */
export function bookOf(found: FoundSheet[], usualName: string): SpreadsheetData {
  const taken = new Set<string>()
  const sheets = found.map((one): Sheet => {
    const { rowCount: _rows, columnCount: _columns, ...sheet } = one
    const plain = sheet.name.trim() || usualName
    let name = plain
    for (let count = 2; taken.has(name.toLowerCase()); count++) name = `${plain} ${count}`
    taken.add(name.toLowerCase())
    return { ...sheet, colWidths: fittingWidths(one), name, id: crypto.randomUUID() }
  })
  return { sheets, activeSheetId: sheets[0]?.id ?? '' }
}

/** Adds the sheets behind the open one, as one step that can be undone. */
export function importAsSheets(book: Book, data: SpreadsheetData): boolean {
  const ids = book.workbook.order().map(({ id }) => id)
  const added = data.sheets.map(({ id }) => id)
  ids.splice(ids.indexOf(book.sheetId.get()) + 1, 0, ...added)
  const source = openStored(createWorkbook(), data)
  const writes: Write[] = []
  const names: string[] = []
  for (const sheet of source.order())
    for (const write of entriesOf(sheet)) {
      const [part, key, value] = write
      if (part !== 'settings' || key !== keyIn(sheet, 'name')) writes.push(write)
      else {
        const name = freeName(book, String(value), undefined, names)
        names.push(name)
        writes.push([part, key, name])
      }
    }
  // Nobody needs the empty sheet with which a new workbook begins.
  const [first, second] = book.workbook.order()
  const isUntouched = first !== undefined && !second && first.cells.size === 0 && first.charts.size === 0
  const gone = isUntouched ? Array.from(entriesOf(first), ([part, key]): Write => [part, key, null]) : []
  const order = isUntouched ? added : ids
  const isDone = book.change(importing, [...writes, ...gone, ['workbook', 'order', order]])
  if (isDone) {
    book.sheetId.set(added[0] ?? ids[0] ?? '')
    book.selection.set(firstSelection(book.sheet()))
  }
  return isDone
}

/** Puts a sheet of a file over the cells from the active one on. */
export function importAtCell(book: Book, { cells, rowCount, columnCount, mergedCells = [] }: FoundSheet): boolean {
  const [sheet, { row, col }] = [book.sheet(), book.selection.get().active]
  const target = {
    startRow: row,
    startCol: col,
    endRow: Math.min(MAX_ROWS, row + rowCount) - 1,
    endCol: Math.min(MAX_COLS, col + columnCount) - 1,
  }
  const writes = new Map<string, Write>()
  const add = (write: Write) => writes.set(`${write[0]} ${write[1]}`, write)
  for (const [r, c] of cellsIn(sheet, target)) add(writeCell(sheet, r, c, { value: null }))
  for (const [key, cell] of Object.entries(cells)) {
    const place = parseCellKey(key)
    if (!place || place.row + row > target.endRow || place.col + col > target.endCol) continue
    const { formula, ...plain } = cell
    // Other sheets of the file don't come along: of what reads them the last result stays.
    const isOwn = formula !== undefined && !formula.includes('!')
    const moved: Cell = isOwn
      ? { ...plain, formula: toStoredFormula(`=${moveReferences(formula.slice(1), row, col)}`, sheet, book.workbook) }
      : plain
    add(writeCell(sheet, place.row + row, place.col + col, moved))
  }
  for (const merge of mergedCells) {
    const [startRow, endRow] = [merge.startRow + row, merge.endRow + row]
    const [startCol, endCol] = [merge.startCol + col, merge.endCol + col]
    if (endRow >= MAX_ROWS || endCol >= MAX_COLS) continue
    const [first, last] = areaKeys(sheet, { startRow, endRow, startCol, endCol })
    add(['settings', keyIn(sheet, `merge:${first}`), last])
  }
  const isDone = book.change(importing, [...writes.values()])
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
  await createDesignProject({ id, name, workspace_id, folder_id, project_type: 'sheet', source_template_id })
  const { outcome } = await saveDesign({ id, workspace_id, kind: 'sheet', current_version: null }, data)
  if (outcome === 'failed') throw new Error('The workbook could not be saved')
}
