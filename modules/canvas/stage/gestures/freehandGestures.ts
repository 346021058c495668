import { flushSync } from 'react-dom'
import { addElements, removeElements } from '~/modules/canvas/commands/changeElements'
import type { Box, Point } from '~/modules/create/services/page/element'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { brushOf } from '~/modules/canvas/tools/brush'
import { newPath } from '~/modules/canvas/tools/newElements'
import { smoothFreehandPoints } from '~/modules/canvas/tools/pathPoints'
import type { Gesture } from './gesture'

/** On the screen. A hand draws more evenly than it is measured. */
const leastStep = 3
const eraserSize = 20

/** The places that a pointer passes, each a little away from the one before, and the path that shows them. */
function createTrail(view: StageView, start: Point) {
  const points = [start]
  return {
    points,
    clear() {
      view.marks.path = undefined
      view.invalidate()
    },
    add({ x, y }: Point) {
      const last = points.at(-1) ?? start
      if (Math.hypot(x - last.x, y - last.y) * view.design.camera.zoom >= leastStep) points.push({ x, y })
    },
  }
}

export function pencilGesture(view: StageView, start: Point): Gesture {
  const { design, marks } = view
  const { pageId } = design.state.get()
  const brush = brushOf(design)
  const { points, add, clear } = createTrail(view, start)
  return {
    move({ world }) {
      add(world)
      marks.path = { nodes: smoothFreehandPoints(points), isClosed: false, brush }
      view.invalidate()
    },
    end() {
      const stroke = newPath(smoothFreehandPoints(points), false, brush)
      if (points.length > 1) flushSync(() => design.run(addElements(pageId, [stroke])))
      clear()
    },
    cancel: clear,
  }
}

/** Chooses what lies within the line drawn around it, locked elements too. */
export function lassoGesture(view: StageView, start: Point): Gesture {
  const { design, marks } = view
  const { points, add, clear } = createTrail(view, start)
  const isInside = ({ x, y }: Point) =>
    points.reduce((inside, point, index) => {
      const before = points.at(index - 1) ?? point
      const isCrossed = point.y > y !== before.y > y
      const crossing = ((before.x - point.x) * (y - point.y)) / (before.y - point.y) + point.x
      return isCrossed && x < crossing ? !inside : inside
    }, false)
  const surrounds = ({ x, y, width, height }: Box) =>
    [0, 1].every((across) => [0, 1].every((down) => isInside({ x: x + width * across, y: y + height * down })))
  return {
    move({ world }) {
      add(world)
      const nodes = points.map((point, index) => ({ id: String(index), type: 'corner' as const, ...point }))
      marks.path = { nodes, isClosed: true }
      view.invalidate()
    },
    end() {
      const { pageId, enteredId } = design.state.get()
      const boxes = view.boxes()
      const found = design.store.memberIds(pageId, enteredId).filter((id) => {
        const box = boxes.boxOf(id)
        return box && design.store.find(id)?.visible !== false && surrounds(box)
      })
      clear()
      if (found.length) design.update({ selectedIds: found, tool: 'select' })
    },
    cancel: clear,
  }
}

/** Deletes what it passes over: one step of undo brings all of it back. */
export function eraserGesture(view: StageView, start: Point): Gesture {
  const { design, marks } = view
  const { store, camera } = design
  const { pageId } = design.state.get()
  function eraseAt({ x, y }: Point): void {
    const side = eraserSize / camera.zoom
    const area = { x: x - side / 2, y: y - side / 2, width: side, height: side }
    const hit = view
      .boxes()
      .within(area)
      .filter(
        (id) => !store.find(id)?.children?.length && store.find(id)?.visible !== false && design.may(id, 'delete'),
      )
    marks.area = area
    if (hit.length) design.runLive(removeElements(store, pageId, hit))
    view.invalidate()
  }
  const finish = () => {
    marks.area = undefined
    design.settle()
    view.invalidate()
  }
  eraseAt(start)
  return { move: ({ world }) => eraseAt(world), end: finish, cancel: finish }
}
