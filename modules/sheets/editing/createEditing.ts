/*
 * Keeps the one edit that can be open in a book, shared by the field in the grid and the one in
 * the bar. `begin` opens it, input passes through `follow`, and `commit`, `cancel` or a move of
 * the selection ends it. The edit remembers its cell by key rather than by row and column, and the
 * place is looked up again before writing. `edited` is emptied before the selection moves or the
 * cell is written, so the listener on the selection does not finish the same edit twice.
 */
import type { Book } from '~/modules/sheets/book/openBook'
import { goTo } from '~/modules/sheets/book/choose'
import { editorText, typedCell, typing, writeCell } from '~/modules/sheets/commands/cells'
import { growRow } from '~/modules/sheets/commands/formats'
import { heightOf } from '~/modules/sheets/grid/measure'
import { usualWidth } from '~/modules/sheets/grid/geometry'
import { type CellPosition, MAX_COLS, MAX_ROWS } from '~/modules/sheets/model/address'
import { cellAt, keyAt, mergesOf, type OpenSheet } from '~/modules/sheets/model/openSheet'
import { applyRunStyle, retypeRuns } from '~/modules/sheets/model/richText'
import type { RichTextRun, TextStyle } from '~/modules/sheets/model/sheet'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { type EditableText, patchEditableSelection } from './editableText'
import { type Edited, type Field, placeOf, type Step } from './edited'
import { createPointing, type Pointing } from './createPointing'

export type Editing = Omit<Pointing, 'forget'> & {
  edited: Observable<Edited | undefined>
  fields: { [field in Field]?: EditableText }
  /** Writes in an element from now on; gives back how to stop. */
  register: (field: Field, element: HTMLElement) => () => void
  begin: (options?: { text?: string; field?: Field; caret?: number }) => void
  /** After each change in one of the fields. */
  follow: (text: string, caret: number, field: Field) => void
  moveCaret: (caret: number) => void
  replace: (text: string, caret: number) => void
  /**
   * Gives back false where no part of an open text is selected, or the text is a formula; nothing
   * has been styled then.
   */
  styleText: (style: TextStyle | ((now: RichTextRun) => TextStyle)) => boolean
  commit: (step?: Step) => void
  cancel: () => void
  focus: () => void
}

type Restyle = Parameters<Editing['styleText']>[0]

function restyled({ runs, text }: Edited, start: number, end: number, style: Restyle): RichTextRun[] {
  const all = runs ?? [{ text }]
  let at = 0
  // The run that holds the first selected letter decides what a style given as a function starts
  // from. With runs "ab" and "cd" and a start of 2, the sum 2 is not above 2 but 4 is, so it is
  // "cd".
  const first = all.find((run) => (at += run.text.length) > start) ?? { text: '' }
  return applyRunStyle(all, start, end, typeof style === 'function' ? style(first) : style)
}

/** Where one stands after a cell is done. Merged cells count as one. */
function cellAfter(sheet: OpenSheet, { row, col }: CellPosition, { rows, cols }: Step): CellPosition {
  const merge = mergesOf(sheet).find((one) => one.startRow === row && one.startCol === col)
  // Going forward skips the rest of the merge: from row 2 of one that ends in row 4, a step of 1
  // leads to 2 + 1 + 2 = 5. Going back needs no extra.
  const [height, width] = merge ? [merge.endRow - row, merge.endCol - col] : [0, 0]
  return {
    row: Math.min(MAX_ROWS - 1, Math.max(0, row + rows + (rows > 0 ? height : 0))),
    col: Math.min(MAX_COLS - 1, Math.max(0, col + cols + (cols > 0 ? width : 0))),
  }
}

function writeEdited(book: Book, { text, before, runs }: Edited, sheet: OpenSheet, { row, col }: CellPosition): void {
  const styled = cellAt(sheet, row, col)?.richText
  // The runs are compared too, as a word may have become bold while the letters stayed the same.
  // Without a change, no step is added to the book.
  if (text === before && JSON.stringify(runs) === JSON.stringify(styled)) return
  const cell = typedCell(book, sheet, row, col, text, runs)
  const width = sheet.cols.sizes.get(sheet.cols.idAt(col)) ?? usualWidth
  // A formula asks for no height, since its source is not what the cell shows.
  const height = text.startsWith('=') ? 0 : heightOf(text, cell.format, width)
  book.change(typing, [writeCell(sheet, row, col, cell), ...growRow(sheet, row, height)])
}

/** Where the only keyboard is one on the screen. */
export const isTouched = () => matchMedia('(pointer: coarse)').matches

/** Hands the keys back to the grid. On a phone the keyboard closes, unless somebody goes on to the next cell. */
function rest(field: HTMLElement | undefined, goesOn: boolean): void {
  if (goesOn || !isTouched()) field?.focus({ preventScroll: true })
  else if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
}

export function createEditing(book: Book): Editing {
  const edited = createObservable<Edited | undefined>(undefined)
  const fields: Editing['fields'] = {}
  // True from `replace` until the next frame, while the caret in the element may not yet be the
  // wanted one.
  let isInserting = false
  /** Enter leads back to where the row was begun. */
  let firstCol: number | undefined
  let isLeaving = false

  function begin({ text, field = 'cell', caret }: Parameters<Editing['begin']>[0] = {}): void {
    if (book.isReadOnly || edited.get()) return
    const [sheet, { active }] = [book.sheet(), book.selection.get()]
    if (sheet.settings.get('isProtected') || sheet.settings.has('pivot')) return book.onProtected.get()()
    const before = editorText(book, sheet, active.row, active.col)
    const cell = cellAt(sheet, active.row, active.col)
    const shown = text ?? before
    pointing.forget()
    // A text that is typed over the cell starts plain; just an edit that goes on with the old text
    // keeps its styled runs.
    const runs = text === undefined ? cell?.richText : undefined
    const place = { sheetId: sheet.id, key: keyAt(sheet, active.row, active.col) }
    edited.set({
      ...place,
      text: shown,
      before,
      runs,
      field,
      caret: caret ?? shown.length,
      isTyped: text !== undefined,
    })
    return undefined
  }

  function follow(text: string, caret: number, field: Field): void {
    const now = edited.get()
    pointing.forget()
    // The first letter typed into a resting field opens the edit, with the field's whole text as
    // the new one.
    if (!now) return begin({ text, field, caret })
    return edited.set({ ...now, text, caret, field, runs: now.runs && retypeRuns(now.runs, text) })
  }

  function focus(): void {
    const now = edited.get()
    const field = fields[now?.field ?? 'cell'] ?? fields.cell
    field?.focus({ preventScroll: true })
    if (now) field?.setSelectionRange(now.caret, now.caret)
  }

  function replace(text: string, caret: number): void {
    const now = edited.get()
    if (!now) return
    edited.set({ ...now, text, caret, runs: undefined })
    // Until `focus` has placed the caret, `moveCaret` must not take over the position that the
    // redrawn field reports.
    isInserting = true
    requestAnimationFrame(() => {
      isInserting = false
      focus()
    })
  }

  // `begin` and `follow` use `pointing` although they stand above it, so neither may be called
  // before this line has run.
  const pointing = createPointing(book, { edited, fields, replace })

  function leave(step: Step, sheet: OpenSheet, place: CellPosition): void {
    // From column 1, two steps to the right keep 1 as the first column, and a step down from
    // column 3 then lands in column 1 of the next row.
    if (step.cols !== 0) firstCol ??= place.col
    const next = cellAfter(sheet, place, step)
    if (step.rows > 0 && firstCol !== undefined) next.col = firstCol
    if (step.rows !== 0) firstCol = undefined
    // The move made here must not count as one from elsewhere, or the listener below would forget
    // the first column.
    isLeaving = true
    goTo(book, next)
    isLeaving = false
  }

  function commit(step = { rows: 0, cols: 0 }): void {
    const now = edited.get()
    // Looked up while the edit is still known. If its cell is gone, the text is dropped and no
    // step is taken.
    const found = now && placeOf(book, now)
    edited.set(undefined)
    pointing.forget()
    if (now && found) {
      const [sheet, place] = found
      // A formula may end while another sheet is open for choosing cells; this leads back to where
      // it was begun.
      book.sheetId.set(sheet.id)
      writeEdited(book, now, sheet, place)
      if (step.rows !== 0 || step.cols !== 0) leave(step, sheet, place)
    } else if (!now && (step.rows !== 0 || step.cols !== 0)) leave(step, book.sheet(), book.selection.get().active)
    rest(fields.cell, step.rows !== 0 || step.cols !== 0)
  }

  /**
   * Whatever leads to another cell, such as the address box or the search: the text is done where it was begun. In a formula
   * somebody may be choosing cells of another sheet.
   */
  function finishElsewhere(): void {
    const now = edited.get()
    const [sheet, place] = (now && placeOf(book, now)) ?? []
    if (!now || !sheet || !place) return
    const { active } = book.selection.get()
    const isHere = sheet === book.sheet()
    // On the same sheet, another active cell ends even a formula. On another sheet a formula stays
    // open, while any other text is written to the sheet it came from.
    if (isHere ? active.row === place.row && active.col === place.col : now.text.startsWith('=')) return
    edited.set(undefined)
    pointing.forget()
    writeEdited(book, now, sheet, place)
  }

  book.selection.subscribe(() => {
    if (!isLeaving) firstCol = undefined
    finishElsewhere()
  })

  return {
    edited,
    fields,
    register(field, element) {
      fields[field] = patchEditableSelection(element)
      return () => {
        delete fields[field]
      }
    },
    begin,
    follow,
    moveCaret(caret) {
      const now = edited.get()
      // A caret that has not moved is let through without effect, so that a mere repeat does not
      // end the pointing.
      if (!now || isInserting || now.caret === caret) return
      pointing.forget()
      edited.set({ ...now, caret })
    },
    ...pointing,
    replace,
    styleText(style) {
      const now = edited.get()
      const field = now && fields[now.field]
      if (!now || !field || now.text.startsWith('=')) return false
      const [start, end] = [field.selectionStart, field.selectionEnd]
      if (start === end) return false
      edited.set({ ...now, runs: restyled(now, start, end, style) })
      // The new runs make the field draw itself again, so the selection is set once more in the
      // next frame.
      requestAnimationFrame(() => field.setSelectionRange(start, end))
      return true
    },
    commit,
    // Nothing is written, so the fields fall back to what the cell holds.
    cancel() {
      edited.set(undefined)
      pointing.forget()
      rest(fields.cell, false)
    },
    focus,
  }
}
