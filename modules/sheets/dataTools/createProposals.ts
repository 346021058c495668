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
import type { Suggestion } from './suggestPatternFill'

/** The rest of a column, shown in grey until somebody takes it. */
export type Proposals = Observable<Suggestion[]> & { take: () => boolean; dismiss: () => boolean }

/** One example could mean anything. */
const leastExamples = 2
const none: Suggestion[] = []

/** So many rows show whether there is a rule at all: a column can hold a hundred thousand. */
const enough = 100

/** Rows in which somebody wrote into a column, and those that could follow them, as something stands beside it. */
function rowsAround(book: Book, column: number) {
  const area = {
    startRow: 0,
    endRow: MAX_ROWS - 1,
    startCol: Math.max(0, column - 1),
    endCol: Math.min(MAX_COLS - 1, column + 1),
  }
  const examples: number[] = []
  const candidates = new Set<number>()
  let taken = -1
  for (const [row, col, { value, formula }] of cellsIn(book.sheet(), area)) {
    if (value === null && formula === undefined) continue
    if (col === column) {
      taken = row
      candidates.delete(row)
      if (formula === undefined) examples.push(row)
    } else if (row !== taken) candidates.add(row)
  }
  return { examples, candidates: [...candidates] }
}

/** What these rows show in a column and beside it. */
function textsOf(book: Book, column: number, rows: number[]): Record<string, Cell> {
  const sheet = book.sheet()
  const cells: Record<string, Cell> = {}
  for (const row of rows)
    for (const col of [column - 1, column, column + 1]) {
      const value = col >= 0 && col < MAX_COLS && shownText(book, sheet, row, col)
      if (value) cells[cellKey(row, col)] = { value }
    }
  return cells
}

async function findProposals(book: Book, column: number): Promise<Suggestion[]> {
  const { examples, candidates } = rowsAround(book, column)
  if (examples.length < leastExamples || candidates.length === 0) return none
  const { suggestPatternFill } = await import('./suggestPatternFill')
  const find = (shown: number[], open: number[]): Suggestion[] => {
    const lastRow = Math.max(shown.at(-1) ?? 0, open.at(-1) ?? 0)
    return suggestPatternFill(textsOf(book, column, [...shown, ...open]), column, lastRow, cellKey)?.suggestions ?? none
  }
  // The first one may be the name of the column.
  for (const shown of examples.length > leastExamples ? [examples, examples.slice(1)] : [examples]) {
    if (find(shown.slice(0, enough), candidates.slice(0, enough)).length === 0) continue
    const found = find(shown, candidates)
    if (found.length > 0) return found
  }
  return none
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
