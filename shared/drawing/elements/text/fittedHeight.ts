import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { curveLength } from '~/shared/drawing/elements/text/fittedText'
import { measureLine, measureText } from '~/shared/drawing/elements/text/measureText'

/** Smaller differences come from rounding. */
const tolerance = 2
/** Beside the longest line, so that it never breaks for a fraction of a pixel. */
const besideLine = 4

/** The height that the lines of a text take, as the browser lays them out; nothing where the box fits or is fixed. */
export function fittedHeight(element: CanvasElement | undefined, box: Element | undefined): number | undefined {
  if (element?.type !== 'text' || element.autoHeight === false || element.textPath) return undefined
  const height = box?.querySelector<HTMLElement>('[data-rich-text-root]')?.offsetHeight ?? measureText(element)
  return height && Math.abs(height - (element.height ?? 0)) > tolerance ? height : undefined
}

/** How much of what a text becomes wider lies before it: it keeps the side by which it is aligned. */
export const shareBefore = ({ textAlign }: CanvasElement): number =>
  textAlign === 'right' ? 1 : textAlign === 'center' ? 0.5 : 0

/** The width of the longest line, for a text that is as wide as its words; it keeps the side by which it is aligned. */
function fittedWidth(element: CanvasElement, box: Element | undefined): ElementPatch {
  const root = box?.querySelector<HTMLElement>('[data-rich-text-root]')
  if (element.textResize !== 'auto-width' || !root) return {}
  // In pixels of the page, however near it is seen and however it is turned.
  const { style } = root
  const before = style.width
  style.width = 'max-content'
  const width = Math.max(2, root.offsetWidth + besideLine)
  style.width = before
  const { width: old = 0, x = 0 } = element
  if (Math.abs(width - old) <= 1) return {}
  const share = shareBefore(element)
  return { width, ...(share && { x: x + (old - width) * share }) }
}

type Page = { width: number; height: number; isEndless?: boolean }

/** Where something that grows around its middle begins: on the page, if it was there and still has room on it. */
function growingFrom(start: number, before: number, after: number, page: number | undefined): number {
  const next = start - (after - before) / 2
  const mayLeave = page === undefined || after > page || start < 0 || start + before > page
  return Math.round(mayLeave ? next : Math.min(Math.max(next, 0), page - after))
}

/** A curve grows around its middle until its words have room. One that was drawn by hand stays as it is. */
function longerCurve(element: CanvasElement, page: Page | undefined): ElementPatch {
  const { textPath, text, width = 0, height = 0, x = 0, y = 0, parentId } = element
  if (textPath === 'custom' || !text?.trim()) return {}
  const [needed, room] = [measureLine(element), curveLength(element)]
  if (!room || needed <= room) return {}
  const [wide, high] = [width, height].map((side) => Math.ceil((side * needed) / room)) as [number, number]
  const edges = parentId || page?.isEndless ? undefined : page
  return {
    width: wide,
    height: high,
    x: growingFrom(x, width, wide, edges?.width),
    y: growingFrom(y, height, high, edges?.height),
  }
}

/**
 * What the box of a text has to become after a change of its words. It is always as high as its lines; who may write in it
 * need not be allowed to make it wider.
 */
export function fittedSize(
  element: CanvasElement,
  box: Element | undefined,
  mayWiden: boolean,
  page?: Page,
): ElementPatch {
  if (element.textPath) return mayWiden ? longerCurve(element, page) : {}
  const height = fittedHeight(element, box)
  return { ...(mayWiden && fittedWidth(element, box)), ...(height !== undefined && { height }) }
}
