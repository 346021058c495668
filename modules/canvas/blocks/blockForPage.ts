import { scaledTogether } from '~/shared/drawing/settling/scaleElements'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { Block } from './normalizeElementGroupOrigin'

type Page = { width: number; height: number; isEndless?: boolean }

/** How much of a page a ready-made block takes. */
const share = 0.6

/**
 * The elements of a block in a size that suits a page. Ready-made ones were drawn for no page; a saved one keeps its size as
 * long as it has room.
 */
export function blockForPage({ elements, width, height }: Block, page: Page, isReadyMade: boolean): CanvasElement[] {
  const room = Math.min(page.width / width, page.height / height)
  const scale = page.isEndless || !(room > 0) ? 1 : isReadyMade ? room * share : Math.min(1, room)
  if (scale === 1) return elements
  const ids = new Set(elements.map(({ id }) => id))
  const roots = elements.filter(({ parentId }) => !parentId || !ids.has(parentId))
  const membersOf = (containerId: string) => elements.filter(({ parentId }) => parentId === containerId)
  const to = { x: 0, y: 0, width: width * scale, height: height * scale }
  const patches = new Map(scaledTogether(roots, membersOf, { x: 0, y: 0, width, height }, to))
  return elements.map((element) => {
    const { borderRadius, strokeWidth } = element
    return {
      ...element,
      ...patches.get(element.id),
      ...(borderRadius && { borderRadius: borderRadius * scale }),
      ...(strokeWidth && { strokeWidth: strokeWidth * scale }),
    }
  })
}
