/*
 * Ties the grid to the editor: it makes the parts, listens to what can change the picture, and
 * draws. Most changes go through `drawSoon`, which gathers them into one animation frame;
 * scrolling draws at once. A draw paints the cells, brings a newly chosen cell into view, then
 * lays the marks over them and places the field. The same place tells colleagues where this person
 * is and redraws when they move.
 */
import { chosenArea } from '~/modules/sheets/book/choose'
import { cellKey, isWithin, type RangeBounds } from '~/modules/sheets/model/address'
import { areaKeys, keyAt } from '~/modules/sheets/model/openSheet'
import type { SheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { createGridView } from './createGridView'
import { followPointer } from './followPointer'
import { type Company, companyOn, marksNow, type ToldPlace } from './gridMarks'
import { createParts } from './layOutGrid'
import { forgetWidths } from './measure'
import { placeField } from './placeField'

/** The name of a colleague stands beside their cell for so long after they moved. */
const nameTime = 2500

/** Who has moved a moment ago, or lies under the pointer. */
function createNames(redraw: () => void) {
  // By client id, the area last seen and the time until which the name shows.
  const moved = new Map<number, { at: string; until: number }>()
  let pointed: number | undefined
  return {
    follow(company: Company) {
      for (const { id, area } of company) {
        const at = Object.values(area).join()
        // Draws come often, and an unmoved colleague must not have their time renewed, or the name
        // would never go away.
        if (moved.get(id)?.at === at) continue
        moved.set(id, { at, until: Date.now() + nameTime })
        // Nothing else need happen when the time is up, so a redraw is asked for 20 milliseconds
        // after it, when `shown` leaves the name out.
        setTimeout(redraw, nameTime + 20)
      }
    },
    point(id: number | undefined) {
      if (pointed === id) return
      pointed = id
      redraw()
    },
    shown: () =>
      new Set([
        ...[...moved].flatMap(([id, { until }]) => (until > Date.now() ? [id] : [])),
        ...(pointed === undefined ? [] : [pointed]),
      ]),
  }
}

/** Tells the others where one is. */
function tellPlace({ book }: SheetEditor): void {
  // The choice is sent as keys of its corners, so it still fits after rows or columns are
  // inserted. Without a shared document nothing is sent.
  const { active } = book.selection.get()
  const sheet = book.sheet()
  const [start, end] = areaKeys(sheet, chosenArea(book))
  const told: ToldPlace = { sheetId: sheet.id, active: keyAt(sheet, active.row, active.col), start, end }
  book.shared.get()?.awareness.setLocalStateField('place', told)
}

/**
 * Draws the grid whenever something has changed, and follows what people do on it. `onPlaced` hears where there is room below the
 * cell that is written. Gives back how to stop.
 */
export function mountGrid(
  root: HTMLElement,
  editor: SheetEditor,
  onPlaced: (place: { top: number; start: number }) => void,
): () => void {
  const { book, editing, clipboard, search, zoom, proposals, side, overlay, focusGrid } = editor
  const parts = createParts(root)
  const view = createGridView(parts, {
    book,
    sheet: book.sheet,
    chosen: () => chosenArea(book),
    // The setting is in percent and the view takes a factor: 150 becomes 1.5.
    zoom: () => zoom.get() / 100,
  })
  let target: RangeBounds | undefined
  let placed = ''
  const place = () => {
    const room = placeField(editor, view)
    // Compared as text, so `onPlaced` is called only when the place differs from the last one
    // told.
    if (!room || placed === JSON.stringify(room)) return
    placed = JSON.stringify(room)
    onPlaced(room)
  }
  let frame = 0
  let isStale = true
  // Wrapped in a function because `drawSoon` is only declared further down.
  const peopleNames = createNames(() => drawSoon())
  let shownHead = ''
  /** Goes to the cell that was chosen last. */
  const showHead = () => {
    const { active, head = active, isInView = false } = book.selection.get()
    const at = `${book.sheetId.get()} ${cellKey(head.row, head.col)}`
    // Only a change of cell or sheet scrolls the view; otherwise the next redraw would pull back
    // somebody who has scrolled away.
    const isNew = at !== shownHead && !isInView
    shownHead = at
    return isNew && view.show(head)
  }
  const drawNow = () => {
    // Cleared first, so that a redraw asked for during this one gets a frame of its own.
    frame = 0
    view.draw(isStale)
    isStale = false
    if (showHead()) view.draw()
    // Has to come before `shown` is read below, so that a colleague who has just moved gets their
    // name in this same draw.
    peopleNames.follow(companyOn(book, book.sheet()))
    const copied = clipboard.copied.get()
    view.mark(
      marksNow({
        book,
        edited: editing.edited.get(),
        search: search.get(),
        copied: copied?.isMarked ? copied : undefined,
        proposed: proposals.get(),
        side: side.get(),
        target,
        named: peopleNames.shown(),
      }),
    )
    place()
  }
  const drawSoon = (isNew = false) => {
    // Once stale, it stays so until the next draw, even if lighter requests follow. Ten requests
    // before a frame lead to one draw.
    isStale ||= isNew
    frame ||= requestAnimationFrame(drawNow)
  }
  const follow = () => {
    drawSoon(true)
    tellPlace(editor)
  }
  let leave: (() => void) | undefined
  // Runs again when the shared document changes, so it lets go of the old one before listening to
  // the new one.
  const meet = () => {
    leave?.()
    const awareness = book.shared.get()?.awareness
    const redraw = () => drawSoon()
    awareness?.on('change', redraw)
    leave = () => awareness?.off('change', redraw)
    tellPlace(editor)
  }
  const aim = (next: RangeBounds | undefined) => {
    target = next
    drawSoon()
  }
  const stops = [
    book.changed.subscribe(() => drawSoon(true)),
    book.sheetId.subscribe(() => drawSoon(true)),
    book.selection.subscribe(follow),
    book.shared.subscribe(meet),
    editing.edited.subscribe(() => drawSoon()),
    editing.pointed.subscribe(() => {
      const cell = editing.pointed.get()
      if (cell && view.show(cell)) drawSoon()
    }),
    clipboard.copied.subscribe(() => drawSoon()),
    proposals.subscribe(() => drawSoon()),
    side.subscribe(() => drawSoon()),
    search.subscribe(() => drawSoon()),
    zoom.subscribe(() => drawSoon(true)),
    followPointer({ book, editing, view, scroller: root, aim, focus: focusGrid }),
  ]
  const point = (event: PointerEvent) => {
    // Only a mouse can hover, and with nobody else on the sheet the hit need not be worked out.
    const company = event.pointerType === 'mouse' ? companyOn(book, book.sheet()) : []
    if (company.length === 0) return
    const { row, col } = view.hit(event)
    peopleNames.point(company.find(({ area }) => isWithin(row, col, area))?.id)
  }
  const scroll = () => {
    view.draw()
    place()
  }
  root.addEventListener('pointermove', point)
  root.addEventListener('scroll', scroll, { passive: true })
  const sizes = new ResizeObserver(() => drawSoon())
  sizes.observe(root)
  // Widths measured before a typeface had loaded belong to a substitute, so they are dropped
  // before drawing again.
  const drawAnew = () => {
    forgetWidths()
    drawSoon(true)
  }
  document.fonts?.addEventListener('loadingdone', drawAnew)
  meet()
  // The first draw is made directly, without waiting for a frame, and before `overlay` gets its
  // element.
  drawNow()
  overlay.set(parts.over)
  return () => {
    leave?.()
    overlay.set(undefined)
    document.fonts?.removeEventListener('loadingdone', drawAnew)
    stops.forEach((stop) => stop())
    root.removeEventListener('pointermove', point)
    root.removeEventListener('scroll', scroll)
    sizes.disconnect()
    // Cancelled after the listeners are gone, so that none of them asks for another frame.
    cancelAnimationFrame(frame)
  }
}
