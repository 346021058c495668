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

type Sheet = { name: string; table: string[][] }

/** Each sheet of a workbook as texts, or the only table of a file with separated fields. Numbers of a workbook have a decimal point. */
export async function readTables(file: File, most = Infinity): Promise<Sheet[]> {
  if (!isWorkbookName(file.name)) return [{ name: file.name, table: await readCsv(file) }]
  const { sheets } = await openWorkbook(new Uint8Array(await file.arrayBuffer()), file.name, true)
  return sheets.slice(0, most).map(({ name, rows, cells }) => {
    /** Post codes are often numbers that only their format shows with all zeros: "0000". */
    const zerosAt = (row: number, col: number) =>
      /^0{2,20}(?=;|$)/.exec(cells?.get(`${row},${col}`)?.style?.numFmt ?? '')?.[0].length ?? 0
    // Empty rows at the top are holes, which `map` would leave as they are.
    const table = Array.from(rows, (line, row) =>
      Array.from(line ?? [], (value, col) =>
        typeof value === 'number' ? cellText(value).padStart(zerosAt(row, col), '0') : cellText(value),
      ),
    )
    return { name, table: withoutEmptyEnds(table) }
  })
}

/** The first of them. */
export const readTable = async (file: File): Promise<string[][]> => (await readTables(file, 1))[0]?.table ?? []
