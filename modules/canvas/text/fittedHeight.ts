import type { CanvasElement } from '~/modules/create/services/page/element'
import { measureText } from './measureText'

/** Smaller differences come from rounding. */
const tolerance = 2

/** The height that the lines of a text take, as the browser lays them out; nothing where the box fits or is fixed. */
export function fittedHeight(element: CanvasElement | undefined, box: Element | undefined): number | undefined {
  if (element?.type !== 'text' || element.autoHeight === false) return undefined
  const height = box?.querySelector<HTMLElement>('[data-rich-text-root]')?.offsetHeight ?? measureText(element)
  return height && Math.abs(height - (element.height ?? 0)) > tolerance ? height : undefined
}
