import { copyElements } from '~/modules/canvas/commands/copyElements'
import type { CanvasElement } from '~/shared/drawing/page/element'

/** A block as new elements, which know what they are copies of. What lay in a frame that is not part of it lies in none. */
export function cloneBannerElements(elements: CanvasElement[], bannerId: string, bannerName: string): CanvasElement[] {
  const copied = copyElements(elements, { x: 0, y: 0 })
  const own = new Set(copied.elements.map(({ id }) => id))
  return copied.elements.map((element, index) => {
    const copy = { ...element, bannerSourceElementId: elements[index]?.id }
    if (element.parentId && own.has(element.parentId)) return copy
    const { parentId: _frame, ...root } = copy
    return { ...root, bannerSourceId: bannerId, ...(bannerName && { bannerName }) }
  })
}
