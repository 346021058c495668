/*
 * Checks that a new chart stops above the total row of its table, whether one cell or the whole
 * table was chosen. It opens a book from stored data, chooses an area, inserts the chart and reads
 * its range back from the sheet.
 */
import { expect, test } from 'vitest'
import { choose } from '~/modules/sheets/book/choose'
import { openBook } from '~/modules/sheets/book/openBook'
import { chartsOf } from '~/modules/sheets/model/openSheet'
import { emptyBook } from '~/modules/sheets/model/storedData'
import { insertChart } from './chartCommands'

const rows = [
  ['Product', 'Sold'],
  ['Plate', 48],
  ['Cup', 12],
  ['Total', '=SUM(B2:B3)'],
]

test.each([
  ['a cell of it', { startRow: 1, endRow: 1, startCol: 0, endCol: 0 }],
  ['all of it', { startRow: 0, endRow: 3, startCol: 0, endCol: 1 }],
])('a chart of a table leaves out the total below it, when %s is chosen', async (_, area) => {
  const data = emptyBook()
  // Keys come from the position, so 48 in the second row and column lands in B2. Text that starts
  // with '=' is stored as a formula without a value.
  for (const sheet of data.sheets)
    sheet.cells = Object.fromEntries(
      rows.flatMap((row, at) =>
        row.map((value, col) => [
          `${'AB'[col]}${at + 1}`,
          String(value).startsWith('=') ? { value: null, formula: String(value) } : { value },
        ]),
      ),
    )
  const project = { id: crypto.randomUUID(), workspace_id: 'w', name: 'Sales', updated_at: '2026-08-03T09:00:00Z' }
  const customs = { locale: 'en', currency: 'EUR' }
  const book = openBook({ project, data, isReadOnly: false, customs, accessToken: 'guest' })
  await book.join()
  choose(book, area)
  insertChart(book)
  // Rows count from 0: row 2 is 'Cup', and the total in row 3 is left out.
  expect(chartsOf(book.sheet()).map(({ range }) => range)).toMatchObject([{ startRow: 0, endRow: 2 }])
})
