import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { connectorsOf, syncConnectorBounds } from '~/shared/drawing/elements/connector/syncConnectorBounds'
import { inStackingOrder } from '~/shared/drawing/page/elementTree'
import { fitContainers } from './fitContainers'
import { flowThreads } from './flowThreads'
import { hasAutoLayout } from './layOutFrame'
import { replacedElements } from './replacedElements'

const isSameList = (first: string[] = [], second: string[] = []) =>
  first.length === second.length && first.every((id, index) => id === second[index])

/** Containers name the members that they have, and a group without any is gone. */
function settleContainers(elements: CanvasElement[]): CanvasElement[] {
  const members = new Map<string, string[]>()
  for (const { id, parentId } of elements) if (parentId) members.set(parentId, [...(members.get(parentId) ?? []), id])
  const settled = elements.flatMap((element) => {
    if (!element.children && !members.has(element.id)) return element
    const own = members.get(element.id) ?? []
    if (element.type === 'group' && !own.length) return []
    const kept = (element.children ?? []).filter((id) => own.includes(id))
    const isOrdered = hasAutoLayout(element)
    const children = own.reduce((order, id, place) => {
      if (order.includes(id)) return order
      // A copy in a layout stands behind what it was made of.
      const before = isOrdered ? order.indexOf(own[place - 1] ?? '') : -1
      return order.toSpliced(before === -1 ? order.length : before + 1, 0, id)
    }, kept)
    return isSameList(children, element.children) ? element : { ...element, children }
  })
  const isChanged = settled.length !== elements.length || settled.some((element, index) => element !== elements[index])
  return isChanged ? settled : elements
}

/** After a new order the elements that carry a `zIndex` get one that says the same. */
export function settleLevels(elements: CanvasElement[]): CanvasElement[] {
  let highest = 0
  const isSettled = inStackingOrder(elements) === elements
  if (isSettled) return elements
  return elements.map((element) => {
    if (element.zIndex === undefined) return element
    highest = Math.max(highest, element.zIndex)
    return highest === element.zIndex ? element : { ...element, zIndex: highest }
  })
}

function settlePage(before: CanvasElement[], after: CanvasElement[]): CanvasElement[] {
  const replaced = replacedElements(before, after)
  if (replaced?.every(([old, next]) => old.zIndex === next.zIndex)) return fitContainers(settleLevels(after), replaced)
  const old = new Map(before.map((element) => [element.id, element]))
  const changed = after.filter((element) => old.get(element.id) !== element)
  const hasNewLevel = changed.some(({ id, zIndex }) => zIndex !== old.get(id)?.zIndex)
  const ordered = hasNewLevel ? inStackingOrder(after) : settleLevels(after)
  const isMembershipChanged =
    before.length !== after.length || changed.some(({ id, parentId }) => parentId !== old.get(id)?.parentId)
  // Who left a container is known from the members that it names.
  const settled = isMembershipChanged ? settleContainers(ordered) : ordered
  return fitContainers(
    settled,
    settled.flatMap((element): [CanvasElement | undefined, CanvasElement][] => {
      const former = old.get(element.id)
      return former === element ? [] : [[former, element]]
    }),
  )
}

/** Rules of a template name a background by its id. */
function settleBackground(page: DesignPage): DesignPage {
  const { background } = page
  return background && !background.id ? { ...page, background: { ...background, id: crypto.randomUUID() } } : page
}

/**
 * Whether anything else changes with the place or the size of an element, as the group around it does. What is asked here
 * is shown while the element is still being dragged.
 */
export const isFollowed = (element: CanvasElement): boolean => !!element.parentId || hasAutoLayout(element)

/** Where there are connectors, whatever moves may take one along or come in its way. */
export const hasFollowers = (pages: DesignPage[]): boolean =>
  pages.some(({ elements }) => connectorsOf(elements).length > 0)

/** What follows from a change, so that one undo takes all of it back. */
export function settleChange(before: DesignPage[], after: DesignPage[]): DesignPage[] {
  if (before === after) return after
  const old = new Map(before.map((page) => [page.id, page.elements]))
  const settled = after.map(settleBackground).map((page) => {
    const previous = old.get(page.id)
    if (!previous || previous === page.elements) return page
    const elements = syncConnectorBounds(previous, settlePage(previous, page.elements))
    return elements === page.elements ? page : { ...page, elements }
  })
  return flowThreads(before, settled)
}
