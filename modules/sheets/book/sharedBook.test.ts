/*
 * Plays two pages that share a workbook without a network: each has a stored version and a Yjs
 * document of its own, and the state of one document is applied to the other. A write enters the
 * document first and reaches the workbook only through the callback given to shareBook, as remote
 * changes do.
 */
import { expect, it } from 'vitest'
import { applyUpdate, Doc, encodeStateAsUpdate, mergeUpdates } from 'yjs'
import { formatAt } from '~/modules/sheets/grid/cellFormat'
import { cellAt, keyAt, mergesOf, type Write } from '~/modules/sheets/model/openSheet'
import { emptySheet, type SpreadsheetData } from '~/modules/sheets/model/sheet'
import { openStored, writeStored } from '~/modules/sheets/model/storedWorkbook'
import { createWorkbook, keyIn } from '~/modules/sheets/model/workbook'
import { differences } from './differences'
import { shareBook } from './sharedBook'

const id = '6ae3107e-5a1a-483f-9ba4-b3291ba2d3d4'
const data: SpreadsheetData = {
  activeSheetId: id,
  sheets: [{ ...emptySheet('Prices', id), cells: { A1: { value: 1 }, A2: { value: 2 }, A20: { value: 20 } } }],
}

/** A page that has opened a stored version and follows what others write. */
function openPage(stored = data) {
  const workbook = openStored(createWorkbook(), stored)
  const ydoc = new Doc()
  const sent: Uint8Array[] = []
  ydoc.on('update', (update: Uint8Array, origin: unknown) => origin !== 'remote' && sent.push(update))
  const shared = shareBook(ydoc, workbook.read, (writes) => void workbook.write(writes))
  const sheet = workbook.sheets.get(id)!
  return {
    ...shared,
    workbook,
    sheet,
    ydoc,
    sent,
    // Reads the row that stands at this index now, whereas a write made by set stays with the row
    // that stood there when it was made.
    value: (row: number) => cellAt(sheet, row, 0)?.value ?? null,
    set: (row: number, value: number): Write => ['cells', keyIn(id, keyAt(sheet, row, 0)), { value }],
    insertRow: (at: number) => sheet.rows.insert(at, 1).map(([row, place]): Write => ['rows', keyIn(id, row), place]),
    stored: () =>
      writeStored(
        workbook,
        { valueAt: (open, row, col) => cellAt(open, row, col)?.value ?? null, formatAt, linkAt: () => undefined },
        id,
      ),
  }
}
/**
 * Sends the whole state each time, which does no harm, as Yjs passes over what a document already
 * has. The origin keeps these updates out of the undo steps and out of what counts as sent.
 */
const tell = (from: Doc, to: Doc) => applyUpdate(to, encodeStateAsUpdate(from), 'remote')

it('inserts a row with less than 200 bytes, and leaves the text of a colleague in its row', () => {
  const [one, other] = [openPage(), openPage()]
  // Made before the row is inserted, so it means the row of A20 wherever that goes: index 20 after
  // the insertion, 19 again once it is undone.
  const typed = other.set(19, 21)
  one.write(one.insertRow(4))
  expect(mergeUpdates(one.sent).length).toBeLessThan(200)
  tell(one.ydoc, other.ydoc)
  other.write([typed])
  tell(other.ydoc, one.ydoc)
  expect([one.value(20), other.value(20), one.value(19)]).toEqual([21, 21, null])

  // Each takes back only what is their own.
  one.undo.undo()
  tell(one.ydoc, other.ydoc)
  expect([one.value(19), other.value(19)]).toEqual([21, 21])
})

it('sorts ten thousand rows with less than 50 kB, and one undo brings them back', () => {
  const cells = Object.fromEntries(Array.from({ length: 10_000 }, (_, at) => [`A${at + 1}`, { value: at }]))
  const page = openPage({ activeSheetId: id, sheets: [{ ...emptySheet('Log', id), cells }] })
  const turned = Array.from({ length: 10_000 }, (_, at) => 9999 - at)
  page.write(page.sheet.rows.sort(0, turned).map(([row, order]): Write => ['rows', keyIn(id, row), order]))
  // That is less than five bytes a row, while each key begins with a sheet id of 36 characters, so
  // a write for each row would not fit.
  expect(mergeUpdates(page.sent).length).toBeLessThan(50_000)
  expect([page.value(0), page.value(9999)]).toEqual([9999, 0])
  page.undo.undo()
  expect(page.value(0)).toBe(0)
})

it('puts the same changes over a later version, also those that are taken back then', () => {
  const one = openPage()
  one.write([one.set(0, 10)])
  one.write([one.set(1, 11)])
  const later = openPage(one.stored())
  tell(one.ydoc, later.ydoc)
  // Takes back A2 alone, from 11 to 2. The later page was opened with 11 and can know the 2 only
  // because write noted the old value in the document; without that note the cell would become
  // empty.
  one.undo.undo()
  tell(one.ydoc, later.ydoc)
  expect([later.value(0), later.value(1)]).toEqual([10, 2])
})

it('goes back to an earlier version by what is different, as one step', () => {
  const page = openPage()
  page.write([...page.insertRow(0), ['settings', keyIn(id, 'merge:A1'), 'B1'], page.set(5, 5)])
  page.write(differences(page.workbook, data))
  expect([page.value(0), page.value(4), mergesOf(page.sheet).length]).toEqual([1, null, 0])
  // Only the way back is undone, so the inserted row is first again, with the 1 below it and the
  // merge restored.
  page.undo.undo()
  expect([page.value(0), page.value(1), mergesOf(page.sheet).length]).toEqual([null, 1, 1])
})
