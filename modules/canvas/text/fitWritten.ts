import { updateElements } from '~/modules/canvas/commands/changeElements'
import { changedAmong } from '~/modules/canvas/document/fittedPatches'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import type { Text } from '~/packages/core/text'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { fitChangedTexts } from '~/shared/drawing/settling/fitChangedTexts'

/**
 * Who may change only the words of a text can neither make its letters smaller nor its place larger: once it is written, it fits.
 * All others see to that themselves.
 */
export function fitWritten(design: OpenDesign, pageId: string, before: CanvasElement, label: Text): void {
  const { store } = design
  const [page, now] = [store.page(pageId), store.find(before.id)]
  if (!page || !now || now.text === before.text || design.may(now.id, 'styleFontSize')) return
  const withText = (text: CanvasElement) => ({
    ...page,
    elements: page.elements.map((element) => (element === now ? text : element)),
  })
  const [fitted] = fitChangedTexts([withText(before)], [withText({ ...now, height: before.height })], {
    keepsWidth: true,
  }).pages
  const next = fitted?.elements.find(({ id }) => id === now.id)
  const patch = changedAmong(['height', 'fontSize', 'fittedSize', 'richText', 'content'], now, next ?? now)
  if (Object.keys(patch).length > 0) design.runLive(updateElements(store, pageId, [now.id], patch, label))
}
