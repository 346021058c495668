/*
 * Turns the vector paths, fills and strokes of a file into path commands and paint for photo
 * layers. Knots become lines and curves, paths are gathered into areas, and vectorMaskArea joins
 * these areas from first to last within the page. Fills and strokes both get their colours through
 * renderPsdFillLayer, though a stroke keeps only the plain colour of what it returns.
 */
import type { BezierPath, Layer, LayerVectorMask, VectorContent } from 'ag-psd'
import type { ColorStop, PathCommand, PathData, Rgb } from '~/modules/photos/model/photoLayer'
import { rectPathCommands } from '~/modules/photos/paths/layerPaths'
import { pathBoolean } from '~/modules/photos/paths/combineLayers'
import { colorOf, stopsOf } from './psdColors'
import { gradientLine } from './psdEffects'

type Area = Pick<PathData, 'commands' | 'fillRule'>

/**
 * A missing coordinate counts as equal, and differences below a hundredth do not make a curve.
 */
const isSame = (x: number | undefined, y: number | undefined, otherX: number, otherY: number) =>
  Math.abs((x ?? otherX) - otherX) < 0.01 && Math.abs((y ?? otherY) - otherY) < 0.01

/** The points of a file name the one before them, themselves, and the one after. */
function linesOf({ knots, open }: BezierPath): PathCommand[] {
  const [first] = knots
  if (!first) return []
  // A closed path leads back to its first knot: A, B, C gives lines to B, C and A, an open one
  // only to B and C.
  const ends = open ? knots.slice(1) : [...knots.slice(1), first]
  const lines = ends.map(({ points: [x2 = 0, y2 = 0, x = 0, y = 0] }, at): PathCommand => {
    // The ends are shifted by one knot, so the same index in knots is where this line starts. Its
    // last two numbers are the handle that leaves it; without them the handle falls onto the point
    // itself.
    const [, , fromX = 0, fromY = 0, x1 = fromX, y1 = fromY] = knots[at]?.points ?? []
    const isStraight = isSame(x1, y1, fromX, fromY) && isSame(x2, y2, x, y)
    return isStraight ? { type: 'L', x, y } : { type: 'C', x1, y1, x2, y2, x, y }
  })
  const [, , x = 0, y = 0] = first.points
  return [{ type: 'M', x, y }, ...lines, ...(open ? [] : [{ type: 'Z' } as const])]
}

/** What a vector mask lets through: shapes that are added to each other, or cut out of what is there. */
export function vectorMaskArea({ paths, invert, fillStartsWithAllPixels }: LayerVectorMask, page: Area): Area {
  const shapes: { area: Area; operation: NonNullable<BezierPath['operation']> }[] = []
  for (const path of paths) {
    const last = shapes.at(-1)
    // A path without an operation belongs to the shape before it. Under the even-odd rule it
    // becomes a hole where it lies inside. The commands grow in place, which is fine because
    // linesOf made that list anew.
    if (last && !path.operation) last.area.commands.push(...linesOf(path))
    else shapes.push({ area: { commands: linesOf(path), fillRule: 'evenodd' }, operation: path.operation ?? 'combine' })
  }
  const [first, ...others] = shapes
  const none: Area = { commands: [], fillRule: 'nonzero' }
  if (!first) return none
  const isWhole = fillStartsWithAllPixels === true || first.operation === 'subtract'
  const start = isWhole ? page : first.area
  // When starting from the page, the first shape must take part too, or its cut would be missing.
  // Otherwise it is the start itself and only the others follow.
  const area = (isWhole ? shapes : others).reduce(
    (sum, { area: next, operation }) => pathBoolean(operation === 'combine' ? 'union' : operation, sum, next) ?? none,
    start,
  )
  // Inverting keeps what the page has outside the area, so nothing reaches beyond the page.
  return invert ? (pathBoolean('subtract', page, area) ?? none) : area
}

export const pageArea = (width: number, height: number): Area => ({
  commands: rectPathCommands(width, height),
  fillRule: 'nonzero',
})

type PsdFill = {
  color: Rgb
  gradient?: { enabled: true; stops: ColorStop[] } & ReturnType<typeof gradientLine>
  isReplaced?: boolean
}

/** The colours of a fill layer or a shape. A pattern gives way to grey. */
export function renderPsdFillLayer(fill: VectorContent | undefined): PsdFill {
  if (fill?.type === 'color') return { color: colorOf(fill.color) }
  if (fill?.type !== 'solid') return { color: [128, 128, 128], isReplaced: true }
  const stops = stopsOf(fill, fill.reverse)
  // The first stop, after any reversal, gives the plain colour beneath the gradient; black stands
  // in when there are no stops.
  const [{ r, g, b } = { r: 0, g: 0, b: 0 }] = stops
  const line = gradientLine(fill.style, fill.angle, (fill.scale ?? 100) / 100)
  // Other styles are drawn as a linear gradient, and the flag lets the caller report that.
  const isReplaced = fill.style !== undefined && fill.style !== 'linear' && fill.style !== 'radial'
  return { color: [r, g, b], gradient: { enabled: true, stops, ...line }, isReplaced }
}

/** The line around a shape. */
export function strokeOf({ vectorStroke: stroke }: Pick<Layer, 'vectorStroke'>) {
  const none = { strokeColor: null, strokeWidth: 0 }
  if (!stroke?.strokeEnabled) return none
  const { color } = renderPsdFillLayer(stroke.content)
  const { lineWidth, lineCapType: cap = 'butt', lineJoinType: join = 'miter', opacity = 1 } = stroke
  const width = lineWidth?.value ?? 1
  const dash = stroke.lineDashSet?.map(({ value }) => value * width)
  return {
    strokeColor: color,
    strokeWidth: width,
    ...(opacity < 1 && { strokeOpacity: opacity }),
    line: { cap, join, ...(dash?.length && { dash }) },
  }
}
