import { rgbaOf, hexOf } from '~/modules/photos/model/layerColors'
import type { PhotoLayer, Rgb } from '~/modules/photos/model/photoLayer'
import type { Picture } from '~/modules/photos/pixels/pictureWork'
import { drawTextLayer } from '~/modules/photos/text/drawText'
import { drawPicture } from './drawPicture'
import { ownMargin, strokeOfPath } from './layerPaintBounds'
import { type Corner, placeOnQuad, warpedLayerSize } from './drawImageOnQuad'
import { outlineOf } from './outlineOf'

const paint = (color: Rgb) => rgbaOf(hexOf(color) ?? undefined)

/** Fills and strokes a shape or a path. */
export function drawPathLayer(context: CanvasRenderingContext2D, layer: PhotoLayer): void {
  const { shapeData, pathData } = layer
  const { fillColor = null, strokeColor = null } = pathData ?? shapeData ?? {}
  const width = pathData ? strokeOfPath(layer) : (shapeData?.strokeWidth ?? 0)
  const outline = outlineOf(layer)
  if (fillColor) {
    context.fillStyle = paint(fillColor)
    context.fill(outline, pathData?.fillRule ?? 'nonzero')
  }
  if (!strokeColor || width <= 0) return
  context.strokeStyle = paint(strokeColor)
  context.lineWidth = width
  context.lineJoin = context.lineCap = 'round'
  context.stroke(outline)
}

/** What a layer shows by itself, before masks and effects. */
export function drawOwn(context: CanvasRenderingContext2D, layer: PhotoLayer, picture: Picture | undefined): void {
  if (layer.textData) drawTextLayer(context, layer)
  else if (layer.shapeData || layer.pathData) drawPathLayer(context, layer)
  else if (picture) drawPicture(context, layer, picture)
}

/** A layer whose corners were drawn apart, as it is before, and the corners on which the picture of it then lies. */
export function flatten(layer: PhotoLayer, corners: Corner[]) {
  const { preWarpBounds } = layer
  const size = preWarpBounds
    ? { width: Math.max(1, Math.round(preWarpBounds.width)), height: Math.max(1, Math.round(preWarpBounds.height)) }
    : warpedLayerSize(corners)
  const flat: PhotoLayer = { ...layer, bounds: { x: 0, y: 0, ...size }, rotation: 0, warpCorners: undefined }
  const margin = Math.ceil(ownMargin(flat))
  const [aside, down] = [margin / size.width, margin / size.height]
  const places: [number, number][] = [
    [-aside, -down],
    [1 + aside, -down],
    [1 + aside, 1 + down],
    [-aside, 1 + down],
  ]
  return {
    layer: { ...flat, bounds: { x: margin, y: margin, ...size } },
    width: size.width + 2 * margin,
    height: size.height + 2 * margin,
    corners: places.map(([u, v]): Corner => {
      const { x, y } = placeOnQuad(corners, u, v)
      return [x, y]
    }),
  }
}
