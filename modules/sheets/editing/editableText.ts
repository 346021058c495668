/** An element that people write in, with the selection of a plain text field. */
export type EditableText = HTMLElement & {
  readonly selectionStart: number
  readonly selectionEnd: number
  readonly value: string
  setSelectionRange: (start: number, end: number) => void
}

/**
 * Walks the texts in document order, however deep they are nested. offsetOf and placeAt both count
 * along it, so their numbers agree.
 */
function* textsIn(element: Node): Generator<Text> {
  const walker = document.createTreeWalker(element, NodeFilter.SHOW_TEXT)
  for (let node = walker.nextNode(); node; node = walker.nextNode()) yield node as Text
}

/** How many letters stand before a place in the element. */
function offsetOf(element: HTMLElement, container: Node, offset: number): number {
  // A container that isn't a text counts its offset in child nodes, not in letters, so the letters
  // are measured through a range instead.
  if (container.nodeType !== Node.TEXT_NODE) {
    // Between two elements: all texts of those before it.
    const before = document.createRange()
    before.selectNodeContents(element)
    before.setEnd(container, offset)
    return before.toString().length
  }
  let sum = 0
  for (const text of textsIn(element)) {
    if (text === container) return sum + offset
    sum += text.length
  }
  return sum
}

/**
 * The way back from offsetOf. With the texts "ab" and "cd", 3 gives the second text at 1, while 2
 * stays at the end of the first. A number past the end lands at the end of the last text, and an
 * element without texts gives itself at 0.
 */
function placeAt(element: HTMLElement, wanted: number): [Node, number] {
  let sum = 0
  let last: Text | undefined
  for (const text of textsIn(element)) {
    if (sum + text.length >= wanted) return [text, wanted - sum]
    sum += text.length
    last = text
  }
  return last ? [last, last.length] : [element, 0]
}

/**
 * Text fields have setSelectionRange already and are returned as they are. So is an element that
 * was patched before: these properties can't be defined twice, and a second attempt would throw.
 */
export function patchEditableSelection(element: HTMLElement): EditableText {
  if ('setSelectionRange' in element) return element as EditableText
  const chosen = () => {
    const selection = document.getSelection()
    const range = selection && selection.rangeCount > 0 ? selection.getRangeAt(0) : undefined
    return range && element.contains(range.startContainer) ? range : undefined
  }
  Object.defineProperties(element, {
    selectionStart: {
      get() {
        const range = chosen()
        return range ? offsetOf(element, range.startContainer, range.startOffset) : 0
      },
    },
    selectionEnd: {
      get() {
        const range = chosen()
        return range ? offsetOf(element, range.endContainer, range.endOffset) : 0
      },
    },
    value: { get: () => element.textContent ?? '' },
    setSelectionRange: {
      value(start: number, end: number) {
        const range = document.createRange()
        range.setStart(...placeAt(element, start))
        // A range whose end is set before its start would pull the start back with it, so the end
        // is held at the start or after it.
        range.setEnd(...placeAt(element, Math.max(start, end)))
        const selection = document.getSelection()
        selection?.removeAllRanges()
        selection?.addRange(range)
      },
    },
  })
  return element as EditableText
}
