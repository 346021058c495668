import type { Change, DesignStore } from '~/modules/canvas/document/designStore'
import type { PageBackground } from '~/shared/drawing/page/designPage'
import { text } from '~/packages/core/text'
import { removeElements } from './changeElements'

/**
 * A picture in the place of another background. Its id stays, by which a template names it, and so does the colour, which is
 * seen until the picture is there.
 */
export const pictureBackground = (
  { id = crypto.randomUUID(), color = '#ffffff' }: PageBackground = {},
  { imageSrc, imageStorageKey }: Pick<PageBackground, 'imageSrc' | 'imageStorageKey'>,
): PageBackground => ({ type: 'image', imageSrc, imageStorageKey, color, id })

/** The picture fills the page and is no element any more. Nothing for a picture without a source. */
export function setImageAsBackground(store: DesignStore, pageId: string, elementId: string): Change | undefined {
  const { imageSrc, imageStorageKey } = store.find(elementId) ?? {}
  if (!imageSrc && !imageStorageKey) return undefined
  const background = pictureBackground(store.page(pageId)?.background, { imageSrc, imageStorageKey })
  const removal = removeElements(store, pageId, [elementId])
  return {
    label: text('editor:history.setBackground', 'Set as page background'),
    actions: [{ type: 'UPDATE_PAGE', pageId, next: { background } }, ...removal.actions],
  }
}
