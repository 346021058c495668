import type { Book } from '~/modules/sheets/book/openBook'
import { type CellPosition, parseCellKey } from '~/modules/sheets/model/address'
import type { OpenSheet } from '~/modules/sheets/model/openSheet'
import type { RichTextRun } from '~/modules/sheets/model/sheet'

export type Field = 'cell' | 'bar'

/** A cell that somebody writes in. It is known by the numbers of its row and column, which stay when others move it. */
export type Edited = {
  sheetId: string
  key: string
  text: string
  before: string
  runs?: RichTextRun[]
  field: Field
  caret: number
  /** Begun by typing: arrows then go on to the next cell. */
  isTyped: boolean
}

export type Step = { rows: number; cols: number }

export const placeOf = (book: Book, { sheetId, key }: Edited): [OpenSheet, CellPosition] | undefined => {
  const [sheet, ids] = [book.workbook.sheets.get(sheetId), parseCellKey(key)]
  const place = sheet && ids && { row: sheet.rows.indexOf(ids.row), col: sheet.cols.indexOf(ids.col) }
  return place && place.row !== -1 && place.col !== -1 ? [sheet, place] : undefined
}

export const editedPlace = (book: Book, edited: Edited): CellPosition | undefined => placeOf(book, edited)?.[1]
