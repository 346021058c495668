import type { Change, DesignStore } from '~/modules/canvas/document/designStore'
import { maskAmong } from '~/shared/drawing/page/mask'
import { text } from '~/packages/core/text'
import { groupElements } from './group'

/** Cuts elements to the outline of one of them: from then on they are one group of that outline's size. */
export function maskElements(store: DesignStore, pageId: string, ids: string[], groupId: string): Change | undefined {
  const elements = (store.page(pageId)?.elements ?? []).filter(({ id, locked }) => ids.includes(id) && !locked)
  const mask = maskAmong(elements)
  const grouping = groupElements(store, pageId, ids, groupId)
  if (!mask || !grouping) return undefined
  const next = { name: 'Mask', mask: { nodeId: mask.id, mode: 'clip' } }
  return {
    label: text('editor:history.mask', 'Mask'),
    actions: [...grouping.actions, { type: 'UPDATE_ELEMENT', pageId, elementId: groupId, prev: {}, next }],
  }
}
