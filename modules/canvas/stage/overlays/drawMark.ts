/** Most marks are the same from frame to frame: what is written again costs the browser as much as what is new. */
export function drawMark(node: SVGPathElement | null | undefined, data: string): void {
  if (node && node.getAttribute('d') !== data) node.setAttribute('d', data)
}

export function hideMark(node: HTMLElement, isHidden: boolean): void {
  if (node.hidden !== isHidden) node.hidden = isHidden
}
