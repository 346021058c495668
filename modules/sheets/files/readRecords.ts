import type { Customs } from '~/modules/sheets/formats/formatValue'
import { cellKey, MAX_COLS, MAX_ROWS } from '~/modules/sheets/model/address'
import type { DecimalMark } from '~/packages/core/amounts'
import { plainLetters } from '~/packages/core/languages/plainLetters'
import { columnWords } from '~/shared/records/columnWords'
import { orderByRows } from '~/shared/records/columnReaders'
import { columnReader, decimalMarkOf } from './columnOfFile'
import type { Cells, SingleSheet } from './pendingImport'

let names: Set<string> | undefined
const keyOf = (text: string) => plainLetters(text).replaceAll(/[\s._()/-]/g, '')

/** What lists call their columns, in all languages. */
function isColumnName(text: string): boolean {
  names ??= new Set(Object.values(columnWords).flatMap((words) => words.split(' ').map(keyOf)))
  return names.has(keyOf(text))
}

/** Whether the first row names the columns: words of their own above each, and values below or names that lists have. */
function hasHeadings([first = [], ...rows]: string[][], isValue: (text: string, col: number) => boolean): boolean {
  const titles = first.filter(Boolean)
  if (rows.length === 0 || titles.length === 0 || new Set(titles).size < titles.length) return false
  if (
    first.some((text, col) =>
      text ? /^[\d\W]*$/.test(plainLetters(text)) && !/\p{L}/u.test(text) : rows.some((row) => row[col]),
    )
  )
    return false
  if (titles.some((text) => text.length > 80 || /@|:\/\//.test(text)) || first.some((text, col) => isValue(text, col)))
    return false
  const sample = rows.slice(0, 100)
  const hasValues = first.some((_, col) => sample.some((row) => row[col] && isValue(row[col], col)))
  return hasValues || titles.some(isColumnName)
}

/** The cells of a table of texts. Each column is read as a whole. */
export function readRecords(
  records: string[][],
  customs: Customs,
  usual?: DecimalMark,
): Omit<SingleSheet, 'sheetNames'> {
  const width = records.reduce((most, record) => Math.max(most, record.length), 0)
  const texts = records.slice(0, 1000).flat()
  // Days with dots have one order, whatever others have.
  const slashed = orderByRows(texts.filter((text) => text.includes('/')))
  const beside = { decimal: decimalMarkOf(texts) ?? usual, order: slashed ?? orderByRows(texts) }
  const readers = Array.from({ length: width }, (_, col) =>
    // A heading such as "2026" says nothing of what stands below.
    columnReader(
      records.flatMap((record) => record[col] || []),
      customs,
      beside,
    ),
  )
  const cells: Cells = {}
  let [maxRow, maxCol] = [0, 0]
  for (const [row, record] of records.entries())
    for (const [col, text] of record.entries()) {
      if (text === '') continue
      maxRow = row
      maxCol = Math.max(maxCol, col)
      if (row < MAX_ROWS && col < MAX_COLS) cells[cellKey(row, col)] = readers[col]?.(text) ?? { value: text }
    }
  const isNamed = hasHeadings(records, (text, col) => readers[col]?.(text) !== undefined)
  return { cells, maxRow, maxCol, ...(isNamed && { hasHeadings: true }) }
}
