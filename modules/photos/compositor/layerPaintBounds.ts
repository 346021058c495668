import { boxAround } from '~/modules/photos/model/layerTree'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { textMargin } from '~/modules/photos/text/drawText'
import type { Box } from '~/shared/drawing/vectors/geometry'

/** The line of a path is stretched with it. */
export function strokeOfPath({ pathData, bounds }: PhotoLayer): number {
  if (!pathData) return 0
  const { sourceWidth, sourceHeight, strokeWidth = 0 } = pathData
  const stretch = Math.max(bounds.width / Math.max(1, sourceWidth), bounds.height / Math.max(1, sourceHeight))
  return strokeWidth > 0 ? Math.max(0.5, strokeWidth * stretch) : 0
}

/** How far a blur reaches, for each pixel of its radius. */
const reach = 3

const blursOf = ({ effects }: PhotoLayer) =>
  [effects?.spotBlurs ?? effects?.spotBlur, effects?.linearBlurs ?? effects?.linearBlur]
    .flat()
    .filter((blur) => blur?.enabled)

/** How far letters and lines reach out of a layer's box. */
export function ownMargin(layer: PhotoLayer): number {
  const { shapeData, pathData, textData } = layer
  if (textData) return textMargin(layer)
  return shapeData?.strokeColor ? shapeData.strokeWidth / 2 : pathData?.strokeColor ? strokeOfPath(layer) / 2 : 0
}

/** How far effects paint around a layer. */
export function effectMargin(layer: PhotoLayer): number {
  const { blur, shadow, stroke } = layer.effects ?? {}
  const margins = blursOf(layer).map((one) => (one?.blurStrength ?? 0) * reach)
  if (blur?.enabled) margins.push(blur.radius * reach)
  if (shadow?.enabled) {
    const offset = Math.max(Math.abs(shadow.offsetX), Math.abs(shadow.offsetY))
    margins.push(offset + shadow.blur * reach + Math.max(0, shadow.spread ?? 0))
  }
  if (stroke?.enabled && stroke.width > 0 && stroke.position !== 'inside')
    margins.push(stroke.position === 'outside' ? stroke.width : stroke.width / 2)
  return Math.max(0, ...margins)
}

const grow = ({ x, y, width, height }: Box, by: number): Box => ({
  x: x - by,
  y: y - by,
  width: width + 2 * by,
  height: height + 2 * by,
})

export function turnedBox({ x, y, width, height }: Box, degrees = 0): Box {
  if (!degrees) return { x, y, width, height }
  const angle = (degrees * Math.PI) / 180
  const [cos, sin] = [Math.abs(Math.cos(angle)), Math.abs(Math.sin(angle))]
  const [wide, high] = [width * cos + height * sin, width * sin + height * cos]
  return { x: x + (width - wide) / 2, y: y + (height - high) / 2, width: wide, height: high }
}

/** The part of the photo that a layer paints on; nothing where it may be all of it. */
export function layerPaintBounds(layer: PhotoLayer): Box | undefined {
  if (layer.type === 'adjustment-layer') return undefined
  const margin = effectMargin(layer) + ownMargin(layer)
  const boxes = layer.children?.length ? [] : [grow(turnedBox(layer.bounds, layer.rotation), margin)]
  if (layer.warpCorners?.length) {
    const corners = layer.warpCorners.map(([x, y]) => ({ x, y, width: 0, height: 0 }))
    boxes.push(grow(boxAround(corners), margin))
  }
  for (const child of layer.children ?? []) {
    const box = layerPaintBounds(child)
    if (!box) return undefined
    boxes.push(grow(box, margin))
  }
  return boxAround(boxes)
}

/** What two boxes have in common, out to whole pixels; nothing where they don't meet. */
export function commonPixels(one: Box, other: Box): Box | undefined {
  const x = Math.floor(Math.max(one.x, other.x))
  const y = Math.floor(Math.max(one.y, other.y))
  const width = Math.ceil(Math.min(one.x + one.width, other.x + other.width)) - x
  const height = Math.ceil(Math.min(one.y + one.height, other.y + other.height)) - y
  return width > 0 && height > 0 ? { x, y, width, height } : undefined
}
