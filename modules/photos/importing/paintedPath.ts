/*
 * Turns drawn path commands with an ink for the area and one for the line into a single path
 * layer, a group of two, or nothing. Plain inks become colours in the path data, while a gradient
 * fill becomes a gradient overlay effect on a path filled with the gradient's first colour. The
 * bounds come from placedPath, and the gradient's points are converted into shares of them.
 */
import { rgbOf } from '~/modules/photos/model/layerColors'
import {
  type LayerEffects,
  type LineForm,
  newLayer,
  type PathCommand,
  type PathData,
  type PhotoLayer,
  type Rgb,
} from '~/modules/photos/model/photoLayer'
import { placedPath } from '~/modules/photos/paths/layerPaths'
import type { Paint } from '~/shared/drawing/page/element'
import type { VectorGradient } from '~/shared/drawing/page/gradient'
import { colorValueToRgb } from '~/shared/drawing/vectors/colors/colorText'
import type { Box } from '~/shared/drawing/vectors/geometry'

/** A colour, or a gradient that counts from the corner of what it paints. */
export type Ink = { paint: Paint; alpha: number }
export type PathLook = {
  fillRule: PathData['fillRule']
  fill?: Ink
  stroke?: Ink
  strokeWidth?: number
  line?: LineForm
}

/**
 * Path data takes one colour, so a gradient gives that of its first stop, or gray 0 without stops.
 */
function plainColor(paint: Paint): Rgb {
  if (typeof paint === 'string') return rgbOf(paint)
  const { r, g, b } = colorValueToRgb(paint.stops[0]?.color ?? { type: 'gray', gray: 0 })
  return [r, g, b]
}

function gradientOverlay(
  gradient: VectorGradient,
  { width, height }: Box,
): NonNullable<LayerEffects['gradientOverlay']> {
  const stops = gradient.stops.map(({ offset, color }) => {
    const { r, g, b, a } = colorValueToRgb(color)
    return { offset: Math.min(1, Math.max(0, offset)), r, g, b, ...(a !== undefined && a < 1 && { a }) }
  })
  // A radial gradient becomes the line from its centre to its right edge: centre 50, 40 with
  // radius 30 gives 50, 40 to 80, 40.
  const line =
    gradient.type === 'linear'
      ? gradient
      : { x1: gradient.cx, y1: gradient.cy, x2: gradient.cx + gradient.r, y2: gradient.cy }
  // Pixels become shares of the box: x 50 in a width of 200 is 0.25.
  const place = { x1: line.x1 / width, y1: line.y1 / height, x2: line.x2 / width, y2: line.y2 / height }
  return { enabled: true, gradientType: gradient.type, stops, ...place }
}

/** A path as files draw it, in pixels of the photo. A gradient would also colour the line, which then is a layer of its own. */
export function paintedPath(
  name: string,
  drawn: PathCommand[],
  { fill, stroke, strokeWidth = 0, line, fillRule }: PathLook,
  more: Partial<PhotoLayer> = {},
): PhotoLayer | undefined {
  const hasLine = stroke !== undefined && stroke.alpha > 0 && strokeWidth > 0
  const hasArea = fill !== undefined && fill.alpha > 0
  if (!hasLine && !hasArea) return undefined
  const ofLine = hasLine && {
    strokeColor: plainColor(stroke.paint),
    strokeWidth,
    ...(stroke.alpha < 1 && { strokeOpacity: stroke.alpha }),
    ...(line && { line }),
  }
  const ofArea = hasArea && {
    fillColor: plainColor(fill.paint),
    ...(fill.alpha < 1 && { fillOpacity: fill.alpha }),
  }
  // Each look is laid over this, so a layer made for the area alone has no line, and the reverse.
  const none = { fillRule, fillColor: null, strokeColor: null, strokeWidth: 0 }
  const make = (look: Partial<PathData>, own: Partial<PhotoLayer>) => {
    const { bounds, pathData } = placedPath(drawn, { ...none, ...look })
    return newLayer(name, bounds, { type: 'path', pathData, ...own })
  }
  if (!hasArea || typeof fill.paint === 'string') return make({ ...ofArea, ...ofLine }, more)
  // Measured with a stroke width of 0, because the gradient counts from the corner of the area and
  // not of its outline.
  const { bounds } = placedPath(drawn, none)
  const effects = { ...more.effects, gradientOverlay: gradientOverlay(fill.paint, bounds) }
  if (!hasLine) return make({ ...ofArea }, { ...more, effects })
  // The line comes first in the list and so lies above the area. Opacity, blend mode and id from
  // the caller go to the group, not to its children.
  return newLayer(name, bounds, {
    type: 'group',
    ...more,
    children: [make({ ...ofLine }, {}), make({ ...ofArea }, { effects })],
  })
}
