import { formatDateValue } from '~/modules/sheets/formats/dates'
import { writeByCode } from '~/modules/sheets/formats/writeByCode'
import { toWords } from '~/modules/sheets/formulas/values'
import { cellsOf } from '~/modules/sheets/model/packedCells'
import type { Cell, Sheet } from '~/modules/sheets/model/sheet'

/** Days and times as other programs read them; a day number says nothing there. */
export function writtenValue({ value, format }: Cell): string {
  const kind = format?.numberFormat
  // Post codes and numbers of articles are nothing without their zeros.
  if (typeof value === 'number' && /^0{2,}$/.test(format?.numberCode ?? ''))
    return writeByCode(value, format?.numberCode ?? '')
  // What is left of 5790 less 5695.4 is 94.6, and no 94.6000000000004.
  if (typeof value === 'number' && (kind === 'currency' || kind === 'accounting'))
    return toWords(Number(value.toFixed(6)))
  if (typeof value !== 'number' || (kind !== 'date' && kind !== 'time')) return toWords(value ?? '')
  if (kind === 'time') return formatDateValue(value, value < 1 ? 'HH:mm:ss' : '[h]:mm:ss')
  return formatDateValue(value, value % 1 ? 'YYYY-MM-DD HH:mm:ss' : 'YYYY-MM-DD')
}

/** The cells of a sheet as rows of text, up to the last one that holds something. */
export function sheetRows(
  sheet: Pick<Sheet, 'cells'>,
  write: (cell: Cell, row: number, col: number) => string = writtenValue,
): string[][] {
  const rows: (string[] | undefined)[] = []
  for (const { row, col, cell } of cellsOf(sheet)) {
    if (cell.value === null || cell.value === '') continue
    const line = (rows[row] ??= [])
    line[col] = write(cell, row, col)
  }
  const width = rows.reduce((widest, row) => Math.max(widest, row?.length ?? 0), 0)
  return Array.from(rows, (row = []) => Array.from({ length: width }, (_, column) => row[column] ?? ''))
}
