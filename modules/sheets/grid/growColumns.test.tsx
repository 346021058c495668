/*
 * Runs whole books through formatting, a pivot table and a formula, and reads the widths that
 * columns get by themselves. A column without a stored width is missing from `sizes`, so an empty
 * list means that nothing has grown. The steps of the first test build on each other, since the
 * width from the first currency format is compared again later.
 */
import { expect, test, vi } from 'vitest'
import { choose } from '~/modules/sheets/book/choose'
import { openBook } from '~/modules/sheets/book/openBook'
import { typing, writeCell } from '~/modules/sheets/commands/cells'
import { formatCells } from '~/modules/sheets/commands/formats'
import { cellAt } from '~/modules/sheets/model/openSheet'
import { emptyBook } from '~/modules/sheets/model/storedData'
import { changePivot, insertPivot } from '~/modules/sheets/pivot/pivotCommands'

const area = { startRow: 0, endRow: 2, startCol: 0, endCol: 1 }

test('columns grow with sums that get a currency, in a table and in its pivot table, and never shrink', async () => {
  const data = emptyBook()
  const cells = { A1: 'Network', B1: 'Spent', A2: 'One', B2: 9_216_000, A3: 'Two', B3: 7_488_000 }
  // Cells are stored as objects with a value, so the plain values are wrapped first.
  for (const sheet of data.sheets)
    sheet.cells = Object.fromEntries(Object.entries(cells).map(([key, value]) => [key, { value }]))
  const project = { id: crypto.randomUUID(), workspace_id: 'w', name: 'Ads', updated_at: '2026-08-03T09:00:00Z' }
  const customs = { locale: 'en', currency: 'MXN' }
  const book = openBook({ project, data, isReadOnly: false, customs, accessToken: 'guest' })
  await book.join()
  const widths = () => [...book.sheet().cols.sizes]
  // Bold alone leaves the numbers in the general format, which may be shortened, so no width is
  // written.
  formatCells(book, area, { bold: true })
  expect(widths()).toEqual([])
  formatCells(book, area, { numberFormat: 'currency' })
  // The fallback pair keeps the destructuring valid when nothing has grown, and the next check
  // then fails on the count.
  const [[col, width] = [0, 0]] = widths()
  // Only column 1 holds numbers; column 0 has text, which never widens a column here.
  expect([widths().length, col, width > 100]).toEqual([1, 1, true])
  // Without decimals the numbers need less room, yet the width stays as it was.
  formatCells(book, area, { numberFormat: 'number', decimalPlaces: 0 })
  expect(widths()).toEqual([[1, width]])

  formatCells(book, area, { numberFormat: 'currency', decimalPlaces: 2 })
  choose(book, area)
  insertPivot(book, 'By network')
  const valueFields = [{ field: 'Spent', aggregation: 'sum' as const }]
  changePivot(book, book.sheet(), { rowFields: ['Network'], valueFields })
  // The widths are waited for, because they need not be there when `changePivot` returns.
  await vi.waitFor(() => expect(widths()).toMatchObject([[1, expect.any(Number)]]))
})

test('a column grows with what a formula comes to, in the same step', async () => {
  const data = emptyBook()
  for (const sheet of data.sheets) sheet.cells = { A1: { value: 9_216_000 } }
  const project = { id: crypto.randomUUID(), workspace_id: 'w', name: 'Ads', updated_at: '2026-08-03T09:00:00Z' }
  const customs = { locale: 'en', currency: 'MXN' }
  const book = openBook({ project, data, isReadOnly: false, customs, accessToken: 'guest' })
  await book.join()
  const widths = () => [...book.sheet().cols.sizes]
  // The written value is null, so the width can only come from the calculated result, 18,432,000.
  const cell = { value: null, formula: '=A1*2', format: { numberFormat: 'currency' as const, decimalPlaces: 2 } }
  book.change(typing, [writeCell(book.sheet(), 0, 1, cell)])
  expect(widths()).toMatchObject([[1, expect.any(Number)]])
  // One undo has to take back both the cell and the width.
  book.history.undo()
  expect([widths(), cellAt(book.sheet(), 0, 1)]).toEqual([[], undefined])
})
