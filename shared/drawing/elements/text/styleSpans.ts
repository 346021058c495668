import { isBlock } from './textPlaces'

/** CSS properties and their values. */
export type Styles = Record<string, string>

const decoration = 'text-decoration-line'
const tags: Record<string, [property: string, value: string]> = {
  B: ['font-weight', '700'],
  STRONG: ['font-weight', '700'],
  I: ['font-style', 'italic'],
  EM: ['font-style', 'italic'],
  U: [decoration, 'underline'],
  S: [decoration, 'line-through'],
  STRIKE: [decoration, 'line-through'],
  DEL: [decoration, 'line-through'],
}

/** Looks that stand as tags become styles, so that there is one form of each. */
export function tagsToSpans(root: ParentNode): void {
  for (const node of Array.from(root.querySelectorAll<HTMLElement>(Object.keys(tags).join()))) {
    const [property, value] = tags[node.tagName] ?? []
    const span = document.createElement('span')
    span.style.cssText = node.style.cssText
    if (property && value && !span.style.getPropertyValue(property)) span.style.setProperty(property, value)
    span.append(...node.childNodes)
    node.replaceWith(span)
  }
}

function textsIn(root: Node): Text[] {
  const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
  const found: Text[] = []
  while (walker.nextNode()) if (walker.currentNode instanceof Text) found.push(walker.currentNode)
  return found
}

/** The texts that a range touches, without those of which nothing is marked. */
export function textsInRange(range: Range): Text[] {
  const { commonAncestorContainer: around, startContainer, startOffset, endContainer, endOffset } = range
  const all = around instanceof Text ? [around] : textsIn(around)
  return all.filter((node) => {
    const start = node === startContainer ? startOffset : 0
    const end = node === endContainer ? endOffset : node.length
    return start < end && range.intersectsNode(node)
  })
}

/** The same, cut where the range begins and ends, so that each text is marked as a whole. */
function cutTexts(range: Range): Text[] {
  const { startContainer, startOffset, endContainer, endOffset } = range
  return textsInRange(range).map((node) => {
    if (node === endContainer && endOffset < node.length) node.splitText(endOffset)
    return node === startContainer && startOffset > 0 ? node.splitText(startOffset) : node
  })
}

function spanAround(node: Text): HTMLElement {
  const parent = node.parentElement
  if (parent?.tagName === 'SPAN' && parent.childNodes.length === 1) return parent
  const span = document.createElement('span')
  node.replaceWith(span)
  span.append(node)
  return span
}

/** A line under words, or a colour behind them, runs on through all within: to end it for some, each text has to carry its own. */
function carryOwn(node: Text, property: string): void {
  const own = spanAround(node)
  const isLine: (node: Node) => boolean = isBlock
  for (let around = own.parentElement; around && !isLine(around); around = around.parentElement) {
    const value = around.style.getPropertyValue(property)
    if (!value) continue
    if (property === decoration) around.style.removeProperty('text-decoration')
    around.style.removeProperty(property)
    for (const text of textsIn(around)) {
      const { style } = spanAround(text)
      if (property === decoration || !style.getPropertyValue(property)) style.setProperty(property, value)
    }
  }
}

/** Gives marked words a look of their own; what each piece gets may follow from how it looks now. */
export function wrapRangeInStyleSpan(range: Range, styles: Styles | ((now: CSSStyleDeclaration) => Styles)): void {
  const texts = cutTexts(range)
  for (const node of texts) {
    carryOwn(node, decoration)
    carryOwn(node, 'background-color')
    const span = spanAround(node)
    const given = typeof styles === 'function' ? styles(getComputedStyle(span)) : styles
    for (const [property, value] of Object.entries(given)) span.style.setProperty(property, value)
  }
  const [first, last] = [texts[0], texts.at(-1)]
  if (first) range.setStart(first, 0)
  if (last) range.setEnd(last, last.length)
}

/** Takes away spans that say nothing, and joins neighbours that say the same. */
export function normalizeStyleSpans(root: ParentNode): void {
  for (const span of Array.from(root.querySelectorAll('span'))) {
    if (!span.getAttribute('style')) span.removeAttribute('style')
    if (!span.hasChildNodes()) span.remove()
    else if (!span.attributes.length) span.replaceWith(...span.childNodes)
  }
  for (const span of Array.from(root.querySelectorAll('span'))) {
    const before = span.previousSibling
    if (!(before instanceof HTMLSpanElement) || before.getAttribute('style') !== span.getAttribute('style')) continue
    if (before.attributes.length !== 1 || span.attributes.length !== 1) continue
    span.prepend(...before.childNodes)
    before.remove()
  }
}
