import type { CanvasElement } from './element'

/** The members of each container by its id; what lies on the page itself is under the empty id. */
export function membersByContainer(elements: CanvasElement[]): Map<string, CanvasElement[]> {
  const ids = new Set(elements.map(({ id }) => id))
  const members = new Map<string, CanvasElement[]>()
  for (const element of elements) {
    const container =
      element.parentId && element.parentId !== element.id && ids.has(element.parentId) ? element.parentId : ''
    const siblings = members.get(container)
    if (siblings) siblings.push(element)
    else members.set(container, [element])
  }
  return members
}
