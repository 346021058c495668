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

/** The first sheet of a workbook, or a file with separated fields, as texts. Numbers of a workbook have a decimal point. */
export async function readTable(file: File): Promise<string[][]> {
  if (!isWorkbookName(file.name)) return readCsv(file)
  const { sheets } = await openWorkbook(new Uint8Array(await file.arrayBuffer()), file.name, true)
  const [{ rows, cells } = { rows: [] }] = sheets
  /** Post codes are often numbers that only their format shows with all zeros: "0000". */
  const zerosAt = (row: number, col: number) =>
    /^0{2,}(?=;|$)/.exec(cells?.get(`${row},${col}`)?.style?.numFmt ?? '')?.[0].length ?? 0
  // Empty rows at the top are holes, which `map` would leave as they are.
  return withoutEmptyEnds(
    Array.from(rows, (line, row) =>
      Array.from(line ?? [], (value, col) =>
        typeof value === 'number' ? cellText(value).padStart(zerosAt(row, col), '0') : cellText(value),
      ),
    ),
  )
}
