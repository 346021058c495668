/*
 * Builds changes to elements as plain data; nothing in the store is altered here. Each one is
 * derived from the store's content at the moment of the call, so it should be built right before
 * it is run.
 */
import { changeOf, type ElementChange } from '~/modules/canvas/document/canvasAction'
import type { Change, DesignStore } from '~/modules/canvas/document/designStore'
import { connectorsOf } from '~/shared/drawing/elements/connector/syncConnectorBounds'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { withMembers } from '~/shared/drawing/page/elementTree'
import { type Text, text } from '~/packages/core/text'

const changeLabel = text('editor:history.change', 'Change')

/** The same fields of all elements; or for each what a function makes of it. */
export function updateElements(
  store: DesignStore,
  pageId: string,
  ids: string[],
  patch: ElementPatch | ((element: CanvasElement) => ElementPatch | undefined),
  label: Text = changeLabel,
): Change {
  const changes = ids.flatMap((id): ElementChange[] => {
    const element = store.find(id)
    // A function may return undefined to leave its element out. Unknown ids are skipped too, so
    // the list of changes can end up empty.
    const next = element && (typeof patch === 'function' ? patch(element) : patch)
    return element && next ? [changeOf(element, next)] : []
  })
  return { label, actions: [{ type: 'BULK_UPDATE_ELEMENT', pageId, changes }] }
}

export const addElements = (pageId: string, elements: CanvasElement[], atIndex?: number): Change => ({
  label: text('editor:history.add', 'Add'),
  actions: [{ type: 'ADD_ELEMENT', pageId, elements, atIndex }],
})

/** With all that lies in them, and the connectors that would lead to nothing; locked ones stay. */
export function removeElements(store: DesignStore, pageId: string, ids: string[]): Change {
  const free = ids.filter((id) => !store.find(id)?.locked)
  const all = store.page(pageId)?.elements ?? []
  const gone = new Set(withMembers(all, free).map(({ id }) => id))
  // One lost end is enough for a connector to go, even if the other still leads somewhere.
  const isLeft = ({ connectorFromId = '', connectorToId = '', locked }: CanvasElement) =>
    !locked && (gone.has(connectorFromId) || gone.has(connectorToId))
  const lines = new Set(connectorsOf(all).filter(isLeft))
  // Filtering the page's own list keeps the page order, whatever order the ids came in. The full
  // elements travel with the action, beside their ids.
  const elements = all.filter((element) => gone.has(element.id) || lines.has(element))
  const elementIds = elements.map(({ id }) => id)
  return {
    label: text('editor:history.delete', 'Delete'),
    actions: [{ type: 'REMOVE_ELEMENT', pageId, elementIds, elements }],
  }
}
