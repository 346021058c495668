import type { SheetData } from './projectContent'

/** Counts the columns A, B … Z, AA from 0. */
const columnIndex = (letters: string) =>
  Array.from(letters).reduce((sum, letter) => sum * 26 + letter.charCodeAt(0) - 64, 0) - 1

/** The cells of a sheet as rows of text, up to the last one that holds something. */
export function sheetRows({ cells }: SheetData['sheets'][number]): string[][] {
  const rows: (string[] | undefined)[] = []
  for (const [key, { value }] of Object.entries(cells)) {
    const [, letters, number] = /^([A-Z]+)(\d+)$/.exec(key) ?? []
    if (!letters || value === null || value === '') continue
    const row = (rows[Number(number) - 1] ??= [])
    row[columnIndex(letters)] = String(value)
  }
  const width = rows.reduce((widest, row) => Math.max(widest, row?.length ?? 0), 0)
  return Array.from(rows, (row = []) => Array.from({ length: width }, (_, column) => row[column] ?? ''))
}
