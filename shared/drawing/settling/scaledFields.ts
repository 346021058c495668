import type { CanvasElement, ElementPatch, Point } from '~/shared/drawing/page/element'
import { placePathData } from '~/shared/drawing/vectors/paths/pathData'
import { placeNode } from '~/shared/drawing/vectors/paths/pathNodes'

/** What lies in an element's own space grows with its box. */
export function scaledFields(element: CanvasElement, scaleX: number, scaleY: number): ElementPatch {
  const { imageCrop: crop, svgPathData, svgViewBox, pathNodes, fill, clipPath, clipPathImageOffset: offset } = element
  const point = ({ x, y }: Point) => ({ x: x * scaleX, y: y * scaleY })
  const { textPathData, connectorPoints } = element
  const patch: ElementPatch = {}
  if (crop?.usePixelOffset) {
    const { offsetXPx = 0, offsetYPx = 0 } = crop
    patch.imageCrop = { ...crop, offsetXPx: offsetXPx * scaleX, offsetYPx: offsetYPx * scaleY }
  }
  if (svgPathData && !svgViewBox) patch.svgPathData = placePathData(svgPathData, scaleX, scaleY)
  if (connectorPoints) patch.connectorPoints = connectorPoints.map(point)
  if (textPathData) patch.textPathData = placePathData(textPathData, scaleX, scaleY)
  if (pathNodes && !svgViewBox) {
    patch.pathNodes = pathNodes.map((node) => placeNode(node, point))
  }
  if (clipPath?.d) patch.clipPath = { ...clipPath, d: placePathData(clipPath.d, scaleX, scaleY) }
  if (offset) {
    const { width, height } = offset
    patch.clipPathImageOffset = { ...point(offset), width: width * scaleX, height: height * scaleY }
  }
  if (typeof fill === 'object') {
    patch.fill =
      fill.type === 'linear'
        ? { ...fill, x1: fill.x1 * scaleX, y1: fill.y1 * scaleY, x2: fill.x2 * scaleX, y2: fill.y2 * scaleY }
        : { ...fill, cx: fill.cx * scaleX, cy: fill.cy * scaleY, r: fill.r * Math.min(scaleX, scaleY) }
  }
  return patch
}
