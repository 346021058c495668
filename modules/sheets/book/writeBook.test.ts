/*
 * Checks that a workbook comes out of its file as it went in: writeBook makes the file, readStored
 * turns its parsed text into data, and a second workbook is opened from that. Both are compared by
 * what writeStored makes of them. Some tests then give both the same further write, because a file
 * could hold the right cells and still lose what keys and ranges need for the next change. The
 * older form and the exports are held against the same data.
 */
import { expect, it } from 'vitest'
import { createCalculation } from '~/modules/sheets/calculation/calculate'
import { writeWorkbookXlsx } from '~/modules/sheets/export/exportWorkbookXlsx'
import { selectedPart } from '~/modules/sheets/export/selectedPart'
import { sheetRows } from '~/modules/sheets/export/sheetRows'
import { readWorkbookFile } from '~/modules/sheets/files/readWorkbookFile'
import type { Write } from '~/modules/sheets/model/openSheet'
import { type Cell, emptySheet, type SpreadsheetData } from '~/modules/sheets/model/sheet'
import { readOlder } from '~/modules/sheets/model/olderFile'
import { dataOf, readStored } from '~/modules/sheets/model/storedData'
import { openStored, writeStored } from '~/modules/sheets/model/storedWorkbook'
import { createWorkbook, keyIn } from '~/modules/sheets/model/workbook'
import { writeBook } from './writeBook'

const bold = { bold: true }
/**
 * The stored results agree with their formulas: C4 is 12.5 * 1.6 = 20, and D4 is 0.7 * 20 = 14
 * with the rate from the other sheet. E4 has a format but no value, and row 3 is empty.
 */
const cells: Record<string, Cell> = {
  A1: { value: 'Item', format: bold },
  C1: { value: 'Price', richText: [{ text: 'Pr', bold: true }, { text: 'ice' }] },
  A2: { value: 'Plate' },
  C2: { value: 12.5 },
  A4: { value: 'Bowl' },
  C4: { value: 20, formula: '=C2*1.6' },
  D4: { value: 14, formula: '=Rates!A1*C4' },
  E4: { value: null, format: bold },
}
const stored: SpreadsheetData = {
  activeSheetId: 'prices',
  sheets: [
    { ...emptySheet('Prices', 'prices'), cells, colWidths: { 2: 90 } },
    { ...emptySheet('Rates', 'rates'), cells: { A1: { value: 0.7 } } },
  ],
}

function open(data: SpreadsheetData) {
  const workbook = openStored(createWorkbook(), data)
  const calculation = createCalculation(workbook)
  calculation.begin()
  return { workbook, calculation, byName: () => writeStored(workbook, calculation, 'prices') }
}
/**
 * The answer true is what openBook gives while somebody saves by hand or the page is hidden.
 */
const fileOf = async (book: ReturnType<typeof open>): Promise<unknown> =>
  JSON.parse(await (await writeBook({ ...book, activeSheetId: 'prices', currency: 'EUR' }, () => true)).text())

type Axis = ReturnType<typeof open>['workbook']['sheets'] extends Map<string, infer Sheet> ? Sheet : never
/**
 * Puts the change off until a sheet is there, as each case opens a workbook of its own.
 */
const places = (part: 'rows' | 'cols', change: (sheet: Axis) => [number, unknown][]) => (sheet: Axis) =>
  change(sheet).map(([id, place]): Write => [part, keyIn(sheet, id), place])

it.each([
  ['as it was written', () => []],
  ['with an inserted row', places('rows', ({ rows }) => rows.insert(1, 1))],
  ['with sorted rows', places('rows', ({ rows }) => rows.sort(1, [3, 1, 2]))],
  ['with an inserted column', places('cols', ({ cols }) => cols.insert(1, 1))],
  ['with a deleted column', places('cols', ({ cols }) => cols.remove(1, 1))],
])('opens a workbook from its file %s, also after one more change', async (_, change) => {
  const book = open(stored)
  book.workbook.write(change(book.workbook.sheets.get('prices')!))
  // The change was written without telling the calculation, so all is worked out anew before
  // results go into the file.
  book.calculation.begin()
  const file = await fileOf(book)
  const again = open(readStored(file))
  expect(again.byName()).toEqual(book.byName())

  // Both workbooks get the same key, so the file has to keep what keys refer to, not only how the
  // cells lie. Where nothing was moved, 30 turns C4 into 48.
  const typed: Write = ['cells', 'prices/C2', { value: 30 }]
  for (const { workbook, calculation } of [book, again]) calculation.follow(workbook.write([typed]))
  expect(again.byName()).toEqual(book.byName())
  // What was read is still there for the next one that opens it.
  expect(file).toEqual(await fileOf(open(readStored(file))))
  // A page of the release before would take it for an empty one, and save that.
  expect(file).not.toHaveProperty('sheets')
})

it('reads a large workbook of the older form a piece at a time, whatever its texts look like', () => {
  // Texts that look like the JSON around them, with braces, quotes and a backslash, and one key
  // that is no cell address.
  const signs = {
    C9: { value: 'a "cells":{ \\', format: bold },
    A9: { value: '}, "B1":{"value":1} \\"' },
    nowhere: { value: 1 },
  }
  const [first, second] = stored.sheets
  const content = {
    ...stored,
    sheets: [{ ...first, cells: { ...cells, ...signs } }, second, emptySheet('Empty', 'empty')],
  }
  const text = JSON.stringify({ id: 'a', name: '"cells":{', content })
  // The result must not depend on the step, from the smallest to one far above the length of this
  // text.
  for (const step of [1, 40, 100_000]) {
    const reading = readOlder(text, step)
    let read = reading.next()
    // The workbook is what the generator returns, so it is there only with the last call, when
    // done is true.
    while (!read.done) read = reading.next()
    expect(read.value).toMatchObject({ id: 'a', content: { activeSheetId: 'prices', sheetsByRow: [{}, {}, {}] } })
    expect(open(dataOf(read.value)).byName()).toEqual(open(dataOf({ content })).byName())
  }
})

it('takes in the same cells after it was opened again, where the last row of a range was deleted', async () => {
  // 1 + 2 + 3 + 39 = 45; without the fourth row the sum is 6.
  const sum = { value: 45, formula: '=SUM(A1:A4)' }
  const list = { A1: { value: 1 }, A2: { value: 2 }, A3: { value: 3 }, A4: { value: 39 }, B1: sum }
  const book = open({ activeSheetId: 'prices', sheets: [{ ...emptySheet('Prices', 'prices'), cells: list }] })
  const sheet = book.workbook.sheets.get('prices')!
  book.calculation.follow(book.workbook.write(places('rows', ({ rows }) => rows.remove(3, 3))(sheet)))
  const again = open(readStored(await fileOf(book)))
  // Worked out once and given to both, so that the new row has the same key in each. It goes in
  // where the deleted one was, at the end of the range, and the formula has to treat it alike in
  // both.
  const inserted = places('rows', ({ rows }) => rows.insert(3, 1))(sheet)
  for (const { workbook, calculation } of [book, again]) calculation.follow(workbook.write(inserted))
  expect(again.byName()).toEqual(book.byName())
})

it('exports a workbook alike in whichever form it was stored', async () => {
  const byRow = readStored(await fileOf(open(stored)))
  const exported = async ({ sheets }: SpreadsheetData) => {
    const file = await writeWorkbookXlsx({
      scope: 'workbook',
      sheets,
      includeColHeaders: false,
      includeRowNumbers: false,
    })
    // Read back, so that the contents are compared and not the bytes of two files.
    return readWorkbookFile(new Uint8Array(await file.arrayBuffer()), 'prices.xlsx')
  }
  expect(await exported(byRow)).toEqual(await exported(stored))
  // B1:D4, which cuts off the names in column A and the cell in E that has only a format.
  const area = { startRow: 0, endRow: 3, startCol: 1, endCol: 3 }
  const parts = ({ sheets: [sheet] }: SpreadsheetData) => [sheetRows(sheet!), selectedPart(sheet!, area, 'Part')]
  expect(parts(byRow)).toEqual(parts(stored))
})
