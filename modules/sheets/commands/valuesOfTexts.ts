import type { Book } from '~/modules/sheets/book/openBook'
import { columnReader } from '~/modules/sheets/files/columnOfFile'
import type { RangeBounds } from '~/modules/sheets/model/address'
import type { OpenSheet, Write } from '~/modules/sheets/model/openSheet'
import type { Cell, CellFormat, NumberFormatKind } from '~/modules/sheets/model/sheet'
import { cellsIn, writeCell } from './cells'

const amounts = new Set<NumberFormatKind | undefined>([
  'number',
  'currency',
  'accounting',
  'percent',
  'scientific',
  'fraction',
])

/** Whoever chooses "Currency" or a date for a list of texts wants to reckon with them: those that read so become values. */
export function valuesOfTexts(
  book: Pick<Book, 'customs'>,
  sheet: OpenSheet,
  area: RangeBounds,
  wanted: NumberFormatKind | undefined,
  formatOf: (cell: Cell) => CellFormat | undefined,
): Write[] {
  if (wanted !== 'date' && wanted !== 'time' && !amounts.has(wanted)) return []
  const columns = new Map<number, [row: number, cell: Cell, text: string][]>()
  for (const [row, col, cell] of cellsIn(sheet, area)) {
    if (typeof cell.value !== 'string' || cell.formula !== undefined) continue
    const held = columns.get(col) ?? []
    held.push([row, cell, cell.value.trim()])
    columns.set(col, held)
  }
  return [...columns].flatMap(([col, cells]) => {
    const read = columnReader(
      cells.map(([, , text]) => text),
      book.customs,
    )
    return cells.flatMap(([row, cell, text]): Write[] => {
      const reading = read(text)
      const { numberFormat, currency, decimalPlaces } = reading?.format ?? {}
      if (!reading || !(amounts.has(wanted) ? !numberFormat || amounts.has(numberFormat) : numberFormat === wanted))
        return []
      const value = wanted === 'percent' && numberFormat !== 'percent' ? reading.value / 100 : reading.value
      const format = formatOf(cell)
      // "€5" stays in euros, also where others reckon in dollars.
      const isForeign = wanted === 'currency' && currency && currency !== book.customs.currency && !format?.currency
      // "12.5%" keeps its half.
      const isExact = wanted === 'percent' && decimalPlaces && format?.decimalPlaces === undefined
      const own = { ...(isForeign && { currency }), ...(isExact && { decimalPlaces }) }
      const look = isForeign || isExact ? { ...format, numberFormat: wanted, ...own } : format
      return [writeCell(sheet, row, col, { value, ...(look && { format: look }) })]
    })
  })
}
