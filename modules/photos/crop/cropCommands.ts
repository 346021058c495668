import { cornersBeside } from '~/modules/photos/compositor/perspective'
import { changeChosen, type LayerChange } from '~/modules/photos/document/layerCommands'
import { boxOfQuad } from '~/modules/photos/fitting/quads'
import { boxAround, findLayer, moveLayer, replaceLayers } from '~/modules/photos/model/layerTree'
import type { PhotoContent, PhotoLayer } from '~/modules/photos/model/photoLayer'
import { inTurnedFrame, middleOf } from '~/modules/photos/model/turned'
import { text } from '~/packages/core/text'
import type { Box } from '~/shared/drawing/vectors/geometry'
import type { CropState } from './cropFrame'

const all: Box = { x: 0, y: 0, width: 1, height: 1 }
const label = text('photos:step.crop', 'Crop')

/** The part of a picture that fills one box, if another part fills the present one. */
const cropFor = ({ bounds, srcCrop = all }: PhotoLayer, box: Box): Box => ({
  x: srcCrop.x + ((box.x - bounds.x) / bounds.width) * srcCrop.width,
  y: srcCrop.y + ((box.y - bounds.y) / bounds.height) * srcCrop.height,
  width: (box.width / bounds.width) * srcCrop.width,
  height: (box.height / bounds.height) * srcCrop.height,
})

/** Shows another part of a layer's picture. Both boxes lie in the frame of the layer as it is. */
function showPart(layer: PhotoLayer, box: Box, original?: Box): PhotoLayer {
  const { warpCorners, preWarpBounds: flat = layer.bounds } = layer
  if (warpCorners) {
    const corners = cornersBeside(warpCorners, flat, box)
    return {
      ...layer,
      warpCorners: corners,
      preWarpBounds: box,
      bounds: boxAround(corners.map(([x, y]) => ({ x, y, width: 0, height: 0 }))),
      srcCrop: cropFor({ ...layer, bounds: flat }, box),
      originalBounds: original,
    }
  }
  const bounds = inTurnedFrame(layer.bounds, box, layer.rotation)
  const [dx, dy] = [bounds.x - box.x, bounds.y - box.y]
  return {
    ...layer,
    bounds,
    srcCrop: cropFor(layer, box),
    originalBounds: original && { ...original, x: original.x + dx, y: original.y + dy },
  }
}

/** Only pictures have more than they show. */
export const canCropLayer = ({ type, src, children, warpCorners }: PhotoLayer): boolean =>
  type === 'raster-layer' && Boolean(src) && !children && !warpCorners

/** Moves all layers and cuts none of them. */
export function crop(
  content: PhotoContent,
  { cropTarget, layerId, x, y, width, height }: CropState,
): LayerChange | null {
  if (cropTarget === 'layer') {
    const layer = findLayer(content.layers, layerId)
    const { bounds } = layer ?? {}
    if (!layer || !bounds) return null
    const isSame = bounds.x === x && bounds.y === y && bounds.width === width && bounds.height === height
    if (isSame) return null
    return changeChosen(content, new Set([layer.id]), label, (one) =>
      showPart(one, { x, y, width, height }, one.originalBounds ?? one.bounds),
    )
  }
  if (x === 0 && y === 0 && width === content.width && height === content.height) return null
  const page = { x: 0, y: 0, width: content.width, height: content.height }
  // Masks over all of the photo stay where they hide something.
  const held = replaceLayers(content.layers, (layer) =>
    layer.psdLayerMask && !layer.psdLayerMask.isOnLayer && !layer.psdLayerMask.bounds
      ? { ...layer, psdLayerMask: { ...layer.psdLayerMask, bounds: page } }
      : layer,
  )
  return { label, width, height, layers: held.map((layer) => moveLayer(layer, -x, -y)) }
}

/** A layer with all that it showed before it was cropped. */
export const uncropped = (layer: PhotoLayer): PhotoLayer =>
  layer.originalBounds ? showPart(layer, layer.originalBounds) : layer

/** A design that was laid anew, cropped as it was before: the crop goes with the design. */
export function croppedAs(before: PhotoLayer, after: PhotoLayer): PhotoLayer {
  const { srcCrop, originalBounds } = before
  if (!srcCrop || !originalBounds || !before.fitted || !after.fitted) return after
  const [from, to] = [boxOfQuad(before.fitted.corners), boxOfQuad(after.fitted.corners)]
  /** Where a share of the former picture lies in the new one, which may be cut off at the edge of the photo. */
  const across = (share: number) => Math.min(1, Math.max(0, to.x + ((share - from.x) / from.width) * to.width))
  const down = (share: number) => Math.min(1, Math.max(0, to.y + ((share - from.y) / from.height) * to.height))
  const [left, right] = [across(srcCrop.x), across(srcCrop.x + srcCrop.width)]
  const [top, bottom] = [down(srcCrop.y), down(srcCrop.y + srcCrop.height)]
  const { x, y, width, height } = after.bounds
  const part = {
    x: x + left * width,
    y: y + top * height,
    width: (right - left) * width,
    height: (bottom - top) * height,
  }
  return part.width < 1 || part.height < 1 ? after : showPart(after, part, after.bounds)
}

/** Brings back all that a layer showed before it was cropped. */
export const resetCrop = (content: PhotoContent, id: string): LayerChange =>
  changeChosen(content, new Set([id]), text('photos:step.resetCrop', 'Reset crop'), uncropped)

/** The frame with which a crop begins. */
export function beginCrop({ width, height }: PhotoContent, layer?: PhotoLayer): CropState {
  const page = { docWidth: width, docHeight: height }
  if (!layer) return { x: 0, y: 0, width, height, cropTarget: 'document', ...page }
  return { ...layer.bounds, cropTarget: 'layer', layerId: layer.id, layerBounds: layer.bounds, ...page }
}

/** About which a frame is turned on the stage. */
export const cropTurn = (content: PhotoContent, { layerId }: CropState) => {
  const layer = findLayer(content.layers, layerId)
  return { degrees: layer?.rotation ?? 0, about: middleOf(layer?.bounds ?? { x: 0, y: 0, width: 0, height: 0 }) }
}
