import type { Book } from '~/modules/sheets/book/openBook'
import { goTo } from '~/modules/sheets/book/choose'
import { editorText, hasDecimalComma, typedCell, typing, writeCell } from '~/modules/sheets/commands/cells'
import { growRow } from '~/modules/sheets/commands/formats'
import { sheetPrefix } from '~/modules/sheets/formulas/references'
import { heightOf } from '~/modules/sheets/grid/measure'
import { usualWidth } from '~/modules/sheets/grid/geometry'
import {
  type CellPosition,
  type CellRange,
  boundsOf,
  MAX_COLS,
  MAX_ROWS,
  parseCellKey,
  rangeName,
} from '~/modules/sheets/model/address'
import { cellAt, keyAt, mergesOf, nameOf, type OpenSheet } from '~/modules/sheets/model/openSheet'
import { applyRunStyle, retypeRuns } from '~/modules/sheets/model/richText'
import type { RichTextRun, TextStyle } from '~/modules/sheets/model/sheet'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { type EditableText, patchEditableSelection } from './editableText'
import { referencePlace } from './referenceAt'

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

type Step = { rows: number; cols: number }

export type Editing = {
  edited: Observable<Edited | undefined>
  fields: { [field in Field]?: EditableText }
  /** Writes in an element from now on; gives back how to stop. */
  register: (field: Field, element: HTMLElement) => () => void
  begin: (options?: { text?: string; field?: Field; caret?: number }) => void
  /** After each change in one of the fields. */
  follow: (text: string, caret: number, field: Field) => void
  moveCaret: (caret: number) => void
  /** Puts the text of a cell or range into the formula; the next one takes its place. */
  insertRangeRef: (reference: string) => void
  /** Whether a click on the grid chooses cells for the formula. */
  isPointing: () => boolean
  pointAt: (range: CellRange) => void
  replace: (text: string, caret: number) => void
  styleText: (style: TextStyle | ((now: RichTextRun) => TextStyle)) => boolean
  commit: (step?: Step) => void
  cancel: () => void
  focus: () => void
}

const placeOf = (book: Book, { sheetId, key }: Edited): [OpenSheet, CellPosition] | undefined => {
  const [sheet, ids] = [book.workbook.sheets.get(sheetId), parseCellKey(key)]
  const place = sheet && ids && { row: sheet.rows.indexOf(ids.row), col: sheet.cols.indexOf(ids.col) }
  return place && place.row !== -1 && place.col !== -1 ? [sheet, place] : undefined
}

export const editedPlace = (book: Book, edited: Edited): CellPosition | undefined => placeOf(book, edited)?.[1]

type Restyle = Parameters<Editing['styleText']>[0]

function restyled({ runs, text }: Edited, start: number, end: number, style: Restyle): RichTextRun[] {
  const all = runs ?? [{ text }]
  let at = 0
  const first = all.find((run) => (at += run.text.length) > start) ?? { text: '' }
  return applyRunStyle(all, start, end, typeof style === 'function' ? style(first) : style)
}

/** Where one stands after a cell is done. Merged cells count as one. */
function cellAfter(sheet: OpenSheet, { row, col }: CellPosition, { rows, cols }: Step): CellPosition {
  const merge = mergesOf(sheet).find((one) => one.startRow === row && one.startCol === col)
  const [height, width] = merge ? [merge.endRow - row, merge.endCol - col] : [0, 0]
  return {
    row: Math.min(MAX_ROWS - 1, Math.max(0, row + rows + (rows > 0 ? height : 0))),
    col: Math.min(MAX_COLS - 1, Math.max(0, col + cols + (cols > 0 ? width : 0))),
  }
}

function writeEdited(book: Book, { text, before, runs }: Edited, sheet: OpenSheet, { row, col }: CellPosition): void {
  const styled = cellAt(sheet, row, col)?.richText
  if (text === before && JSON.stringify(runs) === JSON.stringify(styled)) return
  const cell = typedCell(book, sheet, row, col, text, runs)
  const width = sheet.cols.sizes.get(sheet.cols.idAt(col)) ?? usualWidth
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
  /** The reference that was chosen last, for as long as somebody goes on choosing. */
  let inserted: { start: number; text: string } | undefined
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
    inserted = undefined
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
    inserted = undefined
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
    isInserting = true
    requestAnimationFrame(() => {
      isInserting = false
      focus()
    })
  }

  const spanFor = ({ text, caret }: Edited) =>
    inserted
      ? { start: inserted.start, end: inserted.start + inserted.text.length }
      : referencePlace(text, caret, hasDecimalComma(book))

  function insertRangeRef(reference: string): void {
    const now = edited.get()
    const span = now && spanFor(now)
    if (!span) return
    inserted = { start: span.start, text: reference }
    replace(now.text.slice(0, span.start) + reference + now.text.slice(span.end), span.start + reference.length)
  }

  function leave(step: Step, sheet: OpenSheet, place: CellPosition): void {
    if (step.cols !== 0) firstCol ??= place.col
    const next = cellAfter(sheet, place, step)
    if (step.rows > 0 && firstCol !== undefined) next.col = firstCol
    if (step.rows !== 0) firstCol = undefined
    isLeaving = true
    goTo(book, next)
    isLeaving = false
  }

  function commit(step = { rows: 0, cols: 0 }): void {
    const now = edited.get()
    const found = now && placeOf(book, now)
    edited.set(undefined)
    inserted = undefined
    if (now && found) {
      const [sheet, place] = found
      book.sheetId.set(sheet.id)
      writeEdited(book, now, sheet, place)
      if (step.rows !== 0 || step.cols !== 0) leave(step, sheet, place)
    } else if (!now && (step.rows !== 0 || step.cols !== 0)) leave(step, book.sheet(), book.selection.get().active)
    rest(fields.cell, step.rows !== 0 || step.cols !== 0)
  }

  book.selection.subscribe(() => {
    if (!isLeaving) firstCol = undefined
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
      if (!now || isInserting || now.caret === caret) return
      inserted = undefined
      edited.set({ ...now, caret })
    },
    insertRangeRef,
    isPointing() {
      const now = edited.get()
      return now !== undefined && spanFor(now) !== undefined
    },
    pointAt(range) {
      const now = edited.get()
      const sheet = book.sheet()
      if (now) insertRangeRef((sheet.id === now.sheetId ? '' : sheetPrefix(nameOf(sheet))) + rangeName(boundsOf(range)))
    },
    replace,
    styleText(style) {
      const now = edited.get()
      const field = now && fields[now.field]
      if (!now || !field || now.text.startsWith('=')) return false
      const [start, end] = [field.selectionStart, field.selectionEnd]
      if (start === end) return false
      edited.set({ ...now, runs: restyled(now, start, end, style) })
      requestAnimationFrame(() => field.setSelectionRange(start, end))
      return true
    },
    commit,
    cancel() {
      edited.set(undefined)
      inserted = undefined
      rest(fields.cell, false)
    },
    focus,
  }
}
