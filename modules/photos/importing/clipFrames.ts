import { boxAround } from '~/modules/photos/model/layerTree'
import { newLayer, type PathData, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import { turnedBox } from '~/modules/photos/compositor/layerPaintBounds'
import { placedPath } from '~/modules/photos/paths/layerPaths'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { drawnBounds, isAxisAlignedRectPath } from '~/shared/drawing/vectors/paths/pathBoxes'

/** What something is cut to, in pixels of the photo. */
export type ClipRegion = Pick<PathData, 'commands' | 'fillRule'>

const reaches = (outer: Box, inner: Box) =>
  outer.x <= inner.x + 0.5 &&
  outer.y <= inner.y + 0.5 &&
  outer.x + outer.width >= inner.x + inner.width - 0.5 &&
  outer.y + outer.height >= inner.y + inner.height - 0.5

/** Whether all of a box is seen in any case. */
const isWholeIn = ({ commands }: ClipRegion, box: Box): boolean => {
  const bounds = drawnBounds(commands)
  return bounds !== undefined && isAxisAlignedRectPath(commands) && reaches(bounds, box)
}

/** Puts a layer into a frame that shows only what lies in the region. */
export function buildMaskFrame(region: ClipRegion, name: string, content: PhotoLayer[]): PhotoLayer {
  const white: [number, number, number] = [255, 255, 255]
  const look = { fillRule: region.fillRule, fillColor: white, strokeColor: null, strokeWidth: 0 }
  const { bounds, pathData } = placedPath(region.commands, look)
  return newLayer(name, bounds, { type: 'path', isMaskFrame: true, pathData, children: content })
}

/** A layer in all regions that cut something off it, each within the one before. */
export function clipped(layer: PhotoLayer, regions: ClipRegion[], name: string): PhotoLayer {
  const { bounds, rotation, pathData } = layer
  const half = (pathData?.strokeColor ? (pathData.strokeWidth ?? 0) : 0) / 2
  const seen = boxAround([turnedBox(bounds, rotation)])
  const box = { x: seen.x - half, y: seen.y - half, width: seen.width + 2 * half, height: seen.height + 2 * half }
  return regions
    .filter((region) => !isWholeIn(region, box))
    .toReversed()
    .reduce((inner, region) => buildMaskFrame(region, name, [inner]), layer)
}
