import type { SpreadsheetData } from '~/modules/sheets/model/sheet'
import { fileNameOf } from '~/shared/files/fileNameOf'
import type { ProjectFile } from '~/shared/nav/feature'
import { writeCsv } from '~/packages/core/files/csvText'
import { sheetRows } from './sheetRows'

/** One file for each sheet, named after it where there are several. */
export function csvFiles(name: string, { sheets }: SpreadsheetData): ProjectFile[] {
  const title = fileNameOf(name, 'sheet')
  return sheets.map((sheet) => ({
    name: `${sheets.length > 1 ? `${title}, ${fileNameOf(sheet.name, sheet.id)}` : title}.csv`,
    // Without the mark at the start, spreadsheet programs take letters such as "å" for two others.
    file: new Blob(['\uFEFF', writeCsv(sheetRows(sheet))], { type: 'text/csv;charset=utf-8' }),
  }))
}
