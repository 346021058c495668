import type { StageView } from '~/modules/canvas/stage/stageView'
import { isTouched } from '~/modules/canvas/stage/touchedElements'
import type { CanvasElement, Point } from '~/shared/drawing/page/element'
import { maskOf } from '~/shared/drawing/page/mask'

/** Around a line that is hard to meet, on the screen. */
const reach = 3

/** These show only what lies in them. */
const isEmpty = ({ type, fill, imageSrc, imageStorageKey }: CanvasElement) =>
  type === 'group' || (type === 'frame' && !fill && !imageSrc && !imageStorageKey)

/** The elements under a point of the page, from the innermost to the one that lies on the page itself. */
export function elementsUnder(view: StageView, point: Point): string[] {
  const { store, state, camera } = view.design
  const { pageId } = state.get()
  const near = reach / camera.zoom
  const area = { x: point.x - near, y: point.y - near, width: 2 * near, height: 2 * near }
  const candidates = new Set(view.boxes().within(area))

  function pathIn(containerId?: string): string[] {
    const container = containerId ? store.find(containerId) : undefined
    const members = container ? store.members(pageId, container.id) : []
    const mask = container && maskOf(container, members)
    if (mask && !isTouched(view, mask, point, 0)) return []
    for (const id of store.memberIds(pageId, containerId).toReversed()) {
      const element = candidates.has(id) ? store.find(id) : undefined
      if (!element || element.visible === false || element === mask) continue
      const inner = pathIn(id)
      if (inner.length > 0) return [...inner, id]
      if (!isEmpty(element) && isTouched(view, element, point, near)) return [id]
    }
    return []
  }
  return pathIn()
}
