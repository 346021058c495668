import { emptySheet, type Sheet, type SpreadsheetData } from './sheet'

/** Everybody who opens a workbook without content begins with the same sheet. */
export const emptyBook = (name = 'Sheet 1'): SpreadsheetData => ({
  sheets: [emptySheet(name, 'sheet-1')],
  activeSheetId: 'sheet-1',
})

type Stored = Omit<SpreadsheetData, 'sheets'> & {
  sheets?: Sheet[]
  /** Whose cells are lists. Under another name, as a page from before would take such a sheet for an empty one, and save that. */
  sheetsByRow?: Sheet[]
}

const isBook = (content: unknown): content is Stored =>
  typeof content === 'object' &&
  content !== null &&
  (('sheets' in content && Array.isArray(content.sheets)) ||
    ('sheetsByRow' in content && Array.isArray(content.sheetsByRow)))

/** What is stored of a workbook, with all that older ones lack. Anything else is none, and is not taken for an empty one. */
export function readStored(stored: unknown, sheetName?: string): SpreadsheetData {
  if (!stored) return emptyBook(sheetName)
  if (!isBook(stored)) throw new Error('This is no workbook')
  const { sheetsByRow, sheets: named = [], ...book } = stored
  const sheets = (sheetsByRow ?? named)
    .filter((sheet) => typeof sheet?.id === 'string')
    .map((sheet) => ({ ...emptySheet('', sheet.id), ...sheet }))
  return sheets.length > 0 ? { ...book, sheets } : emptyBook(sheetName)
}

/** The content of a project: in its file, or in its row until the first save. */
export const dataOf = (project: object, sheetName?: string): SpreadsheetData => {
  const { content, data } = project as { content?: unknown; data?: unknown }
  return readStored(content ?? data, sheetName)
}
