/*
 * Makes one table of text for each sheet that is in sight. The look of the workbook is built once,
 * sheetRows walks the stored cells, and the text of each cell is looked up by its row and column.
 */
import { storedLook } from '~/modules/sheets/grid/storedLook'
import { shownText } from '~/modules/sheets/grid/cellLook'
import type { SpreadsheetData } from '~/modules/sheets/model/sheet'
import { sheetsInSight } from '~/modules/sheets/model/workbook'
import type { ProjectTable } from '~/shared/nav/feature'
import { sheetRows } from './sheetRows'

/** Each sheet as its readers see it: no hidden rows or columns, and days and amounts in their own form. */
export function tablesOf(data: SpreadsheetData, locale: string): ProjectTable[] {
  const book = storedLook(data, { locale, currency: data.currency ?? 'EUR' })
  const inSight = new Set(sheetsInSight(book.workbook).map(({ id }) => id))
  return data.sheets.flatMap((stored) => {
    const sheet = book.workbook.sheets.get(stored.id)
    if (!sheet || !inSight.has(stored.id)) return []
    const { hiddenRows = [], hiddenCols = [] } = stored
    // Hidden lines go only after the grid is filled, because their numbers count from the start of
    // the whole sheet.
    const lines = sheetRows(stored, (_, row, col) => shownText(book, sheet, row, col))
      .filter((_, row) => !hiddenRows.includes(row))
      .map((line) => line.filter((_, col) => !hiddenCols.includes(col)))
    return [{ name: stored.name, lines }]
  })
}
