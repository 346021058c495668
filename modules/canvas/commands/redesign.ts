import type { CanvasAction } from '~/modules/canvas/document/canvasAction'
import type { Change } from '~/modules/canvas/document/designStore'
import { fieldChanges } from '~/modules/canvas/document/diffElements'
import type { Text } from '~/packages/core/text'
import type { DesignPage } from '~/shared/drawing/page/designPage'

/** The same pages with the same elements in another look, as one change. */
export function redesign(label: Text, before: DesignPage[], after: DesignPage[]): Change {
  const actions = after.flatMap((page, at): CanvasAction[] => {
    const old = before[at]
    if (!old || old === page || old.id !== page.id) return []
    const { background, headerColor } = page
    const changes = page.elements.flatMap((element, place) => {
      const from = old.elements[place]
      const change = from && from !== element && from.id === element.id ? fieldChanges(from, element) : undefined
      return change ? [{ elementId: element.id, ...change }] : []
    })
    const isOther = background !== old.background || headerColor !== old.headerColor
    return [
      ...(isOther ? [{ type: 'UPDATE_PAGE' as const, pageId: page.id, next: { background, headerColor } }] : []),
      ...(changes.length > 0 ? [{ type: 'BULK_UPDATE_ELEMENT' as const, pageId: page.id, changes }] : []),
    ]
  })
  return { label, actions }
}
