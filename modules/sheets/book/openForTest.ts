/*
 * Opens a workbook that works alone and lets a test fill and read it by cell names. Typing takes
 * the same path as on the page, through the change of the book, so a protected sheet refuses it
 * here as well.
 */
import { type Book, openBook } from '~/modules/sheets/book/openBook'
import { typedCell, typing, writeCell } from '~/modules/sheets/commands/cells'
import { shownText } from '~/modules/sheets/grid/cellLook'
import { parseCellKey } from '~/modules/sheets/model/address'
import { emptyBook } from '~/modules/sheets/model/storedData'

type Opened = { book: Book; type: (cells: Record<string, string>) => void; shown: (...keys: string[]) => string[] }

/** A workbook of its own, in which a test types as a person does and reads what they see. */
export async function openForTest(locale = 'en-US', currency = 'USD', data = emptyBook()): Promise<Opened> {
  const project = { id: crypto.randomUUID(), workspace_id: 'w', name: 'Trial', updated_at: '2026-08-03T09:00:00Z' }
  const book = openBook({ project, data, isReadOnly: false, customs: { locale, currency }, accessToken: 'guest' })
  await book.join()
  // A name that cannot be parsed leads to row 0 and column 0, so a misspelt one writes to A1 or
  // reads it.
  const placeOf = (key: string) => parseCellKey(key) ?? { row: 0, col: 0 }
  return {
    book,
    type(cells) {
      for (const [key, text] of Object.entries(cells)) {
        const { row, col } = placeOf(key)
        // One change for each cell, so three cells make three steps to undo.
        book.change(typing, [writeCell(book.sheet(), row, col, typedCell(book, book.sheet(), row, col, text))])
      }
    },
    shown: (...keys) =>
      keys.map((key) => {
        const { row, col } = placeOf(key)
        return shownText(book, book.sheet(), row, col)
      }),
  }
}
