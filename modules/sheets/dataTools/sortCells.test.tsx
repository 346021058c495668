import { expect, test } from 'vitest'
import { openBook } from '~/modules/sheets/book/openBook'
import { choose } from '~/modules/sheets/book/choose'
import { emptyBook } from '~/modules/sheets/model/storedData'
import { cellAt } from '~/modules/sheets/model/openSheet'
import type { CellFormat } from '~/modules/sheets/model/sheet'
import { sortCells } from './sortCells'

const table = { A1: 'Name', B1: 'Price', A2: 'Plate', B2: 48, A3: 'Cup', B3: 12, A4: 'Vase', B4: 61 }

test.each([
  ['the whole sheet', { startRow: 1, endRow: 1, startCol: 0, endCol: 0 }],
  ['a part with its heading', { startRow: 0, endRow: 3, startCol: 0, endCol: 1 }],
  ['a part without it', { startRow: 1, endRow: 3, startCol: 0, endCol: 1 }],
])('a heading above figures stays when %s is sorted by name', async (_, area) => {
  const [id, workspace_id] = [crypto.randomUUID(), crypto.randomUUID()]
  const data = emptyBook()
  for (const sheet of data.sheets)
    sheet.cells = Object.fromEntries(Object.entries(table).map(([key, value]) => [key, { value }]))
  const project = { id, workspace_id, name: 'Prices', updated_at: '2026-08-03T09:00:00Z' }
  const customs = { locale: 'en', currency: 'EUR' }
  const book = openBook({ project, data, isReadOnly: false, customs, accessToken: 'guest' })
  await book.join()
  choose(book, area)
  await sortCells(book, true)
  expect([0, 1, 2, 3].map((row) => cellAt(book.sheet(), row, 0)?.value)).toEqual(['Name', 'Cup', 'Plate', 'Vase'])
})

test('a bold heading above words stays on top, and plain words are sorted with the others', async () => {
  const sorted = async (format?: CellFormat) => {
    const data = emptyBook()
    for (const sheet of data.sheets)
      sheet.cells = { A1: { value: 'Name', format }, A2: { value: 'Plate' }, A3: { value: 'Cup' } }
    const project = { id: crypto.randomUUID(), workspace_id: 'w', name: 'Names', updated_at: '2026-08-03T09:00:00Z' }
    const customs = { locale: 'en', currency: 'EUR' }
    const book = openBook({ project, data, isReadOnly: false, customs, accessToken: 'guest' })
    await book.join()
    await sortCells(book, true)
    return [0, 1, 2].map((row) => cellAt(book.sheet(), row, 0)?.value)
  }
  expect(await sorted({ bold: true })).toEqual(['Name', 'Cup', 'Plate'])
  expect(await sorted()).toEqual(['Cup', 'Name', 'Plate'])
})

test.each([
  ['the whole sheet', { startRow: 1, endRow: 1, startCol: 1, endCol: 1 }, [61, 48, 12]],
  ['the table with its total', { startRow: 0, endRow: 4, startCol: 0, endCol: 1 }, [61, 48, 12]],
  ['nothing but the total', { startRow: 4, endRow: 4, startCol: 0, endCol: 1 }, [48, 12, 61]],
])('a total stays below what it adds up when %s is sorted', async (_, area, wanted) => {
  const data = emptyBook()
  for (const sheet of data.sheets) {
    sheet.cells = Object.fromEntries(Object.entries(table).map(([key, value]) => [key, { value }]))
    Object.assign(sheet.cells, {
      A5: { value: 'Total' },
      B5: { value: null, formula: '=SUM(B2:B4)' },
      B6: { value: 500 },
    })
  }
  const project = { id: crypto.randomUUID(), workspace_id: 'w', name: 'Prices', updated_at: '2026-08-03T09:00:00Z' }
  const customs = { locale: 'en', currency: 'EUR' }
  const book = openBook({ project, data, isReadOnly: false, customs, accessToken: 'guest' })
  await book.join()
  choose(book, area)
  book.selection.set({ ...book.selection.get(), active: { row: 1, col: 1 } })
  await sortCells(book, false)
  await book.calculation.settle()
  const shown = [1, 2, 3, 4, 5].map((row) => book.calculation.valueAt(book.sheet(), row, 1))
  expect(shown).toEqual([...wanted, 121, 500])
})
