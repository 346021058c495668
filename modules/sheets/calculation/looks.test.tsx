import { expect, it } from 'vitest'
import { openForTest } from '~/modules/sheets/book/openForTest'
import { insertLines } from '~/modules/sheets/commands/lines'
import { formatCells } from '~/modules/sheets/commands/formats'
import { emptySheet, type SpreadsheetData } from '~/modules/sheets/model/sheet'
import { writeStored } from '~/modules/sheets/model/storedWorkbook'

const table = {
  A1: '3/14/2026',
  A2: '3/21/2026',
  B1: '$10.00',
  B2: '$4.00',
  C1: '10%',
  C2: '2.5%',
  D1: '9:00',
  D2: '17:30',
  E1: '3',
  E2: '12',
  F1: 'Vase',
  F2: 'Cup',
  G1: '3/14/2026 6:25',
  G2: '3/14/2026 7:25',
}

it.each([
  ['A2-A1', '7'],
  ['A1+7', '03/21/2026'],
  ['A1+D1', '03/14/2026 9:00 AM'],
  ['(D2-D1)*24', '8.5'],
  ['(G2-G1)*24', '1'],
  ['SUM(D1:D2)', '26:30'],
  ['B1/B2', '2.5'],
  ['E1*B1', '$30.00'],
  ['C1*B1', '$1.00'],
  ['1-C2', '97.5%'],
  ['AVERAGE(C1:C2)', '6.25%'],
  ['SUM(B1:B2)/COUNT(B1:B2)', '$7.00'],
  ['COUNT(A1:A2)', '2'],
  ['YEAR(A1)', '2026'],
  ['DATE(2026,5,1)-A1', '48'],
  ['IF(E1>5,A1,B1)', '$10.00'],
  ['IFERROR(B1*C1,0)', '$1.00'],
  ['VLOOKUP("Cup",F1:F2,1,0)', 'Cup'],
  ['INDEX(A1:E2,2,4)', '5:30 PM'],
  ['HLOOKUP(B1,A1:E2,2,0)', '$4.00'],
  ['SUMIF(E1:E2,">3",B1:B2)', '$4.00'],
  ['SUMPRODUCT((F1:F2="Vase")*B1:B2)', '$10.00'],
  ['MAX(A1:A2)-MIN(A1:A2)', '7'],
  ['EOMONTH(A1,0)', '03/31/2026'],
])('shows what %s comes to as what it is made of', async (formula, result) => {
  const { type, shown } = await openForTest()
  type({ ...table, H1: `=${formula}` })
  expect(shown('H1')).toEqual([result])
})

it('gives values below a list its look where it fits them, and a formula never that of its neighbours', async () => {
  const { type, shown } = await openForTest()
  type({ ...table, C2: '25%', A3: '=COUNT(A1:A2)', A4: '7', B3: '7', D3: '7', C3: '62', B4: '=E1*2' })
  expect(shown('A3', 'A4', 'B3', 'D3', 'C3', 'B4')).toEqual(['2', '7', '$7.00', '7', '62%', '6'])
  type({ H1: '62%', H2: '5%', H3: '3.5%', A3: '3/28/2026', A4: '3/29/2026 9:30' })
  expect(shown('H3', 'A4')).toEqual(['3.50%', '03/29/2026 9:30 AM'])
  type({ A3: '=A2-A1', A4: '=A1' })
  type({ A4: '=1+1' })
  expect(shown('A3', 'A4')).toEqual(['7', '2'])
})

it('follows other formulas, however long the chain is, and what is chosen for them', async () => {
  const data: SpreadsheetData = {
    activeSheetId: 'long',
    sheets: [
      {
        ...emptySheet('Long', 'long'),
        cells: Object.fromEntries(
          Array.from({ length: 9000 }, (_, at) => [`A${at + 2}`, { value: null, formula: `=A${at + 1}+1` }]),
        ),
      },
    ],
  }
  const { book, type, shown } = await openForTest('en-US', 'USD', data)
  await book.calculation.settle()
  type({ A1: '$5' })
  await book.calculation.settle()
  expect(shown('A9001')).toEqual(['$9,005.00'])
  formatCells(book, { startRow: 1, endRow: 1, startCol: 0, endCol: 0 }, { numberFormat: 'percent', decimalPlaces: 0 })
  await book.calculation.settle()
  expect(shown('A2', 'A3')).toEqual(['600%', '700%'])
})

it('keeps what somebody chose, also once it was stored, and drops what used to be guessed', async () => {
  const [day, money] = [
    { numberFormat: 'date' as const, dateFormat: 'MM/DD/YYYY' },
    { numberFormat: 'currency' as const, currency: 'USD' },
  ]
  const cells = {
    A1: { value: 46_095, format: day },
    A2: { value: 46_102, format: day },
    B1: { value: 10, format: money },
    A3: { value: 7, formula: '=A2-A1', format: day },
    A4: { value: 2, formula: '=COUNT(A1:A2)', format: day },
    B2: { value: 4, format: money },
    B3: { value: 2.5, formula: '=B1/B2', format: { ...money, bold: true } },
    C1: { value: 0.4, formula: '=B2/B1', format: { numberFormat: 'percent' as const } },
    D1: { value: 30, formula: '=E1*E2', format: money },
  }
  const data = { activeSheetId: 'old', sheets: [{ ...emptySheet('Old', 'old'), cells }] }
  const { book, shown, type } = await openForTest('en-US', 'USD', data)
  expect(shown('A3', 'A4', 'B3', 'C1', 'D1')).toEqual(['7', '2', '2.5', '40%', '$0.00'])

  const chosen = { startRow: 2, endRow: 2, startCol: 1, endCol: 1 }
  formatCells(book, chosen, { numberFormat: 'currency', currency: 'USD' })
  type({ E3: '=B1*3' })
  insertLines(book, 'rows', 0, 1)
  const stored = writeStored(book.workbook, book.calculation, 'old')
  expect(stored.sheets[0]?.cells).toMatchObject({
    E4: { value: 30, format: { ...money, isFound: true } },
    B4: { format: { ...money, bold: true, isFound: false } },
  })
  const again = await openForTest('en-US', 'USD', stored)
  expect(again.shown('A4', 'B4', 'E4')).toEqual(['7', '$2.50', '$30.00'])
  again.type({ E4: '=B2/B3' })
  expect(again.shown('E4')).toEqual(['2.5'])
})
