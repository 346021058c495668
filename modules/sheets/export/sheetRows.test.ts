/*
 * Checks both ways from cells to rows of text: sheetRows with its usual writer, and tablesOf,
 * which leaves out what is hidden and writes values as the grid shows them.
 */
import { expect, it } from 'vitest'
import { emptySheet } from '~/modules/sheets/model/sheet'
import { sheetRows } from './sheetRows'
import { tablesOf } from './tablesOf'

it('writes the cells of a sheet in their rows and columns', () => {
  // AB is the 28th column, so each row is filled up to 28. The null in D9 adds no rows, while a 0
  // counts as content.
  const cells = { A1: { value: 'Vase' }, AB3: { value: 240 }, C2: { value: '' }, B1: { value: 0 }, D9: { value: null } }
  const rows = sheetRows({ cells })
  expect(rows.map((row) => row.length)).toEqual([28, 28, 28])
  expect([rows[0]?.slice(0, 3), rows[2]?.at(-1)]).toEqual([['Vase', '0', ''], '240'])
})

it('writes sums of money without what computers add to them', () => {
  const format = { numberFormat: 'currency' } as const
  const cells = { A1: { value: 5790 - 5695.4, format }, B1: { value: 0.0125, format }, C1: { value: 1 / 3 } }
  expect(sheetRows({ cells })).toEqual([['94.6', '0.0125', '0.333333333333333']])
})

it('gives rows for letters as readers of the sheet see them', () => {
  const date = { numberFormat: 'date', dateFormat: 'D MMMM' } as const
  const cells = {
    A1: { value: 'Name' },
    B1: { value: 'Day' },
    C1: { value: 'Margin' },
    A2: { value: 'Ida' },
    B2: { value: 46237, format: date },
    A3: { value: 'Jon' },
  }
  // Hidden numbers count from zero: column 2 is C with the margin, row 2 is the third with Jon.
  // Costs is missing as a whole.
  const sheet = { ...emptySheet('Guests', 'guests'), cells, hiddenCols: [2], hiddenRows: [2] }
  const costs = { ...emptySheet('Costs', 'costs'), cells, isHidden: true }
  expect(tablesOf({ sheets: [costs, sheet], activeSheetId: 'guests' }, 'en')).toEqual([
    {
      name: 'Guests',
      lines: [
        ['Name', 'Day'],
        ['Ida', '3 August'],
      ],
    },
  ])
})
