/*
 * Turns edited DOM back into the fields of an element: plain text, runs with their looks, and
 * markup where plain text would lose something. One walk over the nodes collects the runs, and the
 * plain text is joined from them, so the two agree. List fields are read from the same root.
 */
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import type { TextRun } from '~/shared/drawing/page/textFields'
import { cleanHtml } from '~/shared/markup/cleanMarkup'
import { hasList, linesIn, listFieldsOf } from './textLinesField'
import { isBlock } from './textPlaces'

const numberIn = (size: string) => (size.endsWith('px') ? Number.parseFloat(size) : undefined)

/** The look of a piece of text where its own markup sets it, else that of the whole text. */
function runAt(node: Text, root: Node, element: CanvasElement): TextRun {
  const { fontWeight, fontStyle, fontSize, fontFamily, letterSpacing, fill } = element
  const run: TextRun = { text: node.data, fontWeight, fontStyle, fontSize, fontFamily, letterSpacing }
  if (typeof fill === 'string') run.fill = fill
  const around: HTMLElement[] = []
  // Outermost first, so that the loop below lets inner markup overwrite outer. The root is left
  // out, as the element's own fields already stand for its look.
  for (let parent = node.parentElement; parent && parent !== root; parent = parent.parentElement) around.unshift(parent)
  for (const { style, tagName } of around) {
    if (style.color) run.fill = style.color
    if (style.fontWeight || tagName === 'B') run.fontWeight = style.fontWeight || '700'
    if (style.fontStyle || tagName === 'I') run.fontStyle = style.fontStyle || 'italic'
    // A size in another unit than pixels gives undefined and leaves the size found so far.
    if (style.fontSize) run.fontSize = numberIn(style.fontSize) ?? run.fontSize
    if (style.fontFamily) run.fontFamily = style.fontFamily
    if (style.letterSpacing.endsWith('em')) run.letterSpacing = Number.parseFloat(style.letterSpacing)
    if (style.textDecorationLine || tagName === 'U') run.textDecoration = style.textDecorationLine || 'underline'
    if (style.backgroundColor) run.highlightColor = style.backgroundColor
    const { verticalAlign } = style
    if (verticalAlign === 'super' || verticalAlign === 'sub') run.verticalAlign = verticalAlign
  }
  return run
}

/** What the lines say of the list stands in fields of its own. */
function markupOf(root: HTMLElement): string {
  if (!root.querySelector('[data-level]')) return root.innerHTML
  return linesIn(root)
    .map((line) => `<div>${line.innerHTML}</div>`)
    .join('')
}

/** The three forms in which an element keeps its text, all from what was written. */
export function readText(root: HTMLElement, element: CanvasElement): ElementPatch {
  const { fontWeight, fontStyle, fontSize, fontFamily, fill } = element
  // This one object is pushed for every break, so the runs in the result may share it; change a
  // copy, never the run in place.
  const lineBreak: TextRun = { text: '\n', fontWeight, fontStyle, fontSize, fontFamily }
  if (typeof fill === 'string') lineBreak.fill = fill
  const runs: TextRun[] = []
  const visit = (node: Node) => {
    if (node instanceof Text) {
      if (node.data) runs.push(runAt(node, root, element))
      return
    }
    // A `<br>` that ends its parent only holds an empty line open, and the block after it brings
    // the break.
    const isLineBreak = node instanceof HTMLBRElement && node.nextSibling !== null
    // The first block among its siblings adds no break. With `div` as a block,
    // `a<div><br></div><div>b</div>` gives `a`, two breaks and `b`.
    if (isLineBreak || (isBlock(node) && node.previousSibling)) runs.push(lineBreak)
    for (const child of node.childNodes) visit(child)
  }
  for (const child of root.childNodes) visit(child)
  const isStyled = root.querySelector('span, b, i, u, a, font') !== null
  const text = runs.map((run) => run.text).join('')
  const isList = hasList(root)
  // List fields are also read when the element was a list but the root no longer is, so that the
  // patch reflects the change. Without styles, list or line breaks, `richText` is undefined, as
  // `text` says it all.
  return {
    text,
    content: runs,
    richText: isStyled || isList || text.includes('\n') ? cleanHtml(markupOf(root)) : undefined,
    ...((isList || element.listType) && listFieldsOf(root)),
  }
}
