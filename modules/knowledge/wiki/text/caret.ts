function textNodes(element: Node): Text[] {
  const walker = element.ownerDocument?.createTreeWalker(element, NodeFilter.SHOW_TEXT)
  const nodes: Text[] = []
  while (walker?.nextNode()) if (walker.currentNode instanceof Text) nodes.push(walker.currentNode)
  return nodes
}

/** How many letters of an element stand before a point in it; -1 where the point lies outside. */
function offsetOf(element: HTMLElement, node: Node, offset: number): number {
  if (!element.contains(node)) return -1
  const before = element.ownerDocument.createRange()
  before.selectNodeContents(element)
  before.setEnd(node, offset)
  return before.toString().length
}

const rangeNow = (element: HTMLElement): Range | undefined => {
  const selection = element.ownerDocument.getSelection()
  return selection && selection.rangeCount > 0 ? selection.getRangeAt(0) : undefined
}

/** Where the caret, or the start of the chosen text, stands in an element; -1 where it stands elsewhere. */
export function getCaretOffset(element: HTMLElement): number {
  const range = rangeNow(element)
  return range ? offsetOf(element, range.startContainer, range.startOffset) : -1
}

/** From where to where text is chosen in an element. Both are the same for a caret. */
export function chosenIn(element: HTMLElement): { from: number; to: number } | undefined {
  const range = rangeNow(element)
  if (!range) return undefined
  const from = offsetOf(element, range.startContainer, range.startOffset)
  const to = offsetOf(element, range.endContainer, range.endOffset)
  return from === -1 || to === -1 ? undefined : { from, to }
}

function pointAt(element: HTMLElement, offset: number): [Node, number] {
  let passed = 0
  for (const node of textNodes(element)) {
    if (passed + node.length >= offset) return [node, Math.max(0, offset - passed)]
    passed += node.length
  }
  const last = textNodes(element).at(-1)
  return last ? [last, last.length] : [element, 0]
}

/** Puts the caret behind so many letters, or at the end where there are fewer. */
export function setCaretOffset(element: HTMLElement, offset: number, to = offset): void {
  const selection = element.ownerDocument.getSelection()
  const range = element.ownerDocument.createRange()
  range.setStart(...pointAt(element, offset))
  if (to === offset) range.collapse(true)
  else range.setEnd(...pointAt(element, to))
  selection?.removeAllRanges()
  selection?.addRange(range)
}

/** Whether the caret stands in the first or the last line that is shown of an element. */
export function isAtEdge(element: HTMLElement, edge: 'top' | 'bottom'): boolean {
  const range = rangeNow(element)
  if (!range) return false
  const caret = range.cloneRange()
  caret.collapse(edge === 'top')
  const place = caret.getClientRects()[0]
  // An empty line has no letter to measure.
  if (!place) return element.textContent === ''
  const box = element.getBoundingClientRect()
  return edge === 'top' ? place.top - box.top < place.height : box.bottom - place.bottom < place.height
}
