import type { Patches } from '~/modules/canvas/document/withFollowing'
import type { DesignStore } from '~/modules/canvas/document/designStore'
import type { Box, CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { sizingIn } from '~/shared/drawing/settling/layOutFrame'
import { scaledFields } from '~/shared/drawing/settling/scaledFields'
import { scaledMembers } from '~/shared/drawing/settling/scaleElements'

/** Members of a frame stay where they are seen when the frame's corner moves. */
function heldMembers(element: CanvasElement, next: Box, members: CanvasElement[]): Patches {
  if (element.type !== 'frame' && element.type !== 'section') return []
  const way = { x: (element.x ?? 0) - next.x, y: (element.y ?? 0) - next.y }
  if (!way.x && !way.y) return []
  return members.map((member) => [member.id, { x: (member.x ?? 0) + way.x, y: (member.y ?? 0) + way.y }])
}

/** Who is given a size neither hugs what lies in it nor fills the room around it any longer. */
function fixedSizing(element: CanvasElement, container: CanvasElement | undefined, next: Box): ElementPatch {
  const { childSizing } = element
  const { sizeModeX, sizeModeY } = sizingIn(container, element)
  const isFixedX = sizeModeX === 'FIXED' || element.width === next.width
  const isFixedY = sizeModeY === 'FIXED' || element.height === next.height
  if (isFixedX && isFixedY) return {}
  return {
    childSizing: { ...childSizing, ...(!isFixedX && { sizeModeX: 'FIXED' }), ...(!isFixedY && { sizeModeY: 'FIXED' }) },
  }
}

/** All that changes when an element gets another box: what lies in its space, and what lies in it. */
export function boxPatches(store: DesignStore, pageId: string, element: CanvasElement, box: Box): Patches {
  const membersOf = (id: string) => store.members(pageId, id)
  const container = element.parentId ? store.find(element.parentId) : undefined
  const [scaleX, scaleY] = [box.width / (element.width || 1), box.height / (element.height || 1)]
  return [
    [element.id, { ...box, ...scaledFields(element, scaleX, scaleY), ...fixedSizing(element, container, box) }],
    ...scaledMembers(element, membersOf, scaleX, scaleY),
    ...heldMembers(element, box, membersOf(element.id)),
  ]
}
