import type { Box, Point } from '~/shared/drawing/page/element'
import { overlaps, unionOf } from '~/shared/drawing/vectors/geometry'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { isScreen } from '~/modules/canvas/stage/targets'
import { boxOf } from './drawGesture'
import type { Gesture } from './gesture'

/** What an area touches in a container; a section only as a whole, else what it touches of that. */
function touchedIn({ design, boxes: read }: StageView, area: Box, containerId: string | undefined): string[] {
  const { store, state } = design
  const boxes = read()
  const touched = (inId?: string): string[] =>
    store.memberIds(state.get().pageId, inId).flatMap((id) => {
      const [box, element] = [boxes.boxOf(id), store.find(id)]
      if (!box || !element || element.locked || element.visible === false || !overlaps(box, area)) return []
      if (element.type !== 'section' && !isScreen(design, element)) return id
      const both = unionOf([box, area])
      return both?.width === area.width && both.height === area.height ? id : touched(id)
    })
  return touched(containerId)
}

/** Chooses what the drawn area touches; with Shift beside what was chosen already. */
export function areaGesture(view: StageView, start: Point, isAdding: boolean, click?: () => void): Gesture {
  const { design, marks } = view
  const { enteredId, selectedIds } = design.state.get()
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
      if (!isMoved && click) return click()
      const { area } = marks
      const found = area ? touchedIn(view, area, enteredId) : []
      design.select([...new Set([...before, ...(isMoved ? found : [])])], isMoved ? enteredId : undefined)
      return clear()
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
