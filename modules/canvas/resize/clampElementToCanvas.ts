import { roundPlace } from '~/modules/canvas/commands/moveElements'
import type { CanvasElement } from '~/shared/drawing/page/element'

const tolerance = 1

type Size = { width: number; height: number }

/**
 * Keeps an element on a page: it moves in, then becomes smaller where it can. What still sticks out is named in the list.
 * Texts keep their height, and what holds others, or is locked, its size.
 */
export function clampElementToCanvas(
  element: CanvasElement,
  page: Size,
  overflowing: string[],
  canShrink = true,
): CanvasElement {
  const { x = 0, y = 0, width = 0, height = 0, childSizing = {} } = element
  const { minWidth = 1, maxWidth = Infinity, minHeight = 1, maxHeight = Infinity } = canShrink ? childSizing : {}
  function within(start: number, size: number, whole: number, least: number, most: number, shrinks: boolean) {
    let [from, length] = [start, Math.min(most, Math.max(least, size))]
    const sticksOut = () => from + length > whole + tolerance
    if (sticksOut()) from = Math.max(0, whole - length)
    if (sticksOut() && shrinks && length > least) length = Math.min(most, Math.max(least, whole - from))
    if (sticksOut()) overflowing.push(element.id)
    return [from < -0.5 * length ? 0 : from, length] as const
  }
  const isText = element.type === 'text'
  const [left, wide] = within(x, width, page.width, minWidth, maxWidth, canShrink)
  const [top, high] = within(y, height, page.height, minHeight, maxHeight, canShrink && !isText)
  if (left === x && top === y && wide === width && high === height) return element
  return { ...element, x: roundPlace(left), y: roundPlace(top), width: roundPlace(wide), height: roundPlace(high) }
}
