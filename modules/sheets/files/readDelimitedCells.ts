import { cellKey, MAX_COLS, MAX_ROWS } from '~/modules/sheets/model/address'
import { fromCsvField } from '~/packages/core/files/csvText'
import { readLines } from '~/shared/records/parseDelimitedText'
import type { Cells, SingleSheet } from './pendingImport'
import { type DecimalSign, typedImportValue } from './typedImportValue'
import { slashOrderOf, writtenDay } from './writtenDay'

const signs = [',', ';', '\t', '|'] as const

/** The sign that stands most often in the first lines. A comma within 12,50 separates nothing where another sign does. */
export function detectDelimiter(text: string): string {
  const lines = text.split('\n', 5).filter((line) => line.trim())
  const isInAll = (sign: string) => lines.length > 0 && lines.every((line) => line.includes(sign))
  const hasOther = signs.some((sign) => sign !== ',' && isInAll(sign))
  const start = lines.join('\n')
  const counted = hasOther ? start.replaceAll(/(?<=\d),(?=\d)/g, '') : start
  const counts = signs.map((sign) => counted.split(sign).length)
  return signs[counts.indexOf(Math.max(...counts))] ?? ','
}

/** How the numbers of a file are written, by those that can mean only one thing. */
function decimalSignOf(records: string[][], delimiter: string): DecimalSign {
  for (const record of records.slice(0, 1000))
    for (const field of record) {
      const sign = /^-?\d+(?:[.,]\d{3})*([.,])(?:\d{1,2}|\d{4,})$/.exec(field)?.[1]
      if (sign) return sign as DecimalSign
    }
  return delimiter === ';' ? ',' : '.'
}

/** The cells of a file with separated fields. Blank lines vanish, and later ones move up. */
export function readDelimitedCells(text: string): SingleSheet {
  const content = text.replace(/^\uFEFF/, '')
  // Some programs end their lines with a carriage return alone.
  const plain = content.includes('\n') ? content : content.replaceAll('\r', '\n')
  // A line that some programs put first, for others.
  const [named = '', sign] = /^sep=(.)\r?\n/i.exec(plain) ?? []
  const table = plain.slice(named.length)
  const delimiter = sign ?? detectDelimiter(table)
  const records: string[][] = []
  for (const line of readLines(table, delimiter)) {
    const record = line.map((field) => fromCsvField(field.trim()))
    if (record.some(Boolean)) records.push(record)
  }
  const decimal = decimalSignOf(records, delimiter)
  const order = slashOrderOf(records.flat())
  const cells: Cells = {}
  let [maxRow, maxCol] = [0, 0]
  for (const [row, record] of records.entries())
    for (const [col, field] of record.entries()) {
      const value = typedImportValue(field, decimal)
      if (value === null) continue
      maxRow = row
      maxCol = Math.max(maxCol, col)
      if (row < MAX_ROWS && col < MAX_COLS) cells[cellKey(row, col)] = writtenDay(field, order) ?? { value }
    }
  return { cells, maxRow, maxCol, sheetNames: ['Sheet 1'] }
}
