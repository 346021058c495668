import type { Point } from '~/shared/drawing/page/element'
import { overlaps } from '~/shared/drawing/vectors/geometry'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { boxOf } from './drawGesture'
import type { Gesture } from './gesture'

/** Chooses what the drawn area touches; with Shift beside what was chosen already. */
export function areaGesture(view: StageView, start: Point, isAdding: boolean): Gesture {
  const { design, marks } = view
  const { pageId, enteredId, selectedIds } = design.state.get()
  const before = isAdding ? selectedIds : []
  const clear = () => {
    marks.area = undefined
    view.invalidate()
  }
  return {
    move({ world }) {
      marks.area = boxOf({ from: start, to: world })
      view.invalidate()
    },
    end(isMoved) {
      const { area } = marks
      const boxes = view.boxes()
      const found = design.store.memberIds(pageId, enteredId).filter((id) => {
        const box = boxes.boxOf(id)
        const element = design.store.find(id)
        return area && box && !element?.locked && element?.visible !== false && overlaps(box, area)
      })
      design.select([...new Set([...before, ...(isMoved ? found : [])])], isMoved ? enteredId : undefined)
      clear()
    },
    cancel: clear,
  }
}

/** Moves the view with the pointer. */
export function panGesture(view: StageView, start: Point, click?: () => void): Gesture {
  const { camera } = view.design
  const { panX, panY } = camera
  return {
    move: ({ screen }) =>
      camera.setPan(panX + (screen.x - start.x) / camera.zoom, panY + (screen.y - start.y) / camera.zoom),
    end: (isMoved) => (isMoved ? undefined : click?.()),
    cancel: () => camera.setPan(panX, panY),
  }
}
