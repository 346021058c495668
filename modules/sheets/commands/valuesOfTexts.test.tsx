import { expect, test } from 'vitest'
import { openForTest } from '~/modules/sheets/book/openForTest'
import type { CellFormat } from '~/modules/sheets/model/sheet'
import { text } from '~/packages/core/text'
import { writeCell } from './cells'
import { formatCells } from './formats'

test.each<[CellFormat, string[], string[]]>([
  [{ numberFormat: 'currency' }, ['Fee', '$1,250.00', '€5'], ['Fee', '$1,250.00', 'EUR\u00a05.00']],
  [{ numberFormat: 'date', dateFormat: 'D MMM YYYY' }, ['02/03/1991', '15/04/1988'], ['2 Mar 1991', '15 Apr 1988']],
  [{ numberFormat: 'percent' }, ['12.5%', 'none'], ['12.5%', 'none']],
  [{ numberFormat: 'number' }, ['0150', '4150'], ['0150', '4150']],
])('makes values of texts that read so, once somebody chooses %j', async (format, texts, wanted) => {
  const { book, shown } = await openForTest('en-AU', 'AUD')
  const label = text('sheets:step.typing', 'Typing')
  const sheet = book.sheet()
  book.change(
    label,
    texts.map((value, row) => writeCell(sheet, row, 0, { value })),
  )
  formatCells(book, { startRow: 0, endRow: texts.length - 1, startCol: 0, endCol: 0 }, format)
  expect(shown(...texts.map((_, row) => `A${row + 1}`))).toEqual(wanted)
  const isText = texts.map((_, row) => typeof book.calculation.valueAt(sheet, row, 0) === 'string')
  expect(isText).toEqual(texts.map((one) => ['Fee', 'none', '0150', '4150'].includes(one)))
})
