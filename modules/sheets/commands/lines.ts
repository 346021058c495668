/*
 * Inserts, deletes, hides, sizes and freezes rows and columns, with one code path for both kinds.
 * Lines are addressed by index from outside, but writes are keyed by their ids, which sheet[kind]
 * supplies. Each command gathers its writes first and hands them to book.change in one call, so
 * that merges, cells and places change together.
 */
import type { Book } from '~/modules/sheets/book/openBook'
import { choose } from '~/modules/sheets/book/choose'
import { MAX_COLS, MAX_ROWS, type RangeBounds } from '~/modules/sheets/model/address'
import { mergesOf, type OpenSheet, type Write } from '~/modules/sheets/model/openSheet'
import { keyIn } from '~/modules/sheets/model/workbook'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'
import { cellsIn, writeCell } from './cells'
import { mergeCells, partCells } from './merging'

/**
 * Besides naming the direction, the value is used as a key: for sheet[kind], and as the first part
 * of a write that places lines.
 */
export type Kind = 'rows' | 'cols'

const words = {
  rows: {
    insert: text('sheets:step.insertRows', 'Insert rows'),
    remove: text('sheets:step.deleteRows', 'Delete rows'),
  },
  cols: {
    insert: text('sheets:step.insertCols', 'Insert columns'),
    remove: text('sheets:step.deleteCols', 'Delete columns'),
  },
}

/**
 * Spans the full sheet in the other direction, so cellsIn meets every stored cell of these lines.
 */
const linesAt = (kind: Kind, from: number, to: number): RangeBounds =>
  kind === 'rows'
    ? { startRow: from, endRow: to, startCol: 0, endCol: MAX_COLS - 1 }
    : { startRow: 0, endRow: MAX_ROWS - 1, startCol: from, endCol: to }

/** New rows or columns before a place. What is written in the last ones would be pushed out of the sheet. */
export function insertLines(book: Book, kind: Kind, at: number, count: number): void {
  const sheet = book.sheet()
  const most = kind === 'rows' ? MAX_ROWS : MAX_COLS
  // Takes just the first cell found and stops there. For two new rows it looks at the last two of
  // the sheet; a cell that has only a format is found as well and also stops the insertion.
  const [pushed] = cellsIn(sheet, linesAt(kind, most - count, most - 1))
  if (pushed) {
    showToast({
      kind: 'error',
      title: translations.t('sheets:noRoom', 'There is no room: the last cells of the sheet are in use'),
    })
    return
  }
  const places = sheet[kind].insert(at, count)
  const isDone = book.change(
    words[kind].insert,
    places.map(([id, place]): Write => [kind, keyIn(sheet, id), place]),
  )
  // The new lines are chosen only once the change has gone through.
  if (isDone) choose(book, linesAt(kind, at, at + count - 1))
}

/** Merged cells that lose their first row or column go on from the next one. */
function mergesWithout(sheet: OpenSheet, kind: Kind, from: number, to: number): Write[] {
  return mergesOf(sheet).flatMap((merge): Write[] => {
    const [start, end] = kind === 'rows' ? [merge.startRow, merge.endRow] : [merge.startCol, merge.endCol]
    // Only merges whose first line is deleted need new writes, because they are stored under their
    // first cell.
    if (start < from || start > to) return []
    const gone = partCells(sheet, merge)
    if (end <= to) return [gone]
    // If rows 2 to 4 go, a merge over rows 3 to 6 is parted and stored again from row 5 to 6. One
    // that ends within the deleted rows is just parted.
    return [gone, mergeCells(sheet, { ...merge, [kind === 'rows' ? 'startRow' : 'startCol']: to + 1 })]
  })
}

/** Their cells go with them, so that whoever opens the workbook later finds the same as those who have it open. */
export function deleteLines(book: Book, kind: Kind, from: number, to: number): void {
  const sheet = book.sheet()
  // No format is passed on, so writeCell writes null and nothing of the cell remains.
  const cells = [...cellsIn(sheet, linesAt(kind, from, to))].map(([row, col]) =>
    writeCell(sheet, row, col, { value: null }),
  )
  const places = sheet[kind].remove(from, to).map(([id, place]): Write => [kind, keyIn(sheet, id), place])
  book.change(words[kind].remove, [...mergesWithout(sheet, kind, from, to), ...cells, ...places])
}

const hiding = text('sheets:step.hide', 'Hide')
const showing = text('sheets:step.show', 'Show')

export function hideLines(book: Book, kind: Kind, from: number, to: number, isHidden: boolean): void {
  const sheet = book.sheet()
  const writes: Write[] = []
  for (let index = from; index <= to; index++) {
    const id = sheet[kind].idAt(index)
    // Lines that are already in the wanted state get no write.
    if (sheet[kind].hidden.has(id) === isHidden) continue
    // Hidden is stored as true, and showing a line again removes the entry instead of storing
    // false.
    writes.push(['settings', keyIn(sheet, `${kind === 'rows' ? 'hiddenRow' : 'hiddenCol'}:${id}`), isHidden || null])
  }
  book.change(isHidden ? hiding : showing, writes)
}

export function sizeLines(book: Book, kind: Kind, from: number, to: number, size: number): void {
  const sheet = book.sheet()
  const part = kind === 'rows' ? 'rowHeights' : 'colWidths'
  // Both ends are included, hence the one more, and each line gets the same rounded size.
  const writes = Array.from({ length: to - from + 1 }, (_, at): Write => [
    part,
    keyIn(sheet, sheet[kind].idAt(from + at)),
    Math.round(size),
  ])
  book.change(text('sheets:step.size', 'Size'), writes)
}

/** So many rows and columns stay in view. */
export function freeze(book: Book, frozenRows: number, frozenCols: number): void {
  const sheet = book.sheet()
  const wanted = { frozenRows, frozenCols }
  // An unset count is taken as 0, and only counts that differ are written. With nothing frozen
  // yet, one row and no columns write frozenRows alone; going back to 0 writes null.
  const writes = Object.entries(wanted)
    .filter(([name, count]) => (sheet.settings.get(name) ?? 0) !== count)
    .map(([name, count]): Write => ['settings', keyIn(sheet, name), count || null])
  book.change(text('sheets:step.freeze', 'Freeze'), writes)
}
