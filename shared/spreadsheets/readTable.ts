import { readCsv, withoutEmptyEnds } from '~/shared/records/csv'
import { isWorkbookName, openWorkbook } from './openWorkbook'

const cellText = (value: unknown): string => {
  if (value instanceof Date) return value.toISOString().slice(0, 10)
  if (typeof value === 'boolean') return String(value).toUpperCase()
  // Without what the machine adds by itself: 0.1 + 0.2 is 0.3.
  return typeof value === 'string'
    ? value.trim()
    : typeof value === 'number'
      ? String(Number(value.toPrecision(15)))
      : ''
}

/** A number as its cell shows it to the reader: "1 250,50", "25 %". */
function shownNumber(value: number, numFmt: string, locale: string): string {
  const format = numFmt.replace(/"[^"]*"|\[[^\]]*\]|\\.|;.*/g, '')
  const decimals = /\.(0+)/.exec(format)?.[1]?.length ?? 0
  // Fractions and powers stay numbers.
  const isPlain = !/[0#]/.test(format) || /[/?E]/.test(format)
  return value.toLocaleString(locale, {
    style: format.includes('%') ? 'percent' : 'decimal',
    useGrouping: format.includes('#,##'),
    minimumFractionDigits: decimals,
    maximumFractionDigits: isPlain ? 10 : decimals,
  })
}

type Sheet = { name: string; table: string[][] }

/**
 * Each sheet of a workbook as texts, or the only table of a file with separated fields. Numbers of a workbook have a decimal point; with a
 * locale, for texts that people read, they stand as its cells show them.
 */
export async function readTables(file: File, most = Infinity, locale?: string): Promise<Sheet[]> {
  if (!isWorkbookName(file.name)) return [{ name: file.name, table: await readCsv(file) }]
  const { sheets } = await openWorkbook(new Uint8Array(await file.arrayBuffer()), file.name, true)
  return sheets.slice(0, most).map(({ name, rows, cells }) => {
    /** Post codes are often numbers that only their format shows with all zeros: "0000". */
    const zerosIn = (format: string) => /^0{2,20}(?=;|$)/.exec(format)?.[0].length ?? 0
    const numberText = (value: number, row: number, col: number) => {
      const format = cells?.get(`${row},${col}`)?.style?.numFmt ?? ''
      const zeros = zerosIn(format)
      return zeros || !locale ? cellText(value).padStart(zeros, '0') : shownNumber(value, format, locale)
    }
    // Empty rows at the top are holes, which `map` would leave as they are.
    const table = Array.from(rows, (line, row) =>
      Array.from(line ?? [], (value, col) =>
        typeof value === 'number' ? numberText(value, row, col) : cellText(value),
      ),
    )
    return { name, table: withoutEmptyEnds(table) }
  })
}

/** The first of them. */
export const readTable = async (file: File, locale?: string): Promise<string[][]> =>
  (await readTables(file, 1, locale))[0]?.table ?? []
