import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { readText } from '~/shared/drawing/elements/text/readText'
import { setTextLook } from './setTextLook'
import { normalizeStyleSpans, wrapRangeInStyleSpan } from '~/shared/drawing/elements/text/styleSpans'
import { showText } from '~/shared/drawing/elements/text/textLinesField'
import { markedRange, selectionCoversWholeText } from './textSelection'

/** A colour behind all words of a text, in place of those that some of them had. */
export function highlightText(element: CanvasElement, color: string | undefined): ElementPatch {
  const root = document.createElement('div')
  showText(root, element)
  const all = document.createRange()
  all.selectNodeContents(root)
  wrapRangeInStyleSpan(all, { 'background-color': color ?? '' })
  normalizeStyleSpans(root)
  const { richText, content } = readText(root, element)
  return { richText, content, textBackgroundColor: undefined }
}

/** Puts a colour behind the marked words, or else behind whole texts; without one it is taken away. */
export function setHighlight(
  editor: Pick<CanvasEditor, 'design' | 'view'>,
  ids: string[],
  color: string | undefined,
  isLive = false,
): void {
  const isPart = markedRange() !== undefined && !selectionCoversWholeText()
  const look = (element: CanvasElement): ElementPatch =>
    isPart ? { textBackgroundColor: color } : highlightText(element, color)
  setTextLook(editor, ids, look, isLive)
}
