import type { CanvasElement } from '~/modules/create/services/page/element'

/** Smaller differences come from rounding. */
const tolerance = 2

/** The height that the lines of a text take, as the browser lays them out; nothing where the box fits or is fixed. */
export function fittedHeight(element: CanvasElement | undefined, box: Element | undefined): number | undefined {
  const lines = box?.querySelector<HTMLElement>('[data-rich-text-root]')
  if (element?.type !== 'text' || element.autoHeight === false || !lines) return undefined
  const height = lines.offsetHeight
  return Math.abs(height - (element.height ?? 0)) > tolerance ? height : undefined
}
