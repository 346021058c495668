import type { Box, CanvasElement, ElementType } from '~/shared/drawing/page/element'

export type Handle = 'nw' | 'n' | 'ne' | 'e' | 'se' | 's' | 'sw' | 'w'

const corners: Handle[] = ['nw', 'ne', 'se', 'sw']
const full: Handle[] = ['nw', 'n', 'ne', 'e', 'se', 's', 'sw', 'w']

export type ResizeRules = {
  proportionalByDefault: boolean
  visibleHandles: Handle[]
  minWidth: number
  minHeight: number
  maintainFontOnResize: boolean
  forceSquare: boolean
}

const usual: ResizeRules = {
  proportionalByDefault: false,
  visibleHandles: full,
  minWidth: 20,
  minHeight: 20,
  maintainFontOnResize: false,
  forceSquare: false,
}

const ownRules: Partial<Record<ElementType, Partial<ResizeRules>>> = {
  text: { maintainFontOnResize: true },
  qrcode: { proportionalByDefault: true, visibleHandles: corners, minWidth: 1, minHeight: 1 },
  'svg-path': { minWidth: 1, minHeight: 1 },
  stamp: { proportionalByDefault: true, visibleHandles: corners },
  circle: { proportionalByDefault: true, visibleHandles: corners, forceSquare: true },
}

export const resizeRulesForType = (type: ElementType): ResizeRules => ({ ...usual, ...ownRules[type] })

/** An ellipse that is no circle is resized like any other shape. */
export function resizeRulesOf({ type, width = 0, height = 0 }: CanvasElement): ResizeRules {
  const rules = resizeRulesForType(type)
  return rules.forceSquare && Math.abs(width - height) >= 1 ? usual : rules
}

/** Where a handle lies on a box, in shares of its width and height. */
export function handlePlace(handle: Handle): { x: number; y: number } {
  const share = (before: string, after: string) => (handle.includes(before) ? 0 : handle.includes(after) ? 1 : 0.5)
  return { x: share('w', 'e'), y: share('n', 's') }
}

/** Each edge that the handle moves goes with the pointer. */
export function freeResize(handle: Handle, dx: number, dy: number, start: Box): Box {
  const { x, y, width, height } = start
  const wide = handle.includes('w') ? width - dx : handle.includes('e') ? width + dx : width
  const high = handle.includes('n') ? height - dy : handle.includes('s') ? height + dy : height
  return {
    x: handle.includes('w') ? x + width - wide : x,
    y: handle.includes('n') ? y + height - high : y,
    width: wide,
    height: high,
  }
}

/** Keeps the proportions; at a corner the larger movement decides. The opposite corner or edge stays. */
export function proportionalResize(
  handle: Handle,
  dx: number,
  dy: number,
  start: Box,
  aspectRatio: number,
  forceSquare = false,
): Box {
  const ratio = forceSquare ? 1 : aspectRatio
  const { x, y, width, height } = start
  if (handle === 'n' || handle === 's') {
    const high = handle === 's' ? height + dy : height - dy
    return { x, y: handle === 'n' ? y + dy : y, width: high * ratio, height: high }
  }
  const isWest = handle.includes('w')
  const isNorth = handle.includes('n')
  const isSide = handle === 'e' || handle === 'w'
  const byWidth = isSide || Math.abs(dx) > Math.abs(dy)
  const growth = byWidth ? (isWest ? -dx : dx) : (isNorth ? -dy : dy) * ratio
  const wide = width + growth
  const high = wide / ratio
  return { x: isWest ? x + (width - wide) : x, y: isNorth ? y + (height - high) : y, width: wide, height: high }
}
