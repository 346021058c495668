/*
 * Paints what a layer holds itself, one kind only: text goes before shape or path, then a
 * patterned picture, then a plain one. A layer with none of these paints nothing. For a layer with
 * corners drawn apart, flatten gives an upright, scaled copy and the canvas size it needs. That
 * copy can go through drawOwn like any other layer, and the returned margin is of the kind
 * drawImageOnQuad takes.
 */
import { rgbaOf, hexOf } from '~/modules/photos/model/layerColors'
import type { PhotoLayer, Rgb } from '~/modules/photos/model/photoLayer'
import type { Picture } from '~/modules/photos/pixels/pictureWork'
import { drawPattern } from '~/modules/photos/patterns/drawPattern'
import { drawTextLayer } from '~/modules/photos/text/drawText'
import { drawPicture } from './drawPicture'
import { ownMargin, strokeOfPath } from './layerPaintBounds'
import { warpedLayerSize } from './drawImageOnQuad'
import { outlineOf } from './outlineOf'
import { type Corner, perspectiveOf } from './perspective'
import { layerScaler } from './scaleLayers'

const paint = (color: Rgb, opacity?: number) => rgbaOf(hexOf(color) ?? undefined, opacity)

/** Fills and strokes a shape or a path. */
export function drawPathLayer(context: CanvasRenderingContext2D, layer: PhotoLayer): void {
  const { shapeData, pathData } = layer
  const { fillColor = null, strokeColor = null } = pathData ?? shapeData ?? {}
  const width = pathData ? strokeOfPath(layer) : (shapeData?.strokeWidth ?? 0)
  const outline = outlineOf(layer)
  if (fillColor) {
    context.fillStyle = paint(fillColor, pathData?.fillOpacity)
    context.fill(outline, pathData?.fillRule ?? 'nonzero')
  }
  if (!strokeColor || width <= 0) return
  const { cap = 'round', join = 'round', dash = [] } = pathData?.line ?? {}
  // A path's dashes grow with its line: a strokeWidth of 2 drawn 6 wide turns [4, 2] into [12, 6].
  // Without a strokeWidth the factor is 1, and the return above keeps width from being 0 here.
  const stretch = width / (pathData?.strokeWidth || width)
  context.save()
  context.strokeStyle = paint(strokeColor, pathData?.strokeOpacity)
  context.lineWidth = width
  context.lineCap = cap
  context.lineJoin = join
  context.setLineDash(dash.map((length) => length * stretch))
  context.stroke(outline)
  context.restore()
}

/** What a layer shows by itself, before masks and effects. */
export function drawOwn(context: CanvasRenderingContext2D, layer: PhotoLayer, picture: Picture | undefined): void {
  if (layer.textData) drawTextLayer(context, layer)
  else if (layer.shapeData || layer.pathData) drawPathLayer(context, layer)
  else if (picture && layer.pattern) drawPattern(context, layer, picture)
  else if (picture) drawPicture(context, layer, picture)
}

const mostPixels = 4096 * 4096

/** How much larger a flat picture is seen where it is nearest, in steps, so that it is not drawn anew as corners move. */
function scaleSeen(corners: Corner[], { width, height }: { width: number; height: number }): number {
  const { place } = perspectiveOf(corners)
  const little = 0.02
  // At each corner, a step of 0.02 inward along both sides is measured where it lands, then
  // divided by its length in the flat picture. A result of 2 means that the picture is seen twice
  // as large there.
  const sizes = [0, 1].flatMap((u) =>
    [0, 1].flatMap((v) => {
      const from = place(u, v)
      const [beside, below] = [place(Math.abs(u - little), v), place(u, Math.abs(v - little))]
      return [
        Math.hypot(beside.x - from.x, beside.y - from.y) / (little * width),
        Math.hypot(below.x - from.x, below.y - from.y) / (little * height),
      ]
    }),
  )
  // Rounds up to a power of two, but lets about 7% pass first: 1.05 stays at 1, while 1.5 becomes
  // 2.
  const step = 2 ** Math.ceil(Math.log2(Math.max(...sizes)) - 0.1)
  // The square root keeps the area near mostPixels: 8192 by 8192 allows 0.5 at most. The floor of
  // 0.25 is applied last and wins.
  return Math.max(0.25, Math.min(4, step, Math.sqrt(mostPixels / (width * height))))
}

/** A layer whose corners were drawn apart, as it is before, with room for what reaches out of its box. */
export function flatten(layer: PhotoLayer, corners: Corner[]) {
  const { preWarpBounds } = layer
  const size = preWarpBounds
    ? { width: Math.max(1, preWarpBounds.width), height: Math.max(1, preWarpBounds.height) }
    : warpedLayerSize(corners)
  const scale = scaleSeen(corners, size)
  const bounds = { x: 0, y: 0, ...size }
  // Rotation and corners are dropped because the copy must stand upright in its canvas;
  // drawPicture, for one, would turn it again.
  const [flat = layer] = layerScaler({ scale, x: 0, y: 0 })([
    { ...layer, bounds, rotation: 0, warpCorners: undefined, preWarpBounds: undefined },
  ])
  const margin = Math.ceil(ownMargin(flat))
  const [width, height] = [Math.max(1, Math.round(flat.bounds.width)), Math.max(1, Math.round(flat.bounds.height))]
  return {
    layer: { ...flat, bounds: { x: margin, y: margin, width, height } },
    width: width + 2 * margin,
    height: height + 2 * margin,
    margin,
  }
}
