import { changeOf, type ElementChange } from '~/modules/canvas/document/canvasAction'
import type { Change, DesignStore } from '~/modules/canvas/document/designStore'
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
    const next = element && (typeof patch === 'function' ? patch(element) : patch)
    return element && next ? [changeOf(element, next)] : []
  })
  return { label, actions: [{ type: 'BULK_UPDATE_ELEMENT', pageId, changes }] }
}

export const addElements = (pageId: string, elements: CanvasElement[], atIndex?: number): Change => ({
  label: text('editor:history.add', 'Add'),
  actions: [{ type: 'ADD_ELEMENT', pageId, elements, atIndex }],
})

/** With all that lies in them; locked ones stay. */
export function removeElements(store: DesignStore, pageId: string, ids: string[]): Change {
  const free = ids.filter((id) => !store.find(id)?.locked)
  const elements = withMembers(store.page(pageId)?.elements ?? [], free)
  const elementIds = elements.map(({ id }) => id)
  return {
    label: text('editor:history.delete', 'Delete'),
    actions: [{ type: 'REMOVE_ELEMENT', pageId, elementIds, elements }],
  }
}
