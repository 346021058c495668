import type { CanvasElement } from './element'

function isStacked([first, ...others]: CanvasElement[]): boolean {
  let last = first?.zIndex ?? 0
  return others.every(({ zIndex = last }) => {
    const isAbove = zIndex >= last
    last = zIndex
    return isAbove
  })
}

/**
 * The list of a page is the order of its layers. Where elements carry a `zIndex`, a higher one lies above; one without
 * lies on what stands before it. The same list where it stands so already.
 */
export function inStackingOrder(elements: CanvasElement[]): CanvasElement[] {
  if (isStacked(elements)) return elements
  let last = 0
  const levels = elements.map(({ zIndex }) => (last = zIndex ?? last))
  return elements
    .map((element, index) => ({ element, level: levels[index] ?? 0 }))
    .sort((first, second) => first.level - second.level)
    .map(({ element }) => element)
}

/** The members of each container by its id; what lies on the page itself is under the empty id. */
export function membersByContainer(elements: CanvasElement[]): Map<string, CanvasElement[]> {
  const ids = new Set(elements.map(({ id }) => id))
  const members = new Map<string, CanvasElement[]>()
  for (const element of elements) {
    const { id, parentId } = element
    const container = parentId && parentId !== id && ids.has(parentId) ? parentId : ''
    const siblings = members.get(container)
    if (siblings) siblings.push(element)
    else members.set(container, [element])
  }
  return members
}

/** The elements with these ids and all that lies in them, in the order of the page. */
export function withMembers(elements: CanvasElement[], ids: Iterable<string>): CanvasElement[] {
  const members = membersByContainer(elements)
  const found = new Set<string>()
  const add = (id: string) => {
    if (found.has(id)) return
    found.add(id)
    for (const member of members.get(id) ?? []) add(member.id)
  }
  for (const id of ids) add(id)
  return elements.filter(({ id }) => found.has(id))
}
