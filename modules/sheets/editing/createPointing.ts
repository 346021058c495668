import { cellBeside } from '~/modules/sheets/book/choose'
import type { Book } from '~/modules/sheets/book/openBook'
import { selectionAt } from '~/modules/sheets/book/selection'
import { hasDecimalComma } from '~/modules/sheets/commands/cells'
import { sheetPrefix } from '~/modules/sheets/formulas/references'
import { boundsOf, type CellPosition, type CellRange, rangeName } from '~/modules/sheets/model/address'
import { nameOf } from '~/modules/sheets/model/openSheet'
import { createObservable, type Observable } from '~/shared/editor/observable'
import type { EditableText } from './editableText'
import { type Edited, editedPlace, type Field, type Step } from './edited'
import { referencePlace, type Span } from './referenceAt'

/** Choosing cells on the grid for the formula that is written. */
export type Pointing = {
  /** Puts the text of a cell or range into the formula; the next one takes its place. */
  insertRangeRef: (reference: string) => void
  /** Whether a click on the grid chooses cells for the formula. */
  isPointing: () => boolean
  pointAt: (range: CellRange) => void
  /** Goes on to the next cell, or stretches the range; false where no cell can stand. */
  pointOn: (step: Step, isExtending: boolean) => boolean
  /** The cell that was reached last, so that it stays in view. */
  pointed: Observable<CellPosition | undefined>
  /** What is chosen next stands beside what was chosen. */
  forget: () => void
}

type Writing = {
  edited: Observable<Edited | undefined>
  fields: { [field in Field]?: EditableText }
  replace: (text: string, caret: number) => void
}

export function createPointing(book: Book, { edited, fields, replace }: Writing): Pointing {
  /** The reference that was chosen last, for as long as somebody goes on choosing. */
  let inserted: { start: number; text: string; range?: CellRange } | undefined
  const pointed = createObservable<CellPosition | undefined>(undefined)

  function spanFor({ text, caret, field }: Edited): Span | undefined {
    if (inserted) return { start: inserted.start, end: inserted.start + inserted.text.length }
    const { selectionStart = caret, selectionEnd = caret } = fields[field] ?? {}
    // A part that is selected gives way, but for the sign that makes it a formula.
    const start = Math.max(1, selectionStart)
    return text.startsWith('=') && start < selectionEnd
      ? { start, end: selectionEnd }
      : referencePlace(text, caret, hasDecimalComma(book))
  }

  function insertRangeRef(reference: string): void {
    const now = edited.get()
    const span = now && spanFor(now)
    if (!span) return
    inserted = { start: span.start, text: reference }
    replace(now.text.slice(0, span.start) + reference + now.text.slice(span.end), span.start + reference.length)
  }

  function pointAt(range: CellRange): void {
    const now = edited.get()
    const sheet = book.sheet()
    if (!now) return
    insertRangeRef((sheet.id === now.sheetId ? '' : sheetPrefix(nameOf(sheet))) + rangeName(boundsOf(range)))
    if (inserted) inserted.range = range
  }

  return {
    insertRangeRef,
    pointAt,
    pointed,
    isPointing() {
      const now = edited.get()
      return now !== undefined && spanFor(now) !== undefined
    },
    pointOn({ rows, cols }, isExtending) {
      const now = edited.get()
      const span = now && spanFor(now)
      // A reference that was typed is there to be corrected.
      if (!span || (!inserted && span.start < span.end)) return false
      const own = now.sheetId === book.sheetId.get() ? editedPlace(book, now) : undefined
      const { start, end } = inserted?.range ?? selectionAt(own ?? book.selection.get().active).range
      const next = cellBeside(book.sheet(), end, rows, cols)
      pointAt({ start: isExtending ? start : next, end: next })
      pointed.set(next)
      return true
    },
    forget() {
      inserted = undefined
    },
  }
}
