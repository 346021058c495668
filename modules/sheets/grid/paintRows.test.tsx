/*
 * Draws one row through the row painter into two detached elements and compares their text. A1 is
 * merged over A1:D1 while one column is frozen, so the title belongs both to the part that stays
 * and to the part that scrolls.
 */
import { expect, it } from 'vitest'
import { openStored } from '~/modules/sheets/model/storedWorkbook'
import { mergesOf } from '~/modules/sheets/model/openSheet'
import { emptySheet } from '~/modules/sheets/model/sheet'
import { createWorkbook } from '~/modules/sheets/model/workbook'
import { formatAt } from './cellFormat'
import { geometryOf } from './geometry'
import { createRowPainter } from './paintRows'

it('shows a merged title that reaches out of the frozen columns in both parts of its row', () => {
  const stored = {
    ...emptySheet('Prices', 'prices'),
    cells: { A1: { value: 'Price list' } },
    frozenCols: 1,
    mergedCells: [{ startRow: 0, endRow: 0, startCol: 0, endCol: 3 }],
  }
  const workbook = openStored(createWorkbook(), { activeSheetId: 'prices', sheets: [stored] })
  const sheet = workbook.sheets.get('prices')!
  const [body, side] = [document.createElement('div'), document.createElement('div')]
  const chosen = { startRow: 0, endRow: 0, startCol: 0, endCol: 0 }
  const book = {
    workbook,
    customs: { locale: 'en', currency: 'EUR' },
    calculation: { formatAt, valueAt: () => 'Price list', linkAt: () => undefined },
  }
  const geometry = geometryOf(sheet, { rows: 10, cols: 10 })
  createRowPainter(body, side).draw([0], [0, 1, 2, 3, 4], {
    book,
    sheet,
    geometry,
    merges: mergesOf(sheet),
    rules: [],
    hasLines: true,
    chosen,
  })
  // Place 0 is frozen and goes to the side, after the row number 1. Its twin, place -1, goes to
  // the body. B1 to D1 are covered by the merge and get no element.
  expect([body.textContent, side.textContent]).toEqual(['Price list', '1Price list'])
})
