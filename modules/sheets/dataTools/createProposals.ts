import type { Book } from '~/modules/sheets/book/openBook'
import { choose } from '~/modules/sheets/book/choose'
import { cellsIn, editorText, typedCell, writeCell } from '~/modules/sheets/commands/cells'
import { type Editing } from '~/modules/sheets/editing/createEditing'
import { editedPlace } from '~/modules/sheets/editing/edited'
import { shownText } from '~/modules/sheets/grid/cellLook'
import { cellKey, MAX_COLS, MAX_ROWS } from '~/modules/sheets/model/address'
import type { Cell } from '~/modules/sheets/model/sheet'
import { text } from '~/packages/core/text'
import { createObservable, type Observable } from '~/shared/editor/observable'
import type { PatternFillResult, Suggestion } from './suggestPatternFill'

/** The rest of a column, shown in grey until somebody takes it. */
export type Proposals = Observable<Suggestion[]> & { take: () => boolean; dismiss: () => boolean }

/** One example could mean anything. */
const leastExamples = 2
const none: Suggestion[] = []

/** A column with its neighbours, and formulas by their results. */
function cellsAround(book: Book, column: number) {
  const sheet = book.sheet()
  const area = {
    startRow: 0,
    endRow: MAX_ROWS - 1,
    startCol: Math.max(0, column - 1),
    endCol: Math.min(MAX_COLS - 1, column + 1),
  }
  const cells: Record<string, Cell> = {}
  const examples: number[] = []
  let lastRow = 0
  for (const [row, col, { formula }] of cellsIn(sheet, area)) {
    const value = shownText(book, sheet, row, col)
    if (!value) continue
    cells[cellKey(row, col)] = { value, ...(col === column && formula !== undefined && { formula }) }
    if (col === column && formula === undefined) examples.push(row)
    lastRow = Math.max(lastRow, row)
  }
  return { cells, examples, lastRow }
}

async function findProposals(book: Book, column: number): Promise<Suggestion[]> {
  const { cells, examples, lastRow } = cellsAround(book, column)
  const { suggestPatternFill } = await import('./suggestPatternFill')
  const find = (): PatternFillResult | undefined => suggestPatternFill(cells, column, lastRow, cellKey)
  if (examples.length < leastExamples) return none
  const found = find()
  if (found || examples.length === leastExamples) return found?.suggestions ?? none
  // The first one may be the name of the column.
  for (const col of [column - 1, column, column + 1]) delete cells[cellKey(examples[0] ?? 0, col)]
  return find()?.suggestions ?? none
}

/** After each typed cell it looks whether the column goes on in the same way. */
export function createProposals(book: Book, editing: Editing): Proposals {
  const proposed = createObservable(none)
  let before = editing.edited.get()
  editing.edited.subscribe(() => {
    const [written, now] = [before, editing.edited.get()]
    before = now
    if (now) return proposed.set(none)
    const place = written && editedPlace(book, written)
    if (!place || written.text === written.before || written.text.startsWith('=') || !written.text) return undefined
    // The text reaches its cell a moment later, and never if somebody has given it up.
    queueMicrotask(() => {
      if (editorText(book, book.sheet(), place.row, place.col) !== written.text) return
      const sheet = book.sheetId.get()
      void findProposals(book, place.col).then((found) => {
        const isThere = !editing.edited.get() && book.sheetId.get() === sheet
        if (isThere && book.selection.get().active.col === place.col) proposed.set(found)
      })
    })
    return undefined
  })
  const leave = () => {
    const [first] = proposed.get()
    if (first && book.selection.get().active.col !== first.col) proposed.set(none)
  }
  book.selection.subscribe(leave)
  book.sheetId.subscribe(() => proposed.set(none))
  return {
    ...proposed,
    take() {
      const all = proposed.get()
      const [first, last] = [all[0], all.at(-1)]
      if (!first || !last) return false
      proposed.set(none)
      const sheet = book.sheet()
      const writes = all.map(({ row, col, text: typed }) =>
        writeCell(sheet, row, col, typedCell(book, sheet, row, col, typed)),
      )
      if (book.change(text('sheets:step.fill', 'Fill'), writes))
        choose(book, { startRow: first.row, endRow: last.row, startCol: first.col, endCol: first.col })
      return true
    },
    dismiss() {
      const isThere = proposed.get().length > 0
      proposed.set(none)
      return isThere
    },
  }
}
