import { addElements, updateElements } from '~/modules/canvas/commands/changeElements'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { createConnector } from '~/modules/canvas/whiteboard/whiteboardElements'
import { routeConnector } from '~/shared/drawing/elements/connector/routeConnector'
import { boxesInWay, connectorFields, isJoinable } from '~/shared/drawing/elements/connector/syncConnectorBounds'
import type { CanvasElement, ElementPatch, Point } from '~/shared/drawing/page/element'
import type { Box } from '~/shared/drawing/page/element'
import type { Gesture } from './gesture'

export type ConnectorEnd = 'from' | 'to'

const pointBox = ({ x, y }: Point): Box => ({ x, y, width: 0, height: 0 })

/** So far beside an outline, in pixels of the screen, an end still means what lies there. */
const reach = 10

const holds = (outer: Box, inner: Box) =>
  inner.x >= outer.x &&
  inner.y >= outer.y &&
  inner.x + inner.width <= outer.x + outer.width &&
  inner.y + inner.height <= outer.y + outer.height

/** What a line can be joined to at a point: the smallest thing there or right beside it, also where that lies on something larger. */
export function joinableAt(view: StageView, point: Point, withoutId?: string): string | undefined {
  const { store, camera } = view.design
  const boxes = view.boxes()
  const near = reach / camera.zoom
  const area = { x: point.x - near, y: point.y - near, width: 2 * near, height: 2 * near }
  const found = boxes.within(area).flatMap((id) => {
    const [element, box] = [store.find(id), boxes.boxOf(id)]
    if (!element || !box || id === withoutId || !isJoinable(element)) return []
    const across = Math.max(box.x - point.x, 0, point.x - box.x - box.width)
    const down = Math.max(box.y - point.y, 0, point.y - box.y - box.height)
    const distance = Math.hypot(across, down)
    return distance > near ? [] : [{ id, box, distance, size: box.width * box.height }]
  })
  const sorted = found.toSorted((one, other) => one.distance - other.distance || one.size - other.size)
  const [first] = sorted
  const onIt = sorted.find((one) => first && one !== first && one.size < first.size && holds(first.box, one.box))
  return (onIt ?? first)?.id
}

/** Draws a line from one element to another, or leads an end of one that is there somewhere else. */
export function connectorGesture(view: StageView, start: Point, moved?: { id: string; end: ConnectorEnd }): Gesture {
  const { design, marks } = view
  const { store, state } = design
  const old = moved && store.find(moved.id)
  const isStart = moved?.end === 'from'
  const otherEnd = old && (isStart ? old.connectorToId : old.connectorFromId)
  const fixedId = moved ? otherEnd : joinableAt(view, start)
  const fixedPoint = old ? endPoint(old, !isStart) : start
  let pointer = start
  let targetId: string | undefined

  const boxOf = (id: string | undefined, point: Point) => (id && view.boxes().boxOf(id)) || pointBox(point)

  function clear(): void {
    marks.stroke = marks.area = undefined
    view.invalidate()
  }

  return {
    move({ world }) {
      pointer = world
      targetId = joinableAt(view, world, fixedId)
      const [fixed, free] = [boxOf(fixedId, fixedPoint), boxOf(targetId, world)]
      const [from, to] = isStart ? [free, fixed] : [fixed, free]
      const obstacles = boxesInWay(store.page(state.get().pageId)?.elements ?? [], from, to, [fixedId, targetId])
      const { svgPath } = routeConnector({ from, to, obstacles })
      marks.stroke = { pieces: [svgPath], brush: { strokeWidth: 3, strokeColor: 'hsl(var(--primary))' } }
      marks.area = targetId ? view.boxes().boxOf(targetId) : undefined
      view.invalidate()
    },
    end(isMoved) {
      clear()
      if (!isMoved) return
      const { pageId } = state.get()
      const ends: ElementPatch = isStart
        ? { connectorFromId: targetId, connectorToId: fixedId }
        : { connectorFromId: fixedId, connectorToId: targetId }
      const [fixed, free] = [boxOf(fixedId, fixedPoint), boxOf(targetId, pointer)]
      const way = connectorFields(isStart ? free : fixed, isStart ? fixed : free)
      if (old) design.run(updateElements(store, pageId, [old.id], { ...ends, ...way }))
      else {
        const connector = createConnector(crypto.randomUUID(), { ...ends, ...way })
        design.run(addElements(pageId, [connector]), [connector.id])
      }
    },
    cancel: clear,
  }
}

/** Where a connector begins or ends on the page. */
export function endPoint({ x = 0, y = 0, connectorPoints = [] }: CanvasElement, isStart: boolean): Point {
  const point = connectorPoints.at(isStart ? 0 : -1) ?? { x: 0, y: 0 }
  return { x: x + point.x, y: y + point.y }
}
