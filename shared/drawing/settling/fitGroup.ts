import type { CanvasElement } from '~/shared/drawing/page/element'
import { maskOf } from '~/shared/drawing/page/mask'
import { elementMatrix, turnOf } from '~/shared/drawing/page/elementGeometry'
import { applyMatrix, boxAfter, unionOf } from '~/shared/drawing/vectors/geometry'

const tolerance = 0.01

/**
 * A group is as large as what lies in it, or as the mask through which that is seen. Its corner moves with its members, so each of them moves back by as much, and
 * a turned group keeps its picture where it was although its middle is another one.
 */
export function fitGroup(group: CanvasElement, members: CanvasElement[]): CanvasElement[] {
  const mask = maskOf(group, members)
  const boxes = (mask ? [mask] : members).map((member) =>
    boxAfter(elementMatrix(member), member.width ?? 0, member.height ?? 0),
  )
  const bounds = unionOf(boxes)
  const { width = 0, height = 0 } = group
  const differences = bounds ? [bounds.x, bounds.y, bounds.width - width, bounds.height - height] : []
  if (!bounds || differences.every((difference) => Math.abs(difference) < tolerance)) return []
  const middle = applyMatrix(turnOf(group), {
    x: bounds.x + bounds.width / 2 - width / 2,
    y: bounds.y + bounds.height / 2 - height / 2,
  })
  const place = {
    x: (group.x ?? 0) + width / 2 + middle.x - bounds.width / 2,
    y: (group.y ?? 0) + height / 2 + middle.y - bounds.height / 2,
    width: bounds.width,
    height: bounds.height,
  }
  return [
    { ...group, ...place },
    ...members.map((member) => ({ ...member, x: (member.x ?? 0) - bounds.x, y: (member.y ?? 0) - bounds.y })),
  ]
}
