export type DockEdge = 'left' | 'right' | 'bottom'

const edges: DockEdge[] = ['left', 'right', 'bottom']

/** So near the lower edge a panel goes there, even where a side is nearer. */
const threshold = 96

/** The edge to which a panel goes that was let go at a place. */
export function chooseDockEdge(
  x: number,
  y: number,
  width: number,
  height: number,
  viewportWidth: number,
  viewportHeight: number,
  allowed: DockEdge[],
): DockEdge {
  const distances = { left: x, right: viewportWidth - (x + width), bottom: viewportHeight - (y + height) }
  if (allowed.includes('bottom') && distances.bottom < threshold) return 'bottom'
  const [nearest = 'right'] = edges
    .filter((edge) => allowed.includes(edge))
    .toSorted((first, second) => distances[first] - distances[second])
  return nearest
}
