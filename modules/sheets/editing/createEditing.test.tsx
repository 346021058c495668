/*
 * Runs the editing against a real book without drawing any field. The tests cover when a text is
 * written as the selection moves, when a formula stays open instead, and how sums follow rows and
 * columns that go or come. Rows and columns are counted from 0 in the calls, so row 3, col 3 is
 * D4.
 */
import { expect, test } from 'vitest'
import { goTo } from '~/modules/sheets/book/choose'
import { openForTest } from '~/modules/sheets/book/openForTest'
import { deleteLines, insertLines } from '~/modules/sheets/commands/lines'
import { addSheet } from '~/modules/sheets/commands/sheets'
import { createEditing } from './createEditing'

test('a text is done where it was begun, whatever leads to another cell', async () => {
  const { book, shown } = await openForTest()
  const editing = createEditing(book)
  const write = (text: string) => editing.begin({ text })
  goTo(book, { row: 3, col: 3 })
  write('9216000.75')
  goTo(book, { row: 9, col: 0 })
  expect([...shown('D4'), editing.edited.get()]).toEqual(['9216000.75', undefined])
  write('Next')
  goTo(book, { row: 0, col: 0 })
  expect(shown('A10', 'A1')).toEqual(['Next', ''])

  // Rows that come above move the cell, and nobody who writes in it leaves.
  goTo(book, { row: 9, col: 0 })
  write('Going on')
  // One row comes in at index 2, so the open cell moves from A10 to A11. It shows its old text
  // there until the commit, which must find it at its new place.
  const rows = book.sheet().rows.insert(2, 1)
  book.change(
    { key: 'sheets:step.insertRows', english: 'Insert rows' },
    rows.map(([id, at]) => ['rows', `${book.sheet().id}/${id}`, at]),
  )
  expect([editing.edited.get()?.text, shown('A11')[0]]).toEqual(['Going on', 'Next'])
  editing.commit()
  expect(shown('A11')).toEqual(['Going on'])
})

test('a formula goes on while its cells are chosen on another sheet', async () => {
  const { book } = await openForTest()
  const editing = createEditing(book)
  const home = book.sheetId.get()
  editing.begin({ text: '=' })
  addSheet(book, 'Second')
  goTo(book, { row: 4, col: 1 })
  expect([book.sheetId.get() === home, editing.edited.get()?.text]).toEqual([false, '='])
})

test('a sum of whole columns is gone with them, and ranges do not take in what comes beside them', async () => {
  const { book, type, shown } = await openForTest()
  type({ A3: '1', A4: '2', A5: '3', C1: '5', D1: '6', E1: '7', H1: '=SUM(C:D)', H2: '=SUM(A3:A5)' })
  // Row 5 goes with its 3, which leaves 1 + 2. The row then put in its place lies just behind the
  // shortened range, so the 50 must not count. Without C and D, the formulas in H stand in F.
  deleteLines(book, 'rows', 4, 4)
  insertLines(book, 'rows', 4, 1)
  type({ A5: '50' })
  expect(shown('H1', 'H2')).toEqual(['11', '3'])
  deleteLines(book, 'cols', 2, 3)
  expect(shown('F1', 'F2')).toEqual(['#REF!', '3'])
  book.history.undo()
  expect(shown('H1')).toEqual(['11'])
})
