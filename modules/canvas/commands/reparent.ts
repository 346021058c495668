import { changeOf, type ElementChange } from '~/modules/canvas/document/canvasAction'
import type { Change, DesignStore } from '~/modules/canvas/document/designStore'
import { fieldChanges } from '~/modules/canvas/document/diffElements'
import { containerMatrix, outsideOf, pageMatrix } from '~/shared/drawing/page/elementGeometry'
import { hasAutoLayout, inLayoutOrder, isInFlow, stretchedSide } from '~/shared/drawing/settling/layOutFrame'
import type { CanvasElement, Point } from '~/shared/drawing/page/element'
import { invert } from '~/shared/drawing/vectors/geometry'
import { text } from '~/packages/core/text'
import { layoutAround } from './autoLayout'
import { moveChanges, roundPlace } from './moveElements'

/** The container in which elements are let go, none for the page itself; where it has a layout, with their place in it. */
export type DropPlace = { parentId?: string; index?: number }

/** Whether an element is one of these, or lies in one. */
export function liesIn(store: DesignStore, element: CanvasElement | undefined, ids: ReadonlySet<string>): boolean {
  return !!element && (ids.has(element.id) || liesIn(store, store.find(element.parentId ?? ''), ids))
}

/** An element in another container, or on the page itself, where it is seen now and a way further. */
export function reparentElement(
  store: DesignStore,
  elementId: string,
  newParentId: string | undefined,
  dx: number,
  dy: number,
): ElementChange | undefined {
  const element = store.find(elementId)
  const parent = newParentId ? store.find(newParentId) : undefined
  if (!element || element.parentId === newParentId || (newParentId && !parent)) return undefined
  // Nothing can lie in itself.
  if (liesIn(store, parent, new Set([elementId]))) return undefined
  const onPage = outsideOf(containerMatrix(element, store.find), element)
  const moved = { ...onPage, x: (onPage.x ?? 0) + dx, y: (onPage.y ?? 0) + dy }
  const inside = parent ? outsideOf(invert(pageMatrix(parent, store.find)), moved) : moved
  const { layoutPositioning: _, ...own } = element.childSizing ?? {}
  // What joins a layout keeps its size, also where the others are stretched.
  const stretched = parent && hasAutoLayout(parent) && stretchedSide(parent)
  const sizing = { ...(stretched && { [stretched]: 'FIXED' }), ...own }
  const next: CanvasElement = {
    ...inside,
    x: roundPlace(inside.x ?? 0),
    y: roundPlace(inside.y ?? 0),
    ...(parent && { parentId: parent.id }),
    ...(parent &&
      hasAutoLayout(parent) && { x: 0, y: 0, ...((stretched || element.childSizing) && { childSizing: sizing }) }),
  }
  const changes = fieldChanges(element, next)
  return changes && { elementId, ...changes }
}

/** The order of a layout with elements at a place among the others. */
function reordered(store: DesignStore, pageId: string, container: CanvasElement, ids: string[], index: number) {
  const others = inLayoutOrder(container, store.members(pageId, container.id)).flatMap(({ id }) =>
    ids.includes(id) ? [] : id,
  )
  return changeOf(container, { children: [...others.slice(0, index), ...ids, ...others.slice(index)] })
}

/** Elements moved by a way and let go in a container, in a layout between its other members. */
export function dropElements(
  store: DesignStore,
  pageId: string,
  ids: string[],
  way: Point,
  { parentId, index }: DropPlace,
): Change {
  const container = parentId ? store.find(parentId) : undefined
  const changes = ids.flatMap((id): ElementChange[] => {
    const element = store.find(id)
    if (!element) return []
    // Connectors lie on the page itself: they may join what lies in different containers.
    if (element.parentId !== parentId && element.type !== 'connector') {
      const change = reparentElement(store, id, parentId, way.x, way.y)
      return change ? [change] : []
    }
    return isInFlow(element, container) ? [] : moveChanges(store, [{ id, ...way }])
  })
  if (container && index !== undefined) changes.push(reordered(store, pageId, container, ids, index))
  return { label: text('editor:history.move', 'Move'), actions: [{ type: 'BULK_UPDATE_ELEMENT', pageId, changes }] }
}

/** An element of a layout one place further on or back, as an arrow key asks for it; nothing for what moves freely. */
export function stepInLayout(store: DesignStore, pageId: string, ids: string[], way: Point): Change | undefined {
  const [id] = ids
  const element = id && ids.length === 1 ? store.find(id) : undefined
  const container = element && layoutAround(store, element)
  if (!id || !container || !isInFlow(element, container)) return undefined
  const order = inLayoutOrder(container, store.members(pageId, container.id)).map((member) => member.id)
  const isForward = way.x + way.y > 0 !== !!container.autoLayout?.reverse
  const index = Math.max(0, order.indexOf(id) + (isForward ? 1 : -1))
  return dropElements(store, pageId, ids, { x: 0, y: 0 }, { parentId: container.id, index })
}
