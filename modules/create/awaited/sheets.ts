/*
 * Saves the sheets of a project as CSV files. The session's token opens the stored content,
 * `sheetRows` turns each sheet into rows of text, and the local `csv` wraps them in a named Blob.
 * Content that cannot be read gives no file.
 */
import { backendClient } from '~/packages/db/backendClient'
import { fileNameOf } from '~/shared/files/fileNameOf'
import type { ProjectFile, StoredProject } from '~/shared/nav/feature'
import { writeCsv } from '~/shared/records/csv'
import { fetchSheetContent } from './projectContent'
import { sheetRows } from './sheetRows'

/** One file for each sheet, named after it where there are several. */
export async function downloadSheets({ id, name }: StoredProject): Promise<ProjectFile[]> {
  const { data } = await backendClient.auth.getSession()
  const stored = await fetchSheetContent({ projectId: id, authToken: data.session?.access_token ?? '' })
  if (!stored) return []
  const title = fileNameOf(name, 'sheet')
  const csv = (fileName: string, rows: string[][]): ProjectFile => ({
    name: `${fileName}.csv`,
    file: new Blob([writeCsv(rows)], { type: 'text/csv;charset=utf-8' }),
  })
  const sheets = stored.data?.sheets ?? []
  // A single sheet goes by the project's title alone. With no sheet there is still one file,
  // written from no rows.
  if (sheets.length < 2) return [csv(title, sheets[0] ? sheetRows(sheets[0]) : [])]
  return sheets.map((one) => csv(`${title}, ${fileNameOf(one.name, one.id)}`, sheetRows(one)))
}
