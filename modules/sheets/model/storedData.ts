import { emptySheet, type SpreadsheetData } from './sheet'

/** Everybody who opens a workbook without content begins with the same sheet. */
export const emptyBook = (name = 'Sheet 1'): SpreadsheetData => ({
  sheets: [emptySheet(name, 'sheet-1')],
  activeSheetId: 'sheet-1',
})

const isBook = (content: unknown): content is SpreadsheetData =>
  typeof content === 'object' && content !== null && 'sheets' in content && Array.isArray(content.sheets)

/** What is stored of a workbook, with all that older ones lack. Anything else is none, and is not taken for an empty one. */
export function readStored(stored: unknown, sheetName?: string): SpreadsheetData {
  if (!stored) return emptyBook(sheetName)
  if (!isBook(stored)) throw new Error('This is no workbook')
  const sheets = stored.sheets
    .filter((sheet) => typeof sheet?.id === 'string')
    .map((sheet) => ({ ...emptySheet('', sheet.id), ...sheet }))
  return sheets.length > 0 ? { ...stored, sheets } : emptyBook(sheetName)
}

/** The content of a project: in its file, or in its row until the first save. */
export const dataOf = (project: object, sheetName?: string): SpreadsheetData => {
  const { content, data } = project as { content?: unknown; data?: unknown }
  return readStored(content ?? data, sheetName)
}
