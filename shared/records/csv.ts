import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'

const field = (text: string) => (/[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text)

/** Rows as a spreadsheet program reads them. */
export const writeCsv = (rows: string[][]): string => rows.map((row) => row.map(field).join(',')).join('\n')

/** Saves rows as "deals-2026-05-14.csv". */
export async function saveCsv(name: string, rows: string[][]): Promise<void> {
  const day = new Date().toISOString().slice(0, 10)
  // Without the mark at the start, spreadsheet programs take letters such as "å" for two others.
  const file = new Blob(['\uFEFF', writeCsv(rows)], { type: 'text/csv' })
  await saveBlobToDevice(file, `${name}-${day}.csv`)
}
