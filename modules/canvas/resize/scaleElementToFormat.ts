import { roundPlace } from '~/modules/canvas/commands/moveElements'
import { scaledFields } from '~/shared/drawing/settling/scaledFields'
import { scaledText } from '~/shared/drawing/elements/text/scaledText'
import type { CanvasElement, ElementPatch, Shadow } from '~/shared/drawing/page/element'

/** Smaller letters are not read, unless they were small before. */
const smallestFont = 8
const largestFont = 800

/** Lengths that have no direction of their own. */
const lengths = [
  ...(['strokeWidth', 'strokeDashOffset', 'softEdges', 'textBoxPadding', 'listIndent', 'listGap'] as const),
  ...(['borderRadius', 'borderRadiusTopLeft', 'borderRadiusTopRight', 'highlightPadding'] as const),
  ...(['borderRadiusBottomRight', 'borderRadiusBottomLeft', 'highlightRadius'] as const),
]

const shadowLengths = ['offsetX', 'offsetY', 'blur', 'spread'] as const
const layoutLengths = [
  ...(['paddingTop', 'paddingRight', 'paddingBottom', 'paddingLeft', 'itemSpacing', 'lineSpacing'] as const),
]
const childLengths = ['minWidth', 'maxWidth', 'minHeight', 'maxHeight'] as const
const tableLengths = ['cellPadding', 'cellPaddingBlock'] as const

function scaled<Record extends object, Field extends keyof Record>(
  record: Record,
  fields: readonly Field[],
  factor: number,
): Record {
  const next = { ...record }
  for (const field of fields) {
    const value = record[field]
    if (typeof value === 'number') Object.assign(next, { [field]: roundPlace(value * factor) })
  }
  return next
}

function scaledLetters(element: CanvasElement, factor: number): ElementPatch {
  const { fontSize } = element
  if (!fontSize) return {}
  const wanted = Math.max(Math.min(smallestFont, fontSize), Math.min(largestFont, fontSize * factor))
  return scaledText(element, wanted / fontSize)
}

/** An element on a page of another size. What has no direction, such as letters and lines, follows the smaller factor. */
export function scaleElementToFormat(element: CanvasElement, scaleX: number, scaleY: number): CanvasElement {
  if (scaleX === 1 && scaleY === 1) return element
  const factor = Math.min(scaleX, scaleY)
  const { x = 0, y = 0, width = 0, height = 0 } = element
  const { shadow, shadows, autoLayout, childSizing, tableConfig, strokeDashArray } = element
  const withShadow = (one: Shadow) => scaled(one, shadowLengths, factor)
  return {
    ...scaled(element, lengths, factor),
    ...scaledFields(element, scaleX, scaleY),
    ...scaledLetters(element, factor),
    ...(shadow && { shadow: withShadow(shadow) }),
    ...(shadows && { shadows: shadows.map(withShadow) }),
    ...(autoLayout && { autoLayout: scaled(autoLayout, layoutLengths, factor) }),
    ...(childSizing && { childSizing: scaled(childSizing, childLengths, factor) }),
    ...(tableConfig && { tableConfig: scaled(tableConfig, tableLengths, factor) }),
    ...(strokeDashArray && { strokeDashArray: strokeDashArray.map((length) => length * factor) }),
    x: roundPlace(x * scaleX),
    y: roundPlace(y * scaleY),
    width: Math.max(1, roundPlace(width * scaleX)),
    height: Math.max(1, roundPlace(height * scaleY)),
  }
}
