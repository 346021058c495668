import type { CanvasElement } from '~/shared/drawing/page/element'

/** What every outline of an element shares. */
export function strokeAttributes(element: CanvasElement) {
  const { strokeDashArray: dashes, strokeDashOffset = 0, strokeCap = 'butt', strokeJoin = 'miter' } = element
  return {
    strokeDasharray: dashes?.length ? dashes.join(' ') : undefined,
    strokeDashoffset: strokeDashOffset,
    strokeLinecap: strokeCap,
    strokeLinejoin: strokeJoin,
  }
}

/** Percent to fraction; nothing stays nothing. */
export const fraction = (percent: number | undefined): number | undefined =>
  percent === undefined ? undefined : percent / 100
