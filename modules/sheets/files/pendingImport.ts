import { cellKey, MAX_COLS, MAX_ROWS } from '~/modules/sheets/model/address'
import { type CellsByName, emptySheet, type Sheet } from '~/modules/sheets/model/sheet'

export type Cells = CellsByName

/** A sheet of a file, as far as one of ours can hold it, and how large it is there. */
export type FoundSheet = Omit<Sheet, 'id'> & {
  cells: Cells
  rowCount: number
  columnCount: number
  /** Of a table of texts: whether its first row names the columns. */
  hasHeadings?: boolean
}

/** What a file has and a sheet of ours doesn't. */
export const omissions = [
  'truths',
  'letters',
  'borders',
  'tables',
  'hiddenLines',
  'protection',
  'filters',
  'groups',
  'paper',
  'tabColors',
  'names',
  'pictures',
  'charts',
  'pivots',
  'comments',
  'choices',
  'rules',
  'macros',
  'otherFiles',
  'formulas',
  'oldLook',
] as const
export type Omission = (typeof omissions)[number]

export type SingleSheet = {
  cells: CellsByName
  maxRow: number
  maxCol: number
  sheetNames: string[]
  hasHeadings?: boolean
}
export type MultiSheet = { sheetNames: string[]; sheets: FoundSheet[]; leftOut: Omission[] }

/** What was read and waits for the person to say where it goes. */
export type PendingImport = { fileName: string; docBaseName: string } & (
  | { singleSheet: SingleSheet; multiSheet?: undefined }
  | { multiSheet: MultiSheet; singleSheet?: undefined }
)

/** The sheets that were found, whatever they came from. */
export function foundSheets({ singleSheet, multiSheet, docBaseName }: PendingImport): FoundSheet[] {
  if (multiSheet) return multiSheet.sheets
  const { cells, maxRow, maxCol, hasHeadings = false } = singleSheet
  // A file with a single table has no other name for it.
  const { id: _, ...sheet } = emptySheet(docBaseName)
  return [{ ...sheet, cells, hasHeadings, rowCount: maxRow + 1, columnCount: maxCol + 1 }]
}

/** With names above its columns: in bold, as sorting knows them by that, and in sight while somebody scrolls. */
export function withHeadings(sheet: FoundSheet): FoundSheet {
  const cells: Cells = Object.assign({}, sheet.cells)
  for (let col = 0; col < Math.min(MAX_COLS, sheet.columnCount); col++) {
    const title = cells[cellKey(0, col)]
    if (title) cells[cellKey(0, col)] = { ...title, format: { ...title.format, bold: true } }
  }
  return { ...sheet, cells, frozenRows: 1 }
}

export const isTooLarge = ({ rowCount, columnCount }: FoundSheet): boolean =>
  rowCount > MAX_ROWS || columnCount > MAX_COLS
