/*
 * Turns presses, pulls and clicks on the grid into choices, edits, drags and opened links. A press
 * is located by view.hit, and begin picks the Drag that later moves and the release are passed to.
 * While it lasts, scrollAlong keeps the sheet moving under a pointer held beyond an edge. Fingers
 * are left to scroll, so except on the handle their taps are answered by the click listeners. All
 * listeners share one signal, which the returned function aborts.
 */
import { choose, chosenArea, extendTo, goTo, wholeSheet } from '~/modules/sheets/book/choose'
import { fitLines } from '~/modules/sheets/commands/formats'
import { isWithin, MAX_COLS, MAX_ROWS, type RangeBounds } from '~/modules/sheets/model/address'
import { openLink } from '~/modules/sheets/links/openLink'
import type { Hit } from './createGridView'
import { carrying, type Drag, fillDown, filling, type Followed, isOnFrame, sizing } from './drags'

/**
 * The ends may come in either order, as a pull can go upwards or backwards.
 */
const linesBetween = (zone: 'row' | 'col', from: number, to: number): RangeBounds => {
  const [start, end] = [Math.min(from, to), Math.max(from, to)]
  return zone === 'row'
    ? { ...wholeSheet, startRow: start, endRow: end }
    : { ...wholeSheet, startCol: start, endCol: end }
}

/** The menu is about what lies under the pointer. */
function chooseForMenu(book: Followed['book'], hit: Hit): void {
  const { zone, row, col } = hit
  const area = chosenArea(book)
  // A press within the choice keeps it, so the menu can be about more than one cell.
  const isChosen = isWithin(row, col, area)
  if (zone === 'cell' && !isChosen) goTo(book, hit)
  if (zone !== 'row' && zone !== 'col') return
  const isWhole = zone === 'row' ? area.endCol === MAX_COLS - 1 : area.endRow === MAX_ROWS - 1
  // A head inside a mere block of cells still chooses its whole line; only lines already chosen
  // whole stay as they are.
  if (!isChosen || !isWhole) choose(book, linesBetween(zone, hit[zone], hit[zone]))
}

/** What a press begins, by what it hits. */
function begin(followed: Followed, hit: Hit, event: PointerEvent): Drag {
  const { book, editing } = followed
  const { zone, edge } = hit
  // The order of the cases matters. The handle lies over the cells and must be asked first, or a
  // press on it would choose the cell beneath.
  const isHandle = event.target instanceof Element && event.target.matches('.sheet-handle')
  // A finger on the handle stretches the choice; mouse and pen fill from it.
  if (isHandle) return event.pointerType === 'touch' ? { move: (to) => extendTo(book, to) } : filling(followed)
  // Comes before the commit below, so a line can be sized without ending what is being written.
  if (zone !== 'cell' && zone !== 'corner' && edge !== undefined && !book.isReadOnly)
    return sizing(followed, zone, edge, event)
  // Here the press goes to the edit as an area and leaves both the edit and the choice in place. A
  // head stands for its whole row or column.
  if (editing.isPointing()) {
    const start = zone === 'row' ? { row: hit.row, col: 0 } : zone === 'col' ? { row: 0, col: hit.col } : hit
    const reach = (to: Hit) => ({
      row: zone === 'col' ? MAX_ROWS - 1 : to.row,
      col: zone === 'row' ? MAX_COLS - 1 : to.col,
    })
    editing.pointAt({ start, end: reach(hit) })
    return { move: (to) => editing.pointAt({ start, end: reach(to) }) }
  }
  if (editing.edited.get()) editing.commit()
  else if (zone === 'cell' && event.pointerType === 'mouse' && isOnFrame(followed, event))
    return carrying(followed, hit)
  if (zone === 'corner') {
    choose(book, wholeSheet)
    // Does nothing, but its presence keeps the moves that follow from being treated as hovering.
    return { move: () => undefined }
  }
  if (zone === 'row' || zone === 'col') {
    const { active } = book.selection.get()
    // With Shift the lines run from the active cell to the pressed head, otherwise from that head
    // on.
    const from = event.shiftKey ? active[zone] : hit[zone]
    const reach = (to: Hit) => choose(book, linesBetween(zone, from, to[zone]))
    reach(hit)
    return { move: reach }
  }
  if (event.shiftKey) extendTo(book, hit)
  else goTo(book, hit)
  return { move: (to) => extendTo(book, to) }
}

const linkUnder = ({ target }: Event) =>
  target instanceof Element ? target.closest('.sheet-cell a')?.getAttribute('href') : undefined

/** Choosing, pulling and sizing with mouse, pen and finger. */
export function followPointer(followed: Followed): () => void {
  const { book, editing, view, scroller, focus } = followed
  const listening = new AbortController()
  const { signal } = listening
  let drag: Drag | undefined
  let last: PointerEvent | undefined
  /** The link that was pressed, and its cell: whoever pulls from there on chooses cells. */
  let pressed: { link: string; hit: Hit } | undefined
  let frame = 0

  /** Goes on while the pointer is held beyond an edge. */
  function scrollAlong(): void {
    // Cleared first, so that a later move can start the scrolling again once it has stopped.
    frame = 0
    if (!drag || !last) return
    const box = scroller.getBoundingClientRect()
    // Zero between the two limits, otherwise the distance past one of them with its sign. If the
    // right limit is 800 and the pointer is at 840, the sheet scrolls by 20 pixels a frame.
    const beyond = (at: number, from: number, to: number) => (at < from ? at - from : at > to ? at - to : 0)
    const [x, y] = [
      beyond(last.clientX, box.left + 52, box.right - 16),
      beyond(last.clientY, box.top + 28, box.bottom - 16),
    ]
    if (x === 0 && y === 0) return
    scroller.scrollBy(x / 2, y / 2)
    // The cells move under a pointer that stands still and sends no events, so the drag is told
    // here.
    drag.move(view.hit(last), last)
    frame = requestAnimationFrame(scrollAlong)
  }

  /** The bars for scrolling, and what lies over the cells, have a life of their own. */
  const isElsewhere = ({ clientX, clientY, target }: PointerEvent | MouseEvent) => {
    if (target instanceof Element && target.closest('.sheet-chart')) return true
    const box = scroller.getBoundingClientRect()
    // clientWidth and clientHeight leave out the scroll bars, so a place beyond them lies on a
    // bar.
    return clientX - box.left > scroller.clientWidth || clientY - box.top > scroller.clientHeight
  }

  scroller.addEventListener(
    'pointerdown',
    (event) => {
      const isHandle = event.target instanceof Element && event.target.matches('.sheet-handle')
      // A finger is let through for scrolling, unless it takes the handle.
      if (isElsewhere(event) || (event.pointerType === 'touch' && !isHandle)) return
      const hit = view.hit(event)
      if (event.button !== 0) {
        chooseForMenu(book, hit)
        return
      }
      const link = linkUnder(event)
      // Asked before begin, which may commit the edit: a press that ends writing should not open a
      // link as well.
      pressed = link && !event.shiftKey && !editing.edited.get() ? { link, hit } : undefined
      // Moves and the release keep coming here even when the pointer leaves the grid.
      scroller.setPointerCapture(event.pointerId)
      drag = begin(followed, hit, event)
      last = event
      if (!editing.edited.get()) focus()
    },
    { signal },
  )
  // What is being written keeps the focus while cells are chosen for it.
  scroller.addEventListener('mousedown', (event) => !isElsewhere(event) && event.preventDefault(), { signal })
  scroller.addEventListener(
    'pointermove',
    (event) => {
      // Without a drag, a move only chooses the cursor, which tells what a press would begin.
      if (!drag) {
        if (event.pointerType !== 'mouse' || isElsewhere(event)) return
        const { zone, edge } = view.hit(event)
        const isHead = zone === 'row' || zone === 'col'
        const sizes = isHead && edge !== undefined && !book.isReadOnly
        scroller.style.cursor = sizes
          ? `${zone}-resize`
          : !isHead && isOnFrame(followed, event)
            ? 'grab'
            : isHead
              ? 'default'
              : 'cell'
        return
      }
      last = event
      drag.move(view.hit(event), event)
      // At most one frame is waiting, however many moves come in between.
      frame ||= requestAnimationFrame(scrollAlong)
    },
    { signal },
  )
  const end = (event: PointerEvent) => {
    const ended = drag
    // Let go before end runs, so that scrollAlong finds no drag any more even if end fails.
    drag = undefined
    ended?.end?.(view.hit(event), event)
  }
  scroller.addEventListener('pointerup', end, { signal })
  scroller.addEventListener('pointercancel', () => (drag = undefined), { signal })
  scroller.addEventListener(
    'dblclick',
    (event) => {
      if (isElsewhere(event)) return undefined
      const { zone, edge } = view.hit(event)
      // Asked before the zone, because the handle lies over a cell, which would otherwise begin an
      // edit.
      if (event.target instanceof Element && event.target.matches('.sheet-handle')) return fillDown(book)
      if (zone === 'cell') return editing.begin()
      if (edge !== undefined && zone !== 'corner' && !book.isReadOnly)
        fitLines(book, zone === 'row' ? 'rows' : 'cols', edge, edge)
      return undefined
    },
    { signal },
  )
  scroller.addEventListener(
    'click',
    (event) => {
      const { link, hit } = pressed ?? {}
      pressed = undefined
      const own = linkUnder(event)
      // The browser must not follow the link itself; openLink does that where it is wanted.
      if (own) event.preventDefault()
      if ((event as PointerEvent).pointerType === 'touch') return own && !editing.edited.get() && openLink(book, own)
      const { row, col } = view.hit(event)
      // Opens only if the release is in the cell of the press, so a pull that starts on a link
      // just chooses. The second click of a double click has a detail of 2 and opens nothing more.
      return link && hit?.row === row && hit.col === col && event.detail < 2 && openLink(book, link)
    },
    { signal },
  )
  // A finger scrolls; a tap chooses, and a second one writes.
  scroller.addEventListener(
    'click',
    (event) => {
      if ((event as PointerEvent).pointerType !== 'touch' || isElsewhere(event)) return
      const hit = view.hit(event)
      const { active } = book.selection.get()
      // Pointing comes before the commit, or the tap would end the edit that it is meant for.
      if (editing.isPointing()) return editing.pointAt({ start: hit, end: hit })
      if (editing.edited.get()) editing.commit()
      if (hit.zone === 'row' || hit.zone === 'col')
        return choose(book, linesBetween(hit.zone, hit[hit.zone], hit[hit.zone]))
      if (hit.zone === 'corner') return choose(book, wholeSheet)
      // The first tap makes a cell active, so a tap on the cell that is active already begins
      // writing in it.
      if (active.row === hit.row && active.col === hit.col) {
        editing.begin()
        return editing.focus()
      }
      return goTo(book, hit)
    },
    { signal },
  )
  return () => {
    // Removes every listener at once; the waiting frame does not hang on the signal and is
    // cancelled by itself.
    listening.abort()
    cancelAnimationFrame(frame)
  }
}
