import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'

/** One colour for whatever is chosen: that of the paper, the area, the line or the letters. */
export function recolored({ type }: CanvasElement, color: string): ElementPatch {
  if (type === 'sticky') return { stickyColor: color, fill: color }
  if (type === 'connector') return { stroke: color }
  return { fill: color }
}

export const colorOf = ({ type, stickyColor, stroke, fill }: CanvasElement): unknown =>
  type === 'sticky' ? (stickyColor ?? fill) : type === 'connector' ? stroke : fill
