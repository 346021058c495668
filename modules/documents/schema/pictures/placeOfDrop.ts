import type { EditorView } from '@tiptap/pm/view'
import { scaleOf } from '~/modules/documents/pages/measureParts'
import type { Line } from './placePicture'

type Dropped = {
  /** Near an edge of the text, whose words then run around it. */
  side: 'left' | 'right' | undefined
  /** Of the text, in its own pixels. */
  room: number
  line: Line | undefined
}

/** Where something that stands in the text, and was dragged, is let go of. */
export function placeOfDrop(
  view: EditorView,
  dom: HTMLElement,
  box: HTMLElement,
  { clientX, clientY }: PointerEvent,
): Dropped | undefined {
  const around = dom.closest('section, td, th, li')
  if (!around) return undefined
  const [text, dragged] = [around.getBoundingClientRect(), box.getBoundingClientRect()]
  const style = getComputedStyle(around)
  const scale = scaleOf(view)
  const start = text.left + Number.parseFloat(style.paddingLeft) * scale
  const room = text.right - Number.parseFloat(style.paddingRight) * scale - start
  const middle = (dragged.left + dragged.width / 2 - start) / room
  const side = middle < 0.35 ? 'left' : middle > 0.65 ? 'right' : undefined
  return { side, room: room / scale, line: lineAt(view, clientX, clientY) }
}

function lineAt(view: EditorView, left: number, top: number): Line | undefined {
  const found = view.posAtCoords({ left, top })
  if (!found) return undefined
  const place = view.state.doc.resolve(found.pos)
  if (!place.parent.isTextblock) return undefined
  const line = view.nodeDOM(place.before())
  const box = line instanceof Element ? line.getBoundingClientRect() : undefined
  return { position: found.pos, isBelow: box !== undefined && top > box.top + box.height / 2 }
}
