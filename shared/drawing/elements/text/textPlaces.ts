const blocks = new Set(['DIV', 'P', 'LI', 'H1', 'H2', 'H3', 'H4', 'H5', 'H6'])

export const isBlock = (node: Node | null): node is HTMLElement =>
  node instanceof HTMLElement && blocks.has(node.tagName)

type Place = { node: Node; start: number; length: number }

/** What of a written text stands where in its plain form, in which a line break counts as one sign. */
export function textPlaces(root: Node): Place[] {
  const places: Place[] = []
  let at = 0
  const visit = (node: Node) => {
    if (node instanceof Text) {
      places.push({ node, start: at, length: node.length })
      at += node.length
      return
    }
    // The sign before a line is drawn, not written.
    if (node instanceof HTMLElement && node.dataset.listMarker !== undefined) return
    if (isBlock(node) && node.previousSibling) at++
    // An empty line has no text of its own to stand in.
    if (node instanceof HTMLBRElement) places.push({ node, start: at, length: 0 })
    if (node instanceof HTMLBRElement && node.nextSibling) at++
    node.childNodes.forEach(visit)
  }
  root.childNodes.forEach(visit)
  return places
}

export type TextSpan = { start: number; end: number }

/** Where the same words stand after somebody else has written in the text. */
export function spanAfter({ start, end }: TextSpan, before: string, after: string): TextSpan {
  const most = Math.min(before.length, after.length)
  let same = 0
  while (same < most && before[same] === after[same]) same += 1
  let rest = 0
  while (rest < most - same && before.at(-1 - rest) === after.at(-1 - rest)) rest += 1
  const follow = (place: number) =>
    place <= same ? place : Math.max(same, place + (place >= before.length - rest ? after.length - before.length : 0))
  return { start: follow(start), end: follow(end) }
}

/** Where the ends of a range stand in the plain text. */
export function spanOf(root: Node, range: Range): TextSpan {
  const places = textPlaces(root)
  const offsetOf = (container: Node, offset: number) => {
    const own = places.find(({ node }) => node === container)
    if (own) return own.start + Math.min(offset, own.length)
    const point = document.createRange()
    point.setStart(container, offset)
    const next = places.find(({ node }) => point.comparePoint(node, 0) >= 0)
    const last = places.at(-1)
    return next?.start ?? (last ? last.start + last.length : 0)
  }
  return {
    start: offsetOf(range.startContainer, range.startOffset),
    end: offsetOf(range.endContainer, range.endOffset),
  }
}

export function rangeOf(root: Node, { start, end }: TextSpan): Range {
  const places = textPlaces(root)
  const range = document.createRange()
  range.selectNodeContents(root)
  const upTo = (offset: number) => places.find((place) => offset <= place.start + place.length)
  // What is marked begins with its first sign, not behind the one before.
  const from = (offset: number) => places.find((place) => offset < place.start + place.length) ?? upTo(offset)
  const set = (offset: number, edge: 'setStart' | 'setEnd') => {
    const place = edge === 'setStart' && start < end ? from(offset) : upTo(offset)
    if (place?.node instanceof Text) range[edge](place.node, Math.max(0, offset - place.start))
    else if (place) range[`${edge}Before`](place.node)
  }
  set(start, 'setStart')
  set(end, 'setEnd')
  return range
}
