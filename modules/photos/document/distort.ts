/*
 * Turns a layer into a free quadrilateral by moving single corners, and takes that back. Both
 * commands go through `changeChosen`, so locked layers stay untouched and groups are settled
 * afterwards. While a layer has `warpCorners`, its `bounds` are the box around them, and
 * `preWarpBounds` holds the box from before the first move, which `straighten` restores.
 */
import { boxAround } from '~/modules/photos/model/layerTree'
import type { PhotoContent, PhotoLayer } from '~/modules/photos/model/photoLayer'
import { turnedCorners } from '~/modules/photos/model/turned'
import { text } from '~/packages/core/text'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { changeChosen, type LayerChange } from './layerCommands'

export const canDistort = ({ children, type }: PhotoLayer): boolean => !children && type !== 'adjustment-layer'

const around = (corners: [number, number][]) => boxAround(corners.map(([x, y]) => ({ x, y, width: 0, height: 0 })))

/** Puts one corner of a layer elsewhere, and leaves the others where they are. */
export const moveCorner = (content: PhotoContent, id: string, corner: number, { x, y }: Point): LayerChange =>
  changeChosen(content, new Set([id]), text('photos:step.distort', 'Distort'), (layer) => {
    if (!canDistort(layer)) return layer
    // The default counts only for the first move; later moves carry the stored box on, so repeated
    // dragging doesn't overwrite it.
    const { bounds, rotation, preWarpBounds = bounds } = layer
    const before = layer.warpCorners ?? turnedCorners(bounds, rotation)
    const warpCorners = before.map((one, at): [number, number] => (at === corner ? [x, y] : one))
    return { ...layer, warpCorners, preWarpBounds, bounds: around(warpCorners) }
  })

/** Pulls the corners back: the layer is as it was before. */
export const straighten = (content: PhotoContent, id: string): LayerChange =>
  changeChosen(content, new Set([id]), text('photos:step.straighten', 'Remove distortion'), (layer) => {
    const { warpCorners, preWarpBounds, bounds } = layer
    if (!warpCorners) return layer
    return { ...layer, bounds: preWarpBounds ?? bounds, warpCorners: undefined, preWarpBounds: undefined }
  })
