/*
 * Turns raw pointer, wheel and key events into calls on at most one running gesture. A press asks
 * pressGesture for it; moves only note the latest place and ask for a frame, in which step hands
 * that place on; stop ends or cancels it. A second finger cancels what the first began and moves
 * the camera as a pinch until both are lifted. While nothing runs, moves count as hovering. The
 * caller has to call the function it gets back to remove the listeners and finish an open pen
 * path.
 */
import type { Point } from '~/shared/drawing/page/element'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { chosenAt } from '~/modules/canvas/stage/targets'
import type { Gesture, Keys, Place } from './gesture'
import type { MakeElement } from './drawGesture'
import { joinableAt } from './connectorGesture'
import { createPen } from './penGesture'
import { pressGesture } from './pressGesture'

/** Client pixels along either axis: a hand that trembles still clicks. */
const dragThreshold = 3
/**
 * Milliseconds between the two presses, not between release and press.
 */
const doubleWithin = 400
/** A finger that rests this long asks for the menu, which opens shortly after. */
const longPress = 500

type Running = {
  gesture: Gesture
  pointerId: number
  pointerType: string
  start: Point
  pressedAt: number
  isMoved: boolean
  /** Long enough for the menu, which is about what was chosen then. */
  isHeld?: boolean
  /**
   * Unset until the pointer first moves; until then changeKeys has nothing to cancel or update.
   */
  place?: Place
}

const keysOf = (event: PointerEvent | KeyboardEvent): Keys => ({
  shift: event.shiftKey,
  alt: event.altKey,
  command: event.ctrlKey || event.metaKey,
})

const isWriting = (target: EventTarget | null) =>
  target instanceof Element &&
  !!target.closest('[contenteditable]:not([contenteditable="false"]), input, textarea, select')

/** What lies over the page and answers by itself. */
const isButton = (target: EventTarget | null) => target instanceof Element && !!target.closest('button')

/** Two fingers hold the same two places of the page while they move apart, together or along. */
function pinch(view: StageView, touches: Map<number, Point>) {
  const { camera } = view.design
  const spread = () => {
    const [first, second] = Array.from(touches.values(), (touch) => view.toScreen(touch.x, touch.y))
    if (!first || !second) return undefined
    const middle = { x: (first.x + second.x) / 2, y: (first.y + second.y) / 2 }
    // The distance at the start is a divisor later, so two fingers on one spot count as 1 apart
    // instead of 0.
    return { middle, distance: Math.hypot(first.x - second.x, first.y - second.y) || 1 }
  }
  const start = spread()
  const startZoom = camera.zoom
  const held = start && camera.screenToWorld(start.middle.x, start.middle.y)
  return () => {
    const now = spread()
    if (!start || !now || !held) return
    const zoom = camera.clampZoom(startZoom * (now.distance / start.distance))
    // Solves (held + pan) * zoom = middle for the pan, with the clamped zoom, so the held place
    // stays between the fingers even at the zoom limits. With the middle at 300, zoom 2 and held
    // at 100, the pan is 150 - 100 = 50.
    camera.setState({ zoom, panX: now.middle.x / zoom - held.x, panY: now.middle.y / zoom - held.y })
  }
}

/** Turns what mouse, pen and fingers do on the stage into gestures. Gives back how to stop listening. */
export function listenToPointers(view: StageView, viewport: HTMLElement, make: MakeElement): () => void {
  const { design, marks } = view
  const touches = new Map<number, Point>()
  const stopping = new AbortController()
  const { signal } = stopping
  let running: Running | undefined
  let movePinch: (() => void) | undefined
  let lastClick = { at: 0, x: 0, y: 0 }
  let isSpaceHeld = false
  let frame = 0
  let holding = 0
  const pen = createPen(view)

  const placeOf = (event: PointerEvent): Place => ({
    screen: view.toScreen(event.clientX, event.clientY),
    world: view.toWorld(event.clientX, event.clientY),
    keys: keysOf(event),
  })

  const elementsAt = (event: PointerEvent) => view.elementsAt(event.target, view.toWorld(event.clientX, event.clientY))

  /** A pen tells of its place several times a frame. */
  function passedPlaces(event: PointerEvent): Point[] {
    const { x, y } = view.toWorld(event.clientX, event.clientY)
    const { zoom } = design.camera
    // Not every browser does.
    const events = 'getCoalescedEvents' in event ? event.getCoalescedEvents() : []
    // Only the event itself is converted by the view; the others are offsets from it. A place 10
    // client pixels to the left lies 5 units to the left at zoom 2.
    return events.map(({ clientX, clientY }) => ({
      x: x + (clientX - event.clientX) / zoom,
      y: y + (clientY - event.clientY) / zoom,
    }))
  }

  /** Any number of movements within a frame are one step, to the last place. */
  function step(): void {
    frame = 0
    if (!running?.isMoved || !running.place) return
    running.gesture.move(running.place)
    // The passed places are handed on once. A change of keys reuses this place, and would
    // otherwise draw them a second time.
    running.place = { ...running.place, passed: undefined }
  }
  const stepSoon = () => (frame ||= requestAnimationFrame(step))

  function stop(how: 'end' | 'cancel'): void {
    const stopped = running
    if (!stopped) return
    // A movement that still waits for its frame is applied first, or the gesture would end short
    // of the last place.
    if (how === 'end' && frame) step()
    cancelAnimationFrame(frame)
    frame = 0
    // Cleared before the gesture is told, so that a commit during its end finds nothing left to
    // stop.
    running = undefined
    // A finger that was held without moving has already chosen for the menu; ending the gesture
    // would count as a click and change that choice.
    if (how === 'cancel' || (stopped.isHeld && !stopped.isMoved)) stopped.gesture.cancel()
    else stopped.gesture.end(stopped.isMoved)
    const isClick = how === 'end' && !stopped.isMoved
    // After a drag or a cancel the time is 0, so the next press doesn't pair up with it as a
    // double click.
    lastClick = { at: isClick ? stopped.pressedAt : 0, ...stopped.start }
  }

  /** A menu is about what lies under the pointer, unless that is chosen with others. */
  function chooseForMenu(event: PointerEvent): void {
    const { selectedIds } = design.state.get()
    const id = chosenAt(design, elementsAt(event))
    const isChosen = id && selectedIds.includes(id)
    if (!isChosen) design.select(id ? [id] : [], id ? design.store.find(id)?.parentId : undefined)
  }

  function press(event: PointerEvent): void {
    const isTouch = event.pointerType === 'touch'
    if (isWriting(event.target) || isButton(event.target)) return undefined
    // The hand that leads a pen rests on the page, before it or after.
    if (isTouch && running?.pointerType === 'pen') return undefined
    // The pen takes over from any fingers that came down before it, and what they began is
    // dropped.
    if (event.pointerType === 'pen') {
      touches.clear()
      movePinch = undefined
      stop('cancel')
    }
    if (isTouch) touches.set(event.pointerId, { x: event.clientX, y: event.clientY })
    // A third finger starts no new pinch: the running one goes on reading the first two in the
    // map.
    if (touches.size === 2) {
      stop('cancel')
      movePinch = pinch(view, touches)
    }
    if (running || touches.size > 1) return undefined
    // Read before the commit and the change of focus below, because isNextCell is about the cell
    // in use when the press came.
    const { cell } = design.state.get()
    design.commitInteraction()
    if (event.button === 2) return chooseForMenu(event)
    // Whoever has pressed a button meanwhile begins anew.
    const wasHere = viewport.contains(document.activeElement)
    viewport.focus({ preventScroll: true })
    const { timeStamp, clientX: x, clientY: y, button } = event
    const isNear = Math.hypot(x - lastClick.x, y - lastClick.y) < dragThreshold * 3
    // Whoever writes in a table goes on in the cell that is clicked.
    const isNextCell = !!cell && elementsAt(event).includes(cell.elementId)
    const isDouble = isNextCell || (timeStamp - lastClick.at < doubleWithin && isNear && wasHere)
    const gesture = pressGesture(
      view,
      { ...placeOf(event), target: event.target, isTouch, isPanning: button === 1 || isSpaceHeld, isDouble },
      make,
      pen,
    )
    marks.hoveredId = undefined
    // A double click that starts no gesture leaves this 0, so a third quick press counts as a
    // first one. Otherwise stop fills it in again after a click.
    lastClick = { at: 0, x, y }
    if (!gesture) return event.preventDefault()
    // Moves and the release keep coming to the viewport even when the pointer leaves it.
    viewport.setPointerCapture(event.pointerId)
    const { pointerId, pointerType } = event
    running = { gesture, pointerId, pointerType, start: { x, y }, isMoved: false, pressedAt: timeStamp }
    const begun = running
    const hold = () => {
      // Comparing with begun keeps a late timer from acting on a later press.
      if (running !== begun || begun.isMoved) return
      begun.isHeld = true
      chooseForMenu(event)
    }
    window.clearTimeout(holding)
    if (isTouch && design.state.get().tool === 'select') holding = window.setTimeout(hold, longPress)
    return undefined
  }

  function hover(event: PointerEvent): void {
    if (event.pointerType === 'touch' || event.buttons) return
    const { tool } = design.state.get()
    if (tool === 'pen') return pen.updatePreview(view.toWorld(event.clientX, event.clientY), keysOf(event))
    if (view.pointEditing) {
      marks.newPoint = view.pointEditing.placeAt(view.toScreen(event.clientX, event.clientY))
      return view.invalidate()
    }
    const id =
      tool === 'select'
        ? chosenAt(design, elementsAt(event))
        : tool === 'connector'
          ? joinableAt(view, view.toWorld(event.clientX, event.clientY))
          : undefined
    if (marks.hoveredId === id) return
    marks.hoveredId = id
    view.invalidate()
  }

  function move(event: PointerEvent): void {
    // Noted before the pinch is moved, since it reads both fingers from this map.
    if (touches.has(event.pointerId)) touches.set(event.pointerId, { x: event.clientX, y: event.clientY })
    if (movePinch) return movePinch()
    if (!running) return hover(event)
    if (event.pointerId !== running.pointerId) return undefined
    const { start } = running
    // Once set it stays: a drag that returns to its start is still a drag, not a click.
    running.isMoved ||=
      Math.abs(event.clientX - start.x) > dragThreshold || Math.abs(event.clientY - start.y) > dragThreshold
    // Several events may come before the next frame, so their passed places are gathered until
    // step has handed them on.
    running.place = { ...placeOf(event), passed: [...(running.place?.passed ?? []), ...passedPlaces(event)] }
    stepSoon()
    return undefined
  }

  function release(event: PointerEvent): void {
    touches.delete(event.pointerId)
    // With one finger lifted the pinch stays but stands still, as it needs two places. The finger
    // that remains thus doesn't start to hover or drag.
    if (movePinch && touches.size === 0) movePinch = undefined
    if (event.pointerId === running?.pointerId) stop(event.type === 'pointerup' ? 'end' : 'cancel')
  }

  function turnWheel(event: WheelEvent): void {
    event.preventDefault()
    const { camera } = design
    // A wheel that counts in lines is taken at 16 pixels a line: 3 lines become 48.
    const lines = event.deltaMode === WheelEvent.DOM_DELTA_LINE ? 16 : 1
    const [x, y] = [event.deltaX * lines, event.deltaY * lines]
    const { x: screenX, y: screenY } = view.toScreen(event.clientX, event.clientY)
    // Browsers report a pinch on a touchpad as a wheel turned with Ctrl. A turn of 10 is raised to
    // 40, one of 50 is left as it is.
    if (event.ctrlKey || event.metaKey) {
      // Two fingers on a touchpad turn the wheel by little.
      camera.zoomToCursorSmooth(Math.abs(y) < 40 ? y * 4 : y, screenX, screenY)
      view.invalidate()
    } else if (event.shiftKey && !x) camera.setPan(camera.panX - y / camera.zoom, camera.panY)
    else camera.setPan(camera.panX - x / camera.zoom, camera.panY - y / camera.zoom)
  }

  function changeKeys(event: KeyboardEvent): void {
    if (event.code === 'Space' && !isWriting(event.target)) {
      isSpaceHeld = event.type === 'keydown'
      viewport.style.cursor = isSpaceHeld ? 'grab' : ''
      // Keeps the space bar from scrolling, but only while the stage has the focus; elsewhere it
      // still works on buttons.
      if (document.activeElement === viewport) event.preventDefault()
    }
    if (!running?.place) return
    if (event.key === 'Escape') {
      // The listener captures on the window, so an Escape that cancels a drag goes no further and
      // closes nothing else.
      event.stopPropagation()
      stop('cancel')
      return
    }
    // Pressing or letting go of Shift or Alt takes effect at once, even if the pointer rests.
    running.place = { ...running.place, keys: keysOf(event) }
    stepSoon()
  }

  viewport.addEventListener('pointerdown', press, { signal })
  viewport.addEventListener('pointermove', move, { signal })
  viewport.addEventListener('pointerup', release, { signal })
  viewport.addEventListener('pointercancel', release, { signal })
  // A passive listener could not prevent the page from scrolling or zooming.
  viewport.addEventListener('wheel', turnWheel, { signal, passive: false })
  window.addEventListener('keydown', changeKeys, { signal, capture: true })
  window.addEventListener('keyup', changeKeys, { signal, capture: true })
  // What is still being dragged is saved when the pointer has let go.
  const leave = design.onCommit((isSaving) => !isSaving && running?.isMoved && stop('end'))
  const stopFollowing = design.state.subscribe(pen.follow)
  // A drag under way is cancelled, but a pen path with two or more points is kept as an element.
  return () => {
    stopping.abort()
    window.clearTimeout(holding)
    leave()
    stop('cancel')
    stopFollowing()
    pen.finish()
  }
}
