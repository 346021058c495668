import type { CanvasElement } from './element'

/** The member to whose outline a container is cut, unless that is hidden. Alone it has nothing to cut and shows itself. */
export const maskOf = ({ mask }: CanvasElement, members: CanvasElement[]): CanvasElement | undefined =>
  members.length > 1 ? members.find(({ id, visible }) => id === mask?.nodeId && visible !== false) : undefined

/** A line encloses nothing that could be seen through it. */
const hasOutline = ({ type, shape, svgPathData, fill }: CanvasElement) =>
  type === 'rectangle' || type === 'circle' || type === 'shape' || !!shape || !!(svgPathData && fill)

/** Which of the elements, the lowest first, the others can be cut to: a shape, or else a picture. */
export function maskAmong(elements: CanvasElement[]): CanvasElement | undefined {
  if (elements.length < 2) return undefined
  return elements.findLast(hasOutline) ?? elements.findLast(({ type }) => type === 'image')
}
