import { flattenLayers, moveLayer } from '~/modules/photos/model/layerTree'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import type { Point } from '~/shared/drawing/vectors/geometry'

const hasParts = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null

/** Places that were worked out on two ways differ a little. */
function isAlike(one: unknown, other: unknown): boolean {
  if (Object.is(one, other)) return true
  if (typeof one === 'number' && typeof other === 'number') return Math.abs(one - other) < 0.01
  if (!hasParts(one) || !hasParts(other)) return false
  const names = new Set([...Object.keys(one), ...Object.keys(other)])
  return [...names].every((name) => isAlike(one[name], other[name]))
}

/** A mask that lies on the photo stays where it is. */
const isHeldByMask = ({ psdMaskSrc, psdLayerMask }: PhotoLayer) =>
  psdMaskSrc !== undefined || (psdLayerMask?.enabled && !psdLayerMask.isOnLayer && !psdLayerMask.bounds)

/** How far a layer was moved with all that lies in it; undefined where anything else of it has changed. */
export function layerMove(before: PhotoLayer, after: PhotoLayer): Point | undefined {
  const by = { x: after.bounds.x - before.bounds.x, y: after.bounds.y - before.bounds.y }
  const isMoved = isAlike(moveLayer(before, by.x, by.y), after) && !flattenLayers([after]).some(isHeldByMask)
  return isMoved ? by : undefined
}
