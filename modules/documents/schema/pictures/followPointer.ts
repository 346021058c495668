import type { EditorView } from '@tiptap/pm/view'
import { scaleOf } from '~/modules/documents/pages/measureParts'

/** A hand that only presses moves a little, too. */
const tremble = 3

type Follower = {
  /** How far it has gone, as the page is laid out. Nothing but the page changes by this. */
  move: (x: number, y: number) => void
  /** It was let go elsewhere than it was pressed. */
  drop: (event: PointerEvent) => void
  /** However it ended. */
  end?: () => void
}

/** Follows a mouse, a pen or a finger until it is let go. */
export function followPointer(view: EditorView, start: PointerEvent, { move, drop, end }: Follower): void {
  const drag = new AbortController()
  const { signal } = drag
  const { pointerId, clientX, clientY } = start
  const scale = scaleOf(view)
  let isMoved = false
  const isOther = (event: PointerEvent) => event.pointerId !== pointerId
  const finish = (event: PointerEvent, isDropped: boolean) => {
    if (isOther(event)) return
    drag.abort()
    if (isDropped && isMoved) drop(event)
    end?.()
  }
  const follow = (event: PointerEvent) => {
    const [x, y] = [event.clientX - clientX, event.clientY - clientY]
    isMoved ||= Math.max(Math.abs(x), Math.abs(y)) >= tremble
    if (!isOther(event) && isMoved) move(x / scale, y / scale)
  }
  window.addEventListener('pointermove', follow, { signal })
  window.addEventListener('pointerup', (event) => finish(event, true), { signal })
  window.addEventListener('pointercancel', (event) => finish(event, false), { signal })
}

/** Each handle with the way it pulls. Corners keep the proportions of a picture, edges do not. */
const handles: [name: string, x: -1 | 0 | 1, y: -1 | 0 | 1][] = [
  ['nw', -1, -1],
  ['n', 0, -1],
  ['ne', 1, -1],
  ['w', -1, 0],
  ['e', 1, 0],
  ['sw', -1, 1],
  ['s', 0, 1],
  ['se', 1, 1],
]

/** Handles around something, by which its size is pulled. */
export function drawHandles(box: HTMLElement, onPress: (event: PointerEvent, x: number, y: number) => void): void {
  for (const [name, x, y] of handles) {
    const handle = document.createElement('span')
    handle.className = `picture-handle is-${name}`
    handle.contentEditable = 'false'
    handle.addEventListener('pointerdown', (event) => {
      event.preventDefault()
      event.stopPropagation()
      onPress(event, x, y)
    })
    box.append(handle)
  }
}
