import type { CanvasElement } from '~/modules/create/services/page/element'
import { maskOf } from '~/modules/create/services/page/mask'
import { elementMatrix, turnOf } from './geometry'
import { applyMatrix, boxAfter, unionOf } from '~/modules/vectors/services/geometry'

const tolerance = 0.01

/**
 * A group is as large as what lies in it, or as the mask through which that is seen. Its corner moves with its members, so each of them moves back by as much, and
 * a turned group keeps its picture where it was although its middle is another one.
 */
function fitGroup(group: CanvasElement, members: CanvasElement[]): CanvasElement[] {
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

/** Keeps the groups around the changed elements as large as what lies in them, the innermost first. */
export function fitGroups(elements: CanvasElement[], changedIds: string[]): CanvasElement[] {
  if (!changedIds.length) return elements
  const byId = new Map(elements.map((element) => [element.id, element]))
  const containersOf = (ids: Iterable<string>) =>
    new Set(Array.from(ids, (id) => byId.get(id)?.parentId).filter((id) => id !== undefined))
  const fitted = new Set<string>()
  for (let waiting = containersOf(changedIds); waiting.size;) {
    const changed = new Set<string>()
    for (const id of waiting) {
      const group = byId.get(id)
      if (group?.type !== 'group') continue
      const members = elements
        .flatMap(({ id: member }) => byId.get(member) ?? [])
        .filter(({ parentId }) => parentId === id)
      const records = fitGroup(group, members)
      for (const record of records) {
        byId.set(record.id, record)
        fitted.add(record.id)
      }
      if (records.length) changed.add(id)
    }
    waiting = containersOf(changed)
  }
  return fitted.size ? elements.map((element) => byId.get(element.id) ?? element) : elements
}
