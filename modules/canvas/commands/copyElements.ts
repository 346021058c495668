import type { Change, DesignStore } from '~/modules/canvas/document/designStore'
import { connectorsOf } from '~/shared/drawing/elements/connector/syncConnectorBounds'
import type { CanvasElement, Point } from '~/shared/drawing/page/element'
import { withMembers } from '~/shared/drawing/page/elementTree'
import { containerMatrix, outsideOf } from '~/shared/drawing/page/elementGeometry'
import { text } from '~/packages/core/text'

type IdMap = Map<string, string> | Record<string, string>

const mapped = (ids: IdMap, id: string | undefined): string | undefined =>
  id === undefined ? undefined : ids instanceof Map ? ids.get(id) : Object.hasOwn(ids, id) ? ids[id] : undefined

/** References to copied elements lead to the copies; the very same element where none does. */
export function remapElementRefs(element: CanvasElement, ids: IdMap): CanvasElement {
  const { parentId, children, mask, clippingMask, alphaMask } = element
  const changes: Partial<CanvasElement> = {}
  const parent = mapped(ids, parentId)
  if (parent) changes.parentId = parent
  if (children?.some((id) => mapped(ids, id))) changes.children = children.map((id) => mapped(ids, id) ?? id)
  const [node, clip, alpha] = [mask?.nodeId, clippingMask?.maskElementId, alphaMask?.maskElementId].map((id) =>
    mapped(ids, id),
  )
  if (node) changes.mask = { ...mask, nodeId: node }
  if (clip) changes.clippingMask = { ...clippingMask, maskElementId: clip }
  if (alpha) changes.alphaMask = { ...alphaMask, maskElementId: alpha }
  return Object.keys(changes).length ? { ...element, ...changes } : element
}

/** A copied connector joins the copies, and the originals where only it was copied. */
function remapEnds(element: CanvasElement, ids: Map<string, string>): CanvasElement {
  const [from, to] = [mapped(ids, element.connectorFromId), mapped(ids, element.connectorToId)]
  return from || to ? { ...element, ...(from && { connectorFromId: from }), ...(to && { connectorToId: to }) } : element
}

/** The elements with all that lies in them, and the connectors that join two of these. */
function withAllOf(elements: CanvasElement[], ids: string[]): CanvasElement[] {
  const members = withMembers(elements, ids)
  if (!connectorsOf(elements).length) return members
  const taken = new Set(members.map(({ id }) => id))
  const isTaken = (id = '') => taken.has(id)
  return elements.filter(
    ({ id, connectorFromId, connectorToId }) => isTaken(id) || (isTaken(connectorFromId) && isTaken(connectorToId)),
  )
}

export type Copied = { elements: CanvasElement[]; rootIds: string[]; copiedIds: string[] }

/** The elements with all that lies in them, as they are: to be kept on the clipboard. */
export function takeCopy(store: DesignStore, pageId: string, ids: string[]): CanvasElement[] {
  const taken = withAllOf(store.page(pageId)?.elements ?? [], ids)
  const takenIds = new Set(taken.map(({ id }) => id))
  return taken.map((element) => {
    if (!element.parentId || takenIds.has(element.parentId)) return element
    return outsideOf(containerMatrix(element, store.find), element)
  })
}

/** New elements of the same look, moved by a way. Votes stay with what people voted for. */
export function copyElements(
  taken: CanvasElement[],
  way: Point,
  newId: () => string = () => crypto.randomUUID(),
  threads = new Map<string, string>(),
): Copied {
  const elements = taken.filter(({ voteId }) => !voteId)
  const ids = new Map(elements.map(({ id }) => [id, newId()]))
  for (const { textThreadId: id } of elements) if (id && !threads.has(id)) threads.set(id, newId())
  const copies = elements.map((element) => {
    const copy = remapEnds(remapElementRefs({ ...element, id: ids.get(element.id) ?? newId() }, ids), ids)
    // Copies share their text among themselves.
    if (copy.textThreadId) copy.textThreadId = threads.get(copy.textThreadId)
    const isRoot = !element.parentId || !ids.has(element.parentId)
    return isRoot ? { ...copy, x: (copy.x ?? 0) + way.x, y: (copy.y ?? 0) + way.y } : copy
  })
  const isCopied = new Set(ids.values())
  const isLed = ({ connectorFromId = '', connectorToId = '' }: CanvasElement) =>
    isCopied.has(connectorFromId) && isCopied.has(connectorToId)
  return {
    elements: copies,
    copiedIds: Array.from(ids.keys()),
    // A line between two copies follows them by itself.
    rootIds: copies
      .filter(({ parentId = '' }) => !isCopied.has(parentId))
      .flatMap((copy) => (isLed(copy) ? [] : copy.id)),
  }
}

/** Copies the elements of one page after the other. Texts that run on through their boxes do so on the copies. */
export function pageCopier(): (elements: CanvasElement[]) => Copied {
  const threads = new Map<string, string>()
  return (elements) => copyElements(elements, { x: 0, y: 0 }, undefined, threads)
}

export const pasteElements = (pageId: string, { elements, copiedIds }: Copied): Change => ({
  label: text('editor:history.paste', 'Paste'),
  actions: [{ type: 'ADD_ELEMENT', pageId, elements, copiedIds }],
})

/** Copies right above the originals, within the same containers. */
export function duplicateElements(
  store: DesignStore,
  pageId: string,
  ids: string[],
  way: Point,
): Copied & { change: Change } {
  const elements = store.page(pageId)?.elements ?? []
  const copied = copyElements(withAllOf(elements, ids), way)
  const atIndex = elements.findLastIndex(({ id }) => ids.includes(id)) + 1
  const { copiedIds } = copied
  const label = text('editor:history.duplicate', 'Duplicate')
  return {
    ...copied,
    change: { label, actions: [{ type: 'ADD_ELEMENT', pageId, elements: copied.elements, atIndex, copiedIds }] },
  }
}
