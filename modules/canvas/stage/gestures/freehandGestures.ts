import { flushSync } from 'react-dom'
import { isWithin } from '~/shared/drawing/vectors/paths/isWithin'
import { addElements, removeElements } from '~/modules/canvas/commands/changeElements'
import type { Box, Point } from '~/shared/drawing/page/element'
import { putIntoFrame } from '~/modules/canvas/stage/putInto'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { touchedElements } from '~/modules/canvas/stage/touchedElements'
import { brushOf } from '~/modules/canvas/tools/brush'
import { newPath } from '~/modules/canvas/tools/newElements'
import { growStroke, simplifyLine, strokeNodes } from '~/modules/canvas/tools/pathPoints'
import type { Gesture, Place } from './gesture'

/** On the screen. A hand draws more evenly than it is measured. */
const leastStep = 3
/** What is drawn may differ from the hand by so much. */
const tolerance = 1
export const eraserSize = 20

/** The places that a pointer passes, each a little away from the one before, and the path that shows them. */
function createTrail(view: StageView, start: Point) {
  const points = [start]
  return {
    points,
    clear() {
      view.marks.path = view.marks.stroke = undefined
      view.invalidate()
    },
    add({ world, passed }: Place) {
      for (const { x, y } of passed?.length ? passed : [world]) {
        const last = points.at(-1) ?? start
        if (Math.hypot(x - last.x, y - last.y) * view.design.camera.zoom >= leastStep) points.push({ x, y })
      }
    },
  }
}

export function pencilGesture(view: StageView, start: Point): Gesture {
  const { design, marks } = view
  const { pageId } = design.state.get()
  const brush = brushOf(design)
  const { points, add, clear } = createTrail(view, start)
  return {
    move(place) {
      add(place)
      marks.stroke = { pieces: growStroke(marks.stroke?.pieces ?? [], points), brush }
      view.invalidate()
    },
    end() {
      const nodes = strokeNodes(points, tolerance / design.camera.zoom)
      if (points.length > 1) {
        const path = putIntoFrame(view, newPath(nodes, false, brush))
        flushSync(() => design.run(addElements(pageId, [path])))
      }
      clear()
    },
    cancel: clear,
  }
}

const surrounds = (loop: Point[], { x, y, width, height }: Box) =>
  [0, 1].every((across) => [0, 1].every((down) => isWithin(loop, { x: x + width * across, y: y + height * down })))

/** Chooses what lies within the line drawn around it, locked elements too. */
export function lassoGesture(view: StageView, start: Point): Gesture {
  const { design, marks } = view
  const { points, add, clear } = createTrail(view, start)
  return {
    move(place) {
      add(place)
      const nodes = points.map((point, index) => ({ id: String(index), type: 'corner' as const, ...point }))
      marks.path = { nodes, isClosed: true }
      view.invalidate()
    },
    end() {
      const loop = simplifyLine(points, tolerance / design.camera.zoom)
      const { pageId, enteredId } = design.state.get()
      const boxes = view.boxes()
      const found = design.store.memberIds(pageId, enteredId).filter((id) => {
        const box = boxes.boxOf(id)
        return box && design.store.find(id)?.visible !== false && surrounds(loop, box)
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
  let last = start
  let hasErased = false

  /** A quick hand leaves nothing out between two places. */
  function eraseTo(to: Point): void {
    const reach = eraserSize / 2 / camera.zoom
    const steps = Math.max(1, Math.ceil(Math.hypot(to.x - last.x, to.y - last.y) / reach))
    const touched = Array.from({ length: steps + 1 }, (_, step) => {
      const share = step / steps
      return touchedElements(view, { x: last.x + (to.x - last.x) * share, y: last.y + (to.y - last.y) * share }, reach)
    })
    const hit = [...new Set(touched.flat())]
    last = to
    marks.area = { x: to.x - reach, y: to.y - reach, width: 2 * reach, height: 2 * reach }
    if (hit.length) design.runLive(removeElements(store, pageId, hit))
    hasErased ||= hit.length > 0
    view.invalidate()
  }
  const finish = () => {
    marks.area = undefined
    design.settle()
    view.invalidate()
  }
  return {
    move({ world, passed }) {
      for (const place of passed?.length ? passed : [world]) eraseTo(place)
    },
    end(isMoved) {
      if (!isMoved) eraseTo(start)
      finish()
    },
    cancel() {
      finish()
      if (hasErased) design.undo()
    },
  }
}
