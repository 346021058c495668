import { hasDecimalComma } from '~/modules/sheets/formats/customs'
import type { Customs } from '~/modules/sheets/formats/formatValue'
import type { Cell, SpreadsheetData } from '~/modules/sheets/model/sheet'
import { fileNameOf } from '~/shared/files/fileNameOf'
import type { ProjectFile } from '~/shared/nav/feature'
import { writeCsv } from '~/packages/core/files/csvText'
import { sheetRows, writtenValue } from './sheetRows'

/** Where people write 1,5 their programs take 93.5 for 935, or for a day. */
const withComma = (cell: Cell) =>
  typeof cell.value === 'number' ? writtenValue(cell).replace(/^(-?\d+)\.(?=\d)/, '$1,') : writtenValue(cell)

/** One file for each sheet, named after it where there are several, in the form that programs of its reader open. */
export function csvFiles(
  name: string,
  { sheets }: SpreadsheetData,
  { locale }: Pick<Customs, 'locale'>,
): ProjectFile[] {
  const title = fileNameOf(name, 'sheet')
  const write = (sheet: SpreadsheetData['sheets'][number]) =>
    hasDecimalComma(locale) ? writeCsv(sheetRows(sheet, withComma), ';') : writeCsv(sheetRows(sheet))
  return sheets.map((sheet) => ({
    name: `${sheets.length > 1 ? `${title}, ${fileNameOf(sheet.name, sheet.id)}` : title}.csv`,
    // Without the mark at the start, spreadsheet programs take letters such as "å" for two others.
    file: new Blob(['\uFEFF', write(sheet)], { type: 'text/csv;charset=utf-8' }),
  }))
}
