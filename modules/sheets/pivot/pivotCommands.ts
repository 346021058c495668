/*
 * Makes sheets for pivot tables and changes what they are set to. The setting lives with the sheet
 * that shows the table and holds the id of the source, two corner keys and the config; the cells
 * of the table are not written here. Each command goes through `book.change` and hands back
 * whether that was done.
 */
import { chosenArea, tableAround } from '~/modules/sheets/book/choose'
import type { Book } from '~/modules/sheets/book/openBook'
import { firstSelection } from '~/modules/sheets/book/selection'
import { cellsIn } from '~/modules/sheets/commands/cells'
import { freeName } from '~/modules/sheets/commands/sheets'
import { MAX_ROWS, type RangeBounds } from '~/modules/sheets/model/address'
import { areaKeys, type OpenSheet, type Write } from '~/modules/sheets/model/openSheet'
import { keyIn } from '~/modules/sheets/model/workbook'
import { text } from '~/packages/core/text'
import type { PivotConfig } from './pivotConfig'
import { type PivotSetting, pivotOf } from './pivotSource'

const changing = text('sheets:step.pivot', 'Pivot table')

/** Rows that are written below the last one later belong to a table, too, unless something else stands there. */
function openEnded(sheet: OpenSheet, table: RangeBounds): RangeBounds {
  // Only the first find matters, so the search stops there. It looks just at the columns of the
  // table; what stands beside them does not hold it back.
  const isLast = cellsIn(sheet, { ...table, startRow: table.endRow + 1, endRow: MAX_ROWS - 1 }).next().done === true
  return isLast ? { ...table, endRow: MAX_ROWS - 1 } : table
}

/** Up to the last row that holds anything. */
export function filledPart(sheet: OpenSheet, area: RangeBounds): RangeBounds {
  // An area that holds nothing shrinks to its first row. The last row that comes by wins, which
  // relies on `cellsIn` going from top to bottom.
  let endRow = area.startRow
  for (const [row] of cellsIn(sheet, area)) endRow = row
  return { ...area, endRow }
}

/** One cell stands for the table around it. */
function rangeToRead(book: Book): RangeBounds {
  const [sheet, area] = [book.sheet(), chosenArea(book)]
  const isOne = area.startRow === area.endRow && area.startCol === area.endCol
  const table = isOne ? tableAround(sheet, { row: area.startRow, col: area.startCol }) : area
  return openEnded(sheet, table)
}

/** A sheet of its own that summarises what is chosen. */
export function insertPivot(book: Book, name: string): boolean {
  const [source, id] = [book.sheet(), crypto.randomUUID()]
  const [first, last] = areaKeys(source, rangeToRead(book))
  // No field is chosen yet, so there is nothing to group or to work out until the config is
  // changed.
  const config: PivotConfig = {
    rowFields: [],
    columnFields: [],
    valueFields: [],
    showSubtotals: true,
    showColumnTotals: true,
  }
  const pivot: PivotSetting = { sheetId: source.id, first, last, config }
  const ids = book.workbook.order().map((sheet) => sheet.id)
  // Puts the new sheet right behind its source: with the source a, the order a, b becomes a, new,
  // b.
  ids.splice(ids.indexOf(source.id) + 1, 0, id)
  // Name, setting and place in the order go into one change. The frozen row is the one in which
  // the headers of the table stand.
  const writes: Write[] = [
    ['settings', keyIn(id, 'name'), freeName(book, name)],
    ['settings', keyIn(id, 'pivot'), pivot],
    ['settings', keyIn(id, 'frozenRows'), 1],
    ['workbook', 'order', ids],
  ]
  const isDone = book.change(changing, writes)
  // The new sheet is opened only once it has been written. Its id is set first, because the
  // selection is made for the sheet that `book.sheet()` then gives.
  if (isDone) {
    book.sheetId.set(id)
    book.selection.set(firstSelection(book.sheet()))
  }
  return isDone
}

/**
 * Only the named parts are replaced, and each as a whole: a new list of `rowFields` takes the
 * place of the old one, and `sort: undefined` ends the sorting.
 */
export function changePivot(book: Book, sheet: OpenSheet, changes: Partial<PivotConfig>): boolean {
  const pivot = pivotOf(sheet)
  if (!pivot) return false
  const next: PivotSetting = { ...pivot, config: { ...pivot.config, ...changes } }
  return book.change(changing, [['settings', keyIn(sheet, 'pivot'), next]])
}

/**
 * The source sheet is needed to turn the range into keys, so nothing changes if it is gone. The
 * config stays, and a single cell is not widened to the table around it as it is on inserting.
 */
export function changePivotRange(book: Book, sheet: OpenSheet, range: RangeBounds): boolean {
  const pivot = pivotOf(sheet)
  const source = pivot && book.workbook.sheets.get(pivot.sheetId)
  if (!pivot || !source) return false
  const [first, last] = areaKeys(source, openEnded(source, range))
  return book.change(changing, [['settings', keyIn(sheet, 'pivot'), { ...pivot, first, last }]])
}
