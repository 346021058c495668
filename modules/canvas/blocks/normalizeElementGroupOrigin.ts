import type { CanvasElement } from '~/shared/drawing/page/element'
import { elementMatrix } from '~/shared/drawing/page/elementGeometry'
import { boxAfter, unionOf } from '~/shared/drawing/vectors/geometry'

export type Block = { elements: CanvasElement[]; width: number; height: number }

/** A block on its own: what lies in nothing else of it starts at 0,0, and members stay where they are in their container. */
export function normalizeElementGroupOrigin(elements: CanvasElement[]): Block {
  const ids = new Set(elements.map(({ id }) => id))
  const isRoot = ({ parentId }: CanvasElement) => !parentId || !ids.has(parentId)
  const boxes = elements.filter(isRoot).map((root) => boxAfter(elementMatrix(root), root.width ?? 0, root.height ?? 0))
  const bounds = unionOf(boxes)
  if (!bounds) return { elements: [], width: 0, height: 0 }
  const moved = elements.map((element) => {
    if (!isRoot(element)) return { ...element }
    // The frame that a root lay in stays behind: on another page it would lie in nothing.
    const { parentId: _frame, ...root } = element
    return { ...root, x: (root.x ?? 0) - bounds.x, y: (root.y ?? 0) - bounds.y }
  })
  return { elements: moved, width: Math.round(bounds.width), height: Math.round(bounds.height) }
}
