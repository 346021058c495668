import type { Change, DesignStore } from '~/modules/canvas/document/designStore'
import { text } from '~/packages/core/text'
import { removeElements } from './changeElements'

/** The picture fills the page and is no element any more. Nothing for a picture without a source. */
export function setImageAsBackground(store: DesignStore, pageId: string, elementId: string): Change | undefined {
  const { imageSrc, imageStorageKey } = store.find(elementId) ?? {}
  if (!imageSrc && !imageStorageKey) return undefined
  const { id = crypto.randomUUID(), color = '#ffffff' } = store.page(pageId)?.background ?? {}
  const background = { type: 'image' as const, imageSrc, imageStorageKey, color, id }
  const removal = removeElements(store, pageId, [elementId])
  return {
    label: text('editor:history.setBackground', 'Set as page background'),
    actions: [{ type: 'UPDATE_PAGE', pageId, next: { background } }, ...removal.actions],
  }
}
