/**
 * Scales and shifts path segments by looking at the name of each field, so that one function
 * serves lines, curves and arcs alike. Two sets tell the horizontal coordinates from the vertical
 * ones, and the result is a new list that leaves the given segments untouched.
 */
export type PathSegment =
  | { type: 'M' | 'L'; x: number; y: number }
  | { type: 'C'; x1: number; y1: number; x2: number; y2: number; x: number; y: number }
  | { type: 'Q'; x1: number; y1: number; x: number; y: number }
  | { type: 'A'; rx: number; ry: number; rotation: number; largeArc: boolean; sweep: boolean; x: number; y: number }
  | { type: 'Z' }

const horizontal = new Set(['x', 'x1', 'x2'])
const vertical = new Set(['y', 'y1', 'y2'])

/** Scales the points of parsed path segments, then moves them. */
export function transformPathSegments(
  segments: PathSegment[],
  offsetX: number,
  offsetY: number,
  scaleX = 1,
  scaleY = 1,
): PathSegment[] {
  const place = (field: string, value: unknown) => {
    if (typeof value !== 'number') return value
    // Scaling comes before the offset, which is therefore not scaled itself: an x of 10 with scale
    // 2 and offset 5 lands at 25.
    if (horizontal.has(field)) return value * scaleX + offsetX
    if (vertical.has(field)) return value * scaleY + offsetY
    // Radii are lengths and not places, so they are scaled but never shifted.
    if (field === 'rx') return value * scaleX
    return field === 'ry' ? value * scaleY : value
  }
  // A closing segment has no coordinates and is passed on as the same object.
  return segments.map((segment) =>
    'x' in segment
      ? {
          ...segment,
          ...Object.fromEntries(Object.entries(segment).map(([field, value]) => [field, place(field, value)])),
        }
      : segment,
  )
}
