import { hasDecimalComma } from '~/modules/sheets/formats/customs'
import type { Customs } from '~/modules/sheets/formats/formatValue'
import { fromCsvField } from '~/packages/core/files/csvText'
import { readLines } from '~/shared/records/parseDelimitedText'
import type { SingleSheet } from './pendingImport'
import { readRecords } from './readRecords'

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

/** The cells of a file with separated fields. Blank lines vanish, and later ones move up. */
export function readDelimitedCells(text: string, customs: Customs): SingleSheet {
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
  const hasComma = delimiter === ';' || (delimiter !== ',' && hasDecimalComma(customs.locale))
  return { ...readRecords(records, customs, hasComma ? ',' : '.'), sheetNames: ['Sheet 1'] }
}
