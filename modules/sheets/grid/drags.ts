/*
 * Holds what a pulled pointer can do to a sheet: size lines, fill on from the choice, or carry a
 * block elsewhere. Each maker notes the state at the press and returns a Drag, whose move shows a
 * preview and whose end writes the result through a command. Filling and carrying show their
 * target by aim and clear it before writing. fillDown needs no pulling and finds its end by the
 * neighbouring column.
 */
import type { Book } from '~/modules/sheets/book/openBook'
import { choose, chosenArea } from '~/modules/sheets/book/choose'
import { carryBlock, fillFrom } from '~/modules/sheets/commands/blocks'
import { cellsIn } from '~/modules/sheets/commands/cells'
import { sizeLines } from '~/modules/sheets/commands/lines'
import type { Editing } from '~/modules/sheets/editing/createEditing'
import { type CellPosition, MAX_COLS, MAX_ROWS, type RangeBounds } from '~/modules/sheets/model/address'
import { cellAt } from '~/modules/sheets/model/openSheet'
import { copyDragCursor } from './copyDragCursor'
import type { GridView, Hit } from './createGridView'
import { reached } from './gridMarks'

/**
 * A drag without an end has nothing left to do on release, because its moves have already taken
 * effect.
 */
export type Drag = {
  move: (hit: Hit, event: PointerEvent) => void
  end?: (hit: Hit, event: PointerEvent) => void
}

export type Followed = {
  book: Book
  editing: Editing
  view: GridView
  scroller: HTMLElement
  /** Shows what would be filled or moved. */
  aim: (target: RangeBounds | undefined) => void
  focus: () => void
}

/** How close to the frame of the choice it is taken by its edge. */
const grip = 4

/** The choice can be taken by its frame, not by what lies in it. */
export function isOnFrame({ book, editing, scroller, view }: Followed, event: PointerEvent): boolean {
  if (book.isReadOnly || editing.edited.get()) return false
  const [box, { top, left, width, height }] = [scroller.getBoundingClientRect(), view.rectOf(chosenArea(book))]
  const isMirrored = getComputedStyle(scroller).direction === 'rtl'
  const [x, y] = [isMirrored ? box.right - event.clientX : event.clientX - box.left, event.clientY - box.top]
  // Together with the next line this leaves a ring around the border. For a choice from 100 to
  // 180, x is near between 96 and 184 and inside between 104 and 176.
  const isNear = x > left - grip && x < left + width + grip && y > top - grip && y < top + height + grip
  const isInside = x > left + grip && x < left + width - grip && y > top + grip && y < top + height - grip
  return isNear && !isInside
}

/** Pulls the end of a row or a column. */
export function sizing(
  { book, view, scroller }: Followed,
  zone: 'row' | 'col',
  edge: number,
  event: PointerEvent,
): Drag {
  const kind = zone === 'row' ? 'rows' : 'cols'
  const [start, before] = [zone === 'row' ? event.clientY : event.clientX, view.geometry()[kind].sizeOf(edge)]
  const way = zone === 'col' && getComputedStyle(scroller).direction === 'rtl' ? -1 : 1
  // Worked out from the first row, its height on the screen over its height in the sheet. The
  // fallbacks to 1 keep a first row without height from leading to a division by zero.
  const zoom =
    view.rectOf({ startRow: 0, endRow: 0, startCol: 0, endCol: 0 }).height / (view.geometry().rows.sizeOf(0) || 1) || 1
  const area = chosenArea(book)
  // Lines count as chosen only if they are chosen whole, from a head; a block of cells that
  // crosses the edge does not.
  const isAmong = zone === 'row' ? area.endCol === MAX_COLS - 1 : area.endRow === MAX_ROWS - 1
  const [from, to] = zone === 'row' ? [area.startRow, area.endRow] : [area.startCol, area.endCol]
  // A column of 80 that is pulled 30 pixels at zoom 1.5 becomes 100. Rows stop at 12 and columns
  // at 20, so that they can still be taken hold of.
  const sizeAt = (now: PointerEvent) =>
    Math.max(zone === 'row' ? 12 : 20, before + (((zone === 'row' ? now.clientY : now.clientX) - start) * way) / zoom)
  const { sizes, idAt } = book.sheet()[kind]
  // Undefined if the line had no size of its own; end then deletes the entry instead of writing
  // one.
  const [id, stored] = [idAt(edge), sizes.get(idAt(edge))]
  return {
    // Shown at once, and written when it is let go.
    move(_, now) {
      sizes.set(id, sizeAt(now))
      view.draw(true)
    },
    end(_, now) {
      // The preview was written straight into the sizes of the sheet. It is taken back first, so
      // that the command starts from the state before the pull.
      if (stored === undefined) sizes.delete(id)
      else sizes.set(id, stored)
      view.draw(true)
      // A press that hardly moved changes nothing, as with the clicks of a double click.
      if (Math.abs(sizeAt(now) - before) < 1) return
      const isChosen = isAmong && edge >= from && edge <= to
      // If the pulled line is among the whole lines chosen, they all get its new size.
      sizeLines(book, kind, isChosen ? from : edge, isChosen ? to : edge, sizeAt(now))
    },
  }
}

/** Goes on with what is chosen, by the handle at its corner. */
export function filling({ book, aim }: Followed): Drag {
  // Each move measures from the choice at the press, not from the last target, so pulling back
  // makes the area smaller again.
  const source = chosenArea(book)
  let whole = source
  return {
    move(hit) {
      whole = reached(source, hit)
      aim(whole)
    },
    end() {
      aim(undefined)
      fillFrom(book, source, whole)
      choose(book, whole)
    },
  }
}

/** Takes the chosen block elsewhere, or with Ctrl a copy of it. */
export function carrying({ book, scroller, aim }: Followed, start: Hit): Drag {
  const source = chosenArea(book)
  // The grip reaches a little outside the frame, where the neighbouring cell is hit. For rows 3 to
  // 5, a press in row 2 counts as one in row 3.
  const grab = {
    row: Math.min(source.endRow, Math.max(source.startRow, start.row)),
    col: Math.min(source.endCol, Math.max(source.startCol, start.col)),
  }
  // Keeps the grabbed cell under the pointer: rows 3 to 5 taken at row 4 and pulled to row 10
  // begin at 9. The block cannot start before the first row or column.
  const targetAt = ({ row, col }: CellPosition) => ({
    row: Math.max(0, row - grab.row + source.startRow),
    col: Math.max(0, col - grab.col + source.startCol),
  })
  return {
    move(hit, event) {
      const { row, col } = targetAt(hit)
      scroller.style.cursor = event.ctrlKey || event.metaKey || event.altKey ? copyDragCursor() : 'grabbing'
      aim({
        startRow: row,
        startCol: col,
        endRow: row + source.endRow - source.startRow,
        endCol: col + source.endCol - source.startCol,
      })
    },
    end(hit, event) {
      aim(undefined)
      scroller.style.cursor = ''
      // The keys held at release decide between moving and copying, whatever the cursor showed
      // before.
      const placed = carryBlock(book, source, targetAt(hit), event.ctrlKey || event.metaKey || event.altKey)
      if (placed) choose(book, placed)
    },
  }
}

/** As far down as the column beside it is written in. */
export function fillDown(book: Book): void {
  const [sheet, source] = [book.sheet(), chosenArea(book)]
  // The column before the choice is asked first, then the one after it. It counts only if it is
  // written in right below the choice.
  const beside = [source.startCol - 1, source.endCol + 1].find(
    (col) => cellAt(sheet, source.endRow + 1, col) !== undefined,
  )
  if (beside === undefined) return
  let endRow = source.endRow
  for (const [row] of cellsIn(sheet, {
    startRow: endRow + 1,
    endRow: MAX_ROWS - 1,
    startCol: beside,
    endCol: beside,
  })) {
    // The first gap ends the run: with a choice that ends in row 1 and a neighbour filled in rows
    // 2, 3 and 5, the filling stops at 3.
    if (row !== endRow + 1) break
    endRow = row
  }
  const whole = { ...source, endRow }
  fillFrom(book, source, whole)
  choose(book, whole)
}
