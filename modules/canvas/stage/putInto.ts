import type { CanvasElement, Point } from '~/shared/drawing/page/element'
import { outsideOf, pageMatrix } from '~/shared/drawing/page/elementGeometry'
import { invert } from '~/shared/drawing/vectors/geometry'
import { containerAt } from './dropPlace'
import type { StageView } from './stageView'

/** An element with its middle at a place on the page, in the frame, in the section or on the note that lies there. */
export function putInto(view: StageView, element: CanvasElement, at: Point): CanvasElement {
  const { store } = view.design
  const container = containerAt(store, view.boxes(), at, element.type === 'stamp')
  if (!container) return element
  return { ...outsideOf(invert(pageMatrix(container, store.find)), element), parentId: container.id }
}

/** What is drawn over a frame of a page without an edge belongs to it, as what is drawn on a page elsewhere. */
export function putIntoFrame(view: StageView, element: CanvasElement): CanvasElement {
  const { store, state } = view.design
  const { x = 0, y = 0, width = 0, height = 0 } = element
  if (!store.page(state.get().pageId)?.isEndless) return element
  const placed = putInto(view, element, { x: x + width / 2, y: y + height / 2 })
  return store.find(placed.parentId ?? '')?.type === 'frame' ? placed : element
}
