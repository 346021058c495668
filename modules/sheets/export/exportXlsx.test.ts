/*
 * Checks the export to xlsx by writing workbooks and reading them back. Sheets are built in
 * memory, written to a Blob, turned into bytes and read again with the app's own reader, so a cell
 * passes only if both directions agree. Where the file itself matters, as with charts or marked
 * function names, the bytes go through readXlsx as well. Expected values that differ from the
 * input show what the export changes on purpose. The test of sheet names alone writes no file.
 */
import { readXlsx } from 'hucre/xlsx'
import { expect, it } from 'vitest'
import { readWorkbookFile } from '~/modules/sheets/files/readWorkbookFile'
import type { Cell, Sheet } from '~/modules/sheets/model/sheet'
import { writeWorkbookXlsx } from './exportWorkbookXlsx'
import { worksheetNames } from './worksheetNames'

/**
 * The name serves as the id too, so names within one workbook must differ here. What more holds is
 * spread last and can replace the defaults, such as the column width.
 */
const sheetOf = (name: string, cells: Record<string, Cell>, more = {}): Sheet => ({
  id: name,
  name,
  cells,
  colWidths: { 0: 145 },
  rowHeights: {},
  ...more,
})
const read = async (file: Blob) => new Uint8Array(await file.arrayBuffer())

it('gives sheets names that other programs take, each only once', () => {
  const names = ['Q1/Q2 [rev]', 'Q1/Q2', 'Q1:Q2', 'q1_q2', 'x'.repeat(40), 'X'.repeat(35), '', '*']
  // Signs like / : [ ] * become underscores, and names are compared without regard to case, so
  // q1_q2 is the third of its kind and gets a 3. The limit of 31 counts the suffix: 35 X collide
  // with the cut row of x, so 29 letters and " 2" are left.
  expect(worksheetNames(names)).toEqual([
    'Q1_Q2 _rev_',
    'Q1_Q2',
    'Q1_Q2 2',
    'q1_q2 3',
    'x'.repeat(31),
    `${'X'.repeat(29)} 2`,
    'Sheet',
    '_',
  ])
})

/**
 * Column 0 is 145 pixels wide, which becomes (145 - 5) / 7 = 20 digits and so comes back without a
 * rounding loss. The text 00417 would lose its zeros if it were written as a number. The merge
 * lies in row 5, below the last cell.
 */
const prices = sheetOf(
  'Q1/Q2',
  {
    A1: { value: 'Day', format: { bold: true, bgColor: '#33483F' } },
    A2: { value: 46237, format: { numberFormat: 'date', dateFormat: 'DD.MM.YYYY' } },
    B2: { value: 12.5, format: { numberFormat: 'currency', currency: 'NOK', decimalPlaces: 2 } },
    B3: { value: '00417' },
    A3: { value: 'Our shop', link: 'https://halden.example/shop' },
    A4: { value: 'Sums', link: '#Sums!A1' },
    B4: { value: 12.5, formula: '=IFS($B$2>0,SUM(B2:B3))' },
  },
  { mergedCells: [{ startRow: 4, endRow: 4, startCol: 0, endCol: 1 }], frozenRows: 1 },
)
const other = sheetOf('Sums', { A1: { value: 12.5, formula: "='Q1/Q2'!B4" } })

it('writes a workbook that reads back the same', async () => {
  const file = await writeWorkbookXlsx({
    scope: 'workbook',
    sheets: [prices, other],
    includeColHeaders: false,
    includeRowNumbers: false,
  })
  const { sheets } = await readWorkbookFile(await read(file), 'prices.xlsx')
  expect(sheets[0]).toMatchObject({
    cells: prices.cells,
    mergedCells: prices.mergedCells,
    frozenRows: 1,
    colWidths: { 0: 145 },
  })
  // The reference follows the sheet to its name in the file, Q1_Q2, though the formula called it
  // Q1/Q2.
  expect(sheets[1]?.cells).toEqual({ A1: { value: 12.5, formula: "='Q1_Q2'!B4" } })
})

it('keeps times, and spares other programs what they would call damaged', async () => {
  // 0.75 of a day is 18:00. A6 lacks two brackets at its end, and A7 has a value right after a
  // percent sign, which counts as unreadable.
  const cells = {
    A1: { value: 0.75, format: { numberFormat: 'time' } },
    A2: { value: '#ERROR!', formula: '=1+' },
    A3: { value: 'x'.repeat(40_000) },
    A4: { value: 3, formula: '=SUM(1;2)' },
    A5: { value: 5, format: { numberFormat: 'currency', currency: 'USD', decimalPlaces: 2 } },
    A6: { value: 3, formula: '=IF(A1<>"",-SUM(A4:A5,25%' },
    A7: { value: 1, formula: '=7%3' },
  } as const
  const options = {
    scope: 'workbook',
    sheets: [sheetOf('Odd', cells)],
    includeColHeaders: false,
    includeRowNumbers: false,
  }
  const { sheets } = await readWorkbookFile(await read(await writeWorkbookXlsx(options)), 'odd.xlsx')
  // A2 comes back as plain text because its formula does not compile, while A7 keeps its result
  // and loses the formula.
  expect(sheets[0]?.cells).toEqual({
    A1: cells.A1,
    A2: { value: '=1+' },
    A3: { value: 'x'.repeat(32_767) },
    A4: { value: 3, formula: '=SUM(1,2)' },
    A5: cells.A5,
    A6: { value: 3, formula: '=IF(A1<>"",-SUM(A4:A5,25%))' },
    A7: { value: 1 },
  })
})

it('keeps hidden sheets hidden, styled words, several lines, crowns and errors', async () => {
  const richText = [{ text: 'Glazed ' }, { text: 'twice', bold: true, textColor: '#C0392B' }]
  const crowns = { numberFormat: 'currency', currency: 'NOK', decimalPlaces: 0 } as const
  // A5 names no decimal places, so the writer has to take them from the currency.
  const cells: Record<string, Cell> = {
    A1: { value: 'Glazed twice', richText },
    A2: { value: 'One\ntwo' },
    A3: { value: 48, format: crowns },
    A4: { value: '#DIV/0!', formula: '=1/0' },
    A5: { value: 12.345, format: { numberFormat: 'currency', currency: 'BHD' } },
  }
  const sheets = [sheetOf('Costs', { A1: { value: 1 } }, { isHidden: true }), sheetOf('Plates', cells)]
  const options = { scope: 'workbook', sheets, includeColHeaders: false, includeRowNumbers: false }
  const bytes = await read(await writeWorkbookXlsx(options))
  const found = await readWorkbookFile(bytes, 'plates.xlsx')
  expect(found.leftOut).toEqual([])
  // A visible sheet comes back without the field, not with false.
  expect(found.sheets.map(({ isHidden }) => isHidden)).toEqual([true, undefined])
  expect(found.sheets[1]?.cells).toMatchObject({
    A1: { value: 'Glazed twice', richText },
    A2: { value: 'One\ntwo', format: { wrap: 'wrap' } },
    A3: { value: 48, format: crowns },
    // Other programs work it out, as they would take a result for a text.
    A4: { value: null, formula: '=1/0' },
    // With all its coins, as the grid shows it.
    A5: { value: 12.345, format: { numberFormat: 'currency', currency: 'BHD', decimalPlaces: 3 } },
  })
})

it('takes charts and colours by rule along', async () => {
  const range = { startRow: 0, endRow: 2, startCol: 0, endCol: 1 }
  const rule = { ...range, id: 'thin', when: 'below', value: '0.5', format: { bgColor: '#FDECC8' } } as const
  const chart = { id: 'c', range, kind: 'bar', x: 400, y: 30, width: 300, height: 200, title: 'Prices' } as const
  const cells = {
    A1: { value: 'Cup' },
    B1: { value: 'Price' },
    A2: { value: 'Mug' },
    B2: { value: 5 },
    B3: { value: 7 },
  }
  const sheet = sheetOf("Cups' prices", cells, { conditionalFormats: [rule], charts: [chart] })
  const options = { scope: 'workbook', sheets: [sheet], includeColHeaders: false, includeRowNumbers: false }
  const bytes = await read(await writeWorkbookXlsx(options))
  const { sheets, leftOut } = await readWorkbookFile(bytes, 'cups.xlsx')
  expect(leftOut).toEqual(['charts'])
  // The id of a rule is not kept, so any string will do.
  expect(sheets[0]?.conditionalFormats).toEqual([{ ...rule, id: expect.any(String) }])
  // The app's reader has just reported charts as left out, so only the raw file can show that one
  // was written. Row 1 is a heading, so the values begin at B2, and the apostrophe in the sheet
  // name is doubled.
  const [drawn] = (await readXlsx(bytes)).sheets[0]?.charts ?? []
  expect(drawn).toMatchObject({ title: 'Prices', series: [{ valuesRef: "'Cups'' prices'!$B$2:$B$3" }] })
})

it('moves all references along with letters and numbers, and takes only what is chosen', async () => {
  // Without the two options the writer adds letters and numbers, which moves each cell one row
  // down and one column to the right.
  const whole = await readXlsx(await read(await writeWorkbookXlsx({ scope: 'workbook', sheets: [prices] })), {})
  expect(whole.sheets[0]?.rows.slice(0, 2)).toEqual([
    [null, 'A', 'B'],
    [1, 'Day', null],
  ])
  // B4 now stands at row 4, column 2, counted from zero, and $B$2 became $C$3. The raw file shows
  // the _xlfn. mark that the app's reader takes off.
  expect(whole.sheets[0]?.cells?.get('4,2')?.formula).toBe('_xlfn.IFS($C$3>0,SUM(C3:C4))')

  const selection = { startRow: 1, endRow: 3, startCol: 1, endCol: 1 }
  const options = {
    scope: 'selection',
    activeSheet: prices,
    selection,
    includeColHeaders: false,
    includeRowNumbers: false,
  }
  const { sheets } = await readWorkbookFile(await read(await writeWorkbookXlsx(options)), 'prices.xlsx')
  // B2:B4 becomes A1:A3, so the formula of B4 lands in A3 and its references move one up and one
  // to the left.
  expect(sheets).toMatchObject([
    { name: 'Selection', rowCount: 3, cells: { A2: { value: '00417' }, A3: { formula: '=IFS($A$1>0,SUM(A1:A2))' } } },
  ])
})
