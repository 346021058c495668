import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { readText } from '~/shared/drawing/elements/text/readText'
import { showText } from '~/shared/drawing/elements/text/textLinesField'
import { rangeOf, type TextSpan } from '~/shared/drawing/elements/text/textPlaces'

/** Other words in one place of a text. They look like those that stood there. */
export function replaceWords(element: CanvasElement, span: TextSpan, words: string): ElementPatch {
  const root = document.createElement('div')
  showText(root, element)
  const range = rangeOf(root, span)
  const { startContainer: node, startOffset } = range
  range.deleteContents()
  if (node instanceof Text) node.insertData(startOffset, words)
  return readText(root, element)
}
