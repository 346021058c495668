import type { Point } from '~/shared/drawing/page/element'
import type { Tool } from '~/modules/canvas/editor/editorState'
import type { StageView } from '~/modules/canvas/stage/stageView'
import type { Gesture, Keys } from './gesture'

export type Drawn = { from: Point; to: Point }

/** Makes what a tool drew; after a click there is only a place, and the size is for the tool to choose. */
export type MakeElement = (tool: Tool, drawn: Drawn | undefined, at: Point) => void

/** In page units: what is smaller was a click. */
const least = 10

const isLine = (tool: Tool) => tool === 'line' || tool === 'arrow' || tool === 'measure'

export const boxOf = ({ from, to }: Drawn) => ({
  x: Math.min(from.x, to.x),
  y: Math.min(from.y, to.y),
  width: Math.abs(to.x - from.x),
  height: Math.abs(to.y - from.y),
})

/** Shift keeps a line to steps of 45 degrees. */
export function lineTo(from: Point, to: Point, { shift }: Keys): Drawn {
  if (!shift) return { from, to }
  const step = Math.PI / 4
  const angle = Math.round(Math.atan2(to.y - from.y, to.x - from.x) / step) * step
  const length = Math.hypot(to.x - from.x, to.y - from.y)
  return { from, to: { x: from.x + Math.cos(angle) * length, y: from.y + Math.sin(angle) * length } }
}

/** Shift makes a box square, Alt draws it around the place of the press. */
function boxTo(start: Point, world: Point, { shift, alt }: Keys): Drawn {
  const way = { x: world.x - start.x, y: world.y - start.y }
  const side = Math.max(Math.abs(way.x), Math.abs(way.y))
  const reach = shift ? { x: side * (Math.sign(way.x) || 1), y: side * (Math.sign(way.y) || 1) } : way
  const to = { x: start.x + reach.x, y: start.y + reach.y }
  return { from: alt ? { x: start.x - reach.x, y: start.y - reach.y } : start, to }
}

export function drawGesture(view: StageView, start: Point, tool: Tool, make: MakeElement): Gesture {
  const { marks } = view
  let drawn: Drawn | undefined
  function clear(): void {
    marks.area = marks.line = marks.isText = undefined
    view.invalidate()
  }
  return {
    move({ world, keys }) {
      const next = isLine(tool) ? lineTo(start, world, keys) : boxTo(start, world, keys)
      const { width, height } = boxOf(next)
      drawn = width > least || height > least ? next : undefined
      if (isLine(tool)) marks.line = drawn && { ...drawn, isMeasure: tool === 'measure', isArrow: tool === 'arrow' }
      else marks.area = drawn && boxOf(drawn)
      marks.isText = tool === 'text'
      view.invalidate()
    },
    end() {
      clear()
      if (tool !== 'measure') make(tool, drawn, start)
    },
    cancel: clear,
  }
}
