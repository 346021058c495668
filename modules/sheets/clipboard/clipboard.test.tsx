/*
 * Checks that cutting, copying, pasting, carrying and filling keep values, formulas and merged
 * cells in step. Each test opens its own book with the same small table, changes it through the
 * real commands and reads the calculated values back. The system clipboard is replaced by a map
 * from content type to text, or by a function that answers with plain text alone, which decides
 * the path a paste takes. Rows and columns are counted from zero, so column 3 is D.
 */
import { expect, test } from 'vitest'
import { choose } from '~/modules/sheets/book/choose'
import { openBook } from '~/modules/sheets/book/openBook'
import { carryBlock, fillFrom } from '~/modules/sheets/commands/blocks'
import { writeCell } from '~/modules/sheets/commands/cells'
import { insertLines } from '~/modules/sheets/commands/lines'
import { mergeCells } from '~/modules/sheets/commands/merging'
import { MAX_ROWS } from '~/modules/sheets/model/address'
import { areaKeys, mergesOf } from '~/modules/sheets/model/openSheet'
import type { CellFormat } from '~/modules/sheets/model/sheet'
import { emptyBook } from '~/modules/sheets/model/storedData'
import { keyIn } from '~/modules/sheets/model/workbook'
import { text } from '~/packages/core/text'
import { createClipboard } from './clipboard'

/**
 * A3 adds up to 9 and A5 to 18, so C1, which sums the whole column, shows 36. A5 lies outside the
 * block below but reads its last cell, and B1 must stay where it is.
 */
const table = { A1: 4, A2: 5, A3: '=SUM(A1:A2)', A5: '=A3*2', B1: 'stays', C1: '=SUM($A:$A)' }
const block = { startRow: 0, endRow: 2, startCol: 0, endCol: 0 }

async function open() {
  const [id, workspace_id] = [crypto.randomUUID(), crypto.randomUUID()]
  const data = emptyBook()
  // Text that starts with = is stored as a formula with no value, so its result has to come from
  // the calculation.
  for (const sheet of data.sheets)
    sheet.cells = Object.fromEntries(
      Object.entries(table).map(([key, value]) => [
        key,
        String(value).startsWith('=') ? { value: null, formula: String(value) } : { value },
      ]),
    )
  const project = { id, workspace_id, name: 'Prices', updated_at: '2026-08-03T09:00:00Z' }
  const customs = { locale: 'en', currency: 'EUR' }
  const book = openBook({ project, data, isReadOnly: false, customs, accessToken: 'guest' })
  await book.join()
  // Looks up the sheet and its values at the time of the call, so the same helper serves before
  // and after a change.
  const valuesIn = (col: number, rows: number[]) => rows.map((row) => book.calculation.valueAt(book.sheet(), row, col))
  return { book, valuesIn }
}

test('a total goes on adding its figures when both are moved, and so does what reads it', async () => {
  const { book, valuesIn } = await open()
  carryBlock(book, block, { row: 0, col: 3 }, false)
  // D1 to D3 hold 4, 5 and 9, the block has left A1 and A3 empty, and A5 still gives 18 because
  // its reference went along to D3.
  expect([...valuesIn(3, [0, 1, 2]), ...valuesIn(0, [0, 2, 4])]).toEqual([4, 5, 9, null, null, 18])
})

test('what was cut out is found again below a new row', async () => {
  const { book, valuesIn } = await open()
  const clipboard = createClipboard(book)
  const held = new Map<string, string>()
  choose(book, block)
  clipboard.copy({ setData: (type, content) => void held.set(type, content) }, true)
  // The new row comes between cut and paste and pushes the block from rows 0 to 2 down to rows 1
  // to 3, so positions noted at the cut no longer fit.
  insertLines(book, 'rows', 0, 1)
  choose(book, { startRow: 7, endRow: 7, startCol: 3, endCol: 3 })
  clipboard.paste({ getData: (type) => held.get(type) ?? '' }, false)
  // The block arrives in D8 to D10, and A2 to A4, where it stood after the insertion, are empty.
  // The former A5 is now A6 and still reads 18, and B2 has kept its word.
  expect([...valuesIn(3, [7, 8, 9]), ...valuesIn(0, [1, 2, 3, 5]), ...valuesIn(1, [1])]).toEqual([
    4,
    5,
    9,
    null,
    null,
    null,
    18,
    'stays',
  ])
})

test.each(['cut', 'carried'])('the sum of a whole column follows it when that is %s', async (way) => {
  const { book, valuesIn } = await open()
  const [clipboard, held] = [createClipboard(book), new Map<string, string>()]
  // Reaching the last row is what makes this a whole column. An area ending at the last written
  // cell would not cover the $A:$A in C1.
  const column = { startRow: 0, endRow: MAX_ROWS - 1, startCol: 0, endCol: 0 }
  if (way === 'carried') carryBlock(book, column, { row: 0, col: 3 }, false)
  else {
    choose(book, column)
    clipboard.copy({ setData: (type, content) => void held.set(type, content) }, true)
    choose(book, { startRow: 0, endRow: 0, startCol: 3, endCol: 3 })
    clipboard.paste({ getData: (type) => held.get(type) ?? '' }, false)
  }
  // The figures 4, 5, 9 and 18 now stand in D. Had C1 gone on reading column A, it would find
  // nothing left to add.
  expect(valuesIn(2, [0])).toEqual([36])
})

test('an amount that comes into merged cells stands there once, and merged cells are carried as such', async () => {
  const { book, valuesIn } = await open()
  const [sheet, clipboard] = [book.sheet(), createClipboard(book)]
  const title = { startRow: 8, endRow: 8, startCol: 0, endCol: 2 }
  book.change(text('sheets:step.merge', 'Merge'), [mergeCells(sheet, title)])
  const above = { ...title, startRow: 7, endRow: 7 }
  const prices = [0, 1, 2].map((col) => writeCell(sheet, 7, col, { value: 5 }))
  book.change(text('sheets:step.typing', 'Typing'), prices)
  fillFrom(book, above, { ...above, endRow: 8 })
  // Three fives are filled down onto one merged cell, and just its first cell takes one; the two
  // covered cells are passed over.
  expect([0, 1, 2].map((col) => valuesIn(col, [8])[0])).toEqual([5, null, null])
  choose(book, title)
  // With plain text alone and nothing copied through this clipboard, the paste goes the way of
  // foreign content. One value for three chosen cells would be repeated if they were not merged.
  clipboard.paste({ getData: (type) => (type === 'text/plain' ? '70' : '') }, false)
  expect([0, 1, 2].map((col) => valuesIn(col, [8])[0])).toEqual([70, null, null])
  carryBlock(book, title, { row: 9, col: 0 }, false)
  expect([mergesOf(sheet), valuesIn(0, [8, 9])]).toEqual([[{ ...title, startRow: 9, endRow: 9 }], [null, 70]])
  choose(book, { ...title, startRow: 9, endRow: 9 })
  // Two columns do not divide the three chosen ones, so the values go in once, from the left. The
  // 2 lands on a covered cell, which parts the merge.
  clipboard.paste({ getData: (type) => (type === 'text/plain' ? '1\t2' : '') }, false)
  expect([mergesOf(sheet), valuesIn(1, [9])]).toEqual([[], [2]])
})

// The columns are the name, the given values, their format, whether it is a copy, and the two
// values wanted next. First days of months go on by 31 and then 30 days, not by the 28 between the
// given two, so the step is a month. The numbers 1, 3, 4 have no common step and start over
// instead.
test.each<[string, (number | string)[], CellFormat, boolean, (number | string)[]]>([
  ['numbers', [1, 3], {}, false, [5, 7]],
  ['a single number', [7], {}, false, [7, 7]],
  ['a day', [46_054], { numberFormat: 'date' }, false, [46_055, 46_056]],
  ['the first days of months', [46_054, 46_082], { numberFormat: 'date' }, false, [46_113, 46_143]],
  ['the last days of months', [46_053, 46_081], { numberFormat: 'date' }, false, [46_112, 46_142]],
  ['a day of the week', ['Saturday'], {}, false, ['Sunday', 'Monday']],
  ['every other month', ['Sep', 'Nov'], {}, false, ['Jan', 'Mar']],
  ['a quarter', ['Q3'], {}, false, ['Q4', 'Q1']],
  ['numbered things', ['Item 08', 'Item 09'], {}, false, ['Item 10', 'Item 11']],
  ['other words', ['May be', 'Oslo'], {}, false, ['May be', 'Oslo']],
  ['a copied day', [46_054], { numberFormat: 'date' }, true, [46_054, 46_054]],
  ['numbers without a step', [1, 3, 4], {}, false, [1, 3]],
])('goes on with %s as all spreadsheets do', async (_, given, format, isCopy, wanted) => {
  const { book, valuesIn } = await open()
  const writes = given.map((value, row) => writeCell(book.sheet(), row, 5, { value, format }))
  book.change(text('sheets:step.typing', 'Typing'), writes)
  const source = { startRow: 0, endRow: given.length - 1, startCol: 5, endCol: 5 }
  // The source ends at row given.length - 1, so this pulls it down by two rows, the two that are
  // compared below.
  fillFrom(book, source, { ...source, endRow: given.length + 1 }, isCopy)
  expect(valuesIn(5, [given.length, given.length + 1])).toEqual(wanted)
})

test('merged cells that are cut out stay merged where they are put, and only there', async () => {
  const { book } = await open()
  const [sheet, clipboard, held] = [book.sheet(), createClipboard(book), new Map<string, string>()]
  const merged = (row: number) => ({ startRow: row, endRow: row, startCol: 0, endCol: 1 })
  for (const row of [0, 1]) {
    const [first, last] = areaKeys(sheet, merged(row))
    book.change(text('sheets:step.merge', 'Merge'), [['settings', keyIn(sheet, `merge:${first}`), last]])
  }
  choose(book, { ...merged(0), endRow: 1 })
  clipboard.copy({ setData: (type, content) => void held.set(type, content) }, true)
  insertLines(book, 'rows', 0, 1)
  choose(book, { startRow: 2, endRow: 2, startCol: 0, endCol: 0 })
  // After the insertion the merges stand in rows 1 and 2 and are put into rows 2 and 3. Row 2 is
  // both parted and merged in one step, and the merge has to win.
  clipboard.paste({ getData: (type) => held.get(type) ?? '' }, false)
  expect(mergesOf(sheet).toSorted((one, other) => one.startRow - other.startRow)).toEqual([merged(2), merged(3)])
})

test('what is pasted into another workbook is what the cells held, and no formula', async () => {
  const [{ book }, { book: other, valuesIn }] = [await open(), await open()]
  const held = new Map<string, string>()
  // A number whose format may show fewer digits, and two texts that would turn into a formula and
  // a percentage if they were read as typing.
  const values = [416.8333, '=A1', '12.5%']
  const writes = values.map((value, row) =>
    writeCell(book.sheet(), row, 0, { value, format: { numberFormat: 'currency' } }),
  )
  book.change(text('sheets:step.typing', 'Typing'), writes)
  choose(book, block)
  createClipboard(book).copy({ setData: (type, content) => void held.set(type, content) }, false)
  // This clipboard has copied nothing itself, so it has to rely on the table markup and the exact
  // values in it.
  createClipboard(other).paste({ getData: (type) => held.get(type) ?? '' }, false)
  expect(valuesIn(0, [0, 1, 2])).toEqual(values)
})
