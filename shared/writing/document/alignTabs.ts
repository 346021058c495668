/**
 * Has tabs reach their stops where there is no editor to measure them: what stands before one is at least as wide as the way
 * to the stop. Stops count in inches from the edge of the page.
 */
export function alignTabs(html: string, marginLeft = 1): string {
  if (!html.includes('data-tab-stops')) return html
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  for (const block of body.querySelectorAll<HTMLElement>('[data-tab-stops]')) {
    const stops = (block.dataset.tabStops ?? '')
      .split(' ')
      .map(Number)
      .filter((stop) => stop > marginLeft)
    let reached = marginLeft
    for (const [count, stop] of stops.toSorted((one, other) => one - other).entries()) {
      const before = body.ownerDocument.createRange()
      before.setStart(block, count)
      const texts = body.ownerDocument.createTreeWalker(block, NodeFilter.SHOW_TEXT)
      let text = texts.nextNode()
      while (text && !text.nodeValue?.includes('\t')) text = texts.nextNode()
      if (!text) break
      const at = text.nodeValue?.indexOf('\t') ?? 0
      before.setEnd(text, at)
      const piece = body.ownerDocument.createElement('span')
      piece.style.cssText = `display: inline-block; min-width: ${stop - reached}in`
      piece.append(before.extractContents())
      before.insertNode(piece)
      text.nodeValue = text.nodeValue?.replace('\t', '') ?? ''
      reached = stop
    }
  }
  return body.innerHTML
}

/** Puts the tabs of such a text back where they were typed, for whoever measures them. */
export function typedTabs(body: HTMLElement): void {
  for (const piece of body.querySelectorAll<HTMLElement>('[data-tab-stops] span')) {
    const { display, minWidth } = piece.style
    if (display === 'inline-block' && minWidth.endsWith('in')) piece.replaceWith(...piece.childNodes, '\t')
  }
}
