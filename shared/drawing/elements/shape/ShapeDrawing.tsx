import type { CanvasElement } from '~/shared/drawing/page/element'
import { cornersOf } from '~/shared/drawing/paint/corners'
import { paintToCss } from '~/shared/drawing/paint/cssGradients'
import { placePathData } from '~/shared/drawing/vectors/paths/pathData'
import { insideClipId, PathShape } from './PathShape'
import { paintOf } from './paintOf'
import { shapePath } from './shapePaths'
import { ShapeSvg } from './ShapeSvg'

/** An element's edge. A path drawn for another box is in the units of this one: so its outline keeps an even width. */
export function outlineOf(element: CanvasElement): string {
  const { type, svgPathData, svgViewBox, width = 0, height = 0, shape } = element
  if (!svgPathData) return shapePath(type === 'circle' ? type : shape, width, height, cornersOf(element))
  const [left = 0, top = 0, viewWidth = 0, viewHeight = 0] = (svgViewBox ?? '').split(/[\s,]+/).map(Number)
  if (!(viewWidth > 0 && viewHeight > 0)) return svgPathData
  const [scaleX, scaleY] = [width / viewWidth, height / viewHeight]
  if (scaleX === 1 && scaleY === 1 && !left && !top) return svgPathData
  return placePathData(svgPathData, scaleX, scaleY, -left * scaleX, -top * scaleY)
}

/** A rectangle without an outline is the box itself: it costs no drawing of its own. Boxes have no diamonds. */
const isPlainBox = ({ type, shape, svgPathData, strokeWidth, stroke, fill }: CanvasElement) =>
  !svgPathData &&
  !(typeof fill === 'string' && fill.startsWith('diamond')) &&
  (type === 'rectangle' || shape === 'rectangle') &&
  !(strokeWidth && stroke)

export function ShapeDrawing({ element, idPrefix }: { element: CanvasElement; idPrefix?: string }) {
  const { width = 0, height = 0, fill, fillOpacity = 100 } = element
  if (isPlainBox(element)) {
    const opacity = fillOpacity < 100 ? fillOpacity / 100 : undefined
    return (
      <div
        className="absolute inset-0"
        style={{ background: paintToCss(fill, element), borderRadius: 'inherit', opacity }}
      />
    )
  }
  const { defs, fill: area, stroke } = paintOf(element)
  const outline = { ...element, svgPathData: outlineOf(element) }
  return (
    <ShapeSvg width={width} height={height} defs={defs}>
      {element.strokeAlignment === 'inside' && (
        <clipPath id={insideClipId(element, idPrefix)}>
          <path d={outline.svgPathData} />
        </clipPath>
      )}
      <PathShape element={outline} fill={area} stroke={stroke} idPrefix={idPrefix} />
    </ShapeSvg>
  )
}
