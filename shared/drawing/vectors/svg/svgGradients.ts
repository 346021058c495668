/*
 * Writes the gradient that a paint names as a CSS gradient. Two paths share stopsOf and angleOf:
 * gradientRefToCss keeps the stops as they stand and writes transparency as rgba, while
 * sortedGradient orders them by offset and appends transparency to the hex colour. A gradient that
 * is not found, has no stops or is neither linear nor radial gives undefined.
 */
import { attributeOf, descendantsOf, elementWithId, idInUrl, numberIn, numberOf, type SvgNode } from './svgNode'

type Stop = { offset: string; color: string; opacity: number }

const stopsOf = (gradient: SvgNode): Stop[] =>
  Array.from(descendantsOf(gradient))
    .filter(({ tag }) => tag === 'stop')
    .map((stop) => ({
      offset: attributeOf(stop, 'offset') ?? '0',
      color: attributeOf(stop, 'stop-color') ?? '#000000',
      opacity: numberOf(stop, 'stop-opacity', 1),
    }))

/**
 * Brings both spellings to one scale: "25%" and "0.25" are both 0.25.
 */
const shareOf = (offset: string) => numberIn(offset) / (offset.endsWith('%') ? 100 : 1)

/** Where the line of a gradient leads, as CSS counts it. */
function angleOf(gradient: SvgNode, usualEnd: number): number {
  // Without coordinates the line runs from left to right. The usual end must be in the same unit
  // as the written coordinates, since a given y2 is weighed against it.
  const [x1, y1, x2, y2] = ['x1', 'y1', 'x2', 'y2'].map((name) =>
    numberOf(gradient, name, name === 'x2' ? usualEnd : 0),
  )
  // CSS counts from upwards and clockwise, atan2 from the right, hence the quarter turn: a line to
  // the right is 0 here and 90 in CSS.
  return (Math.atan2((y2 ?? 0) - (y1 ?? 0), (x2 ?? 0) - (x1 ?? 0)) * 180) / Math.PI + 90
}

function rgbaStop({ offset, color, opacity }: Stop): string {
  const place = offset.endsWith('%') ? offset : `${numberIn(offset) * 100}%`
  if (opacity >= 1) return `${color} ${place}`
  // Takes the colour as six hex digits after "#": "#ff8000" at 0.5 becomes rgba(255,128,0,0.5). A
  // pair that cannot be read counts as 0.
  const parts = [1, 3, 5].map((start) => Number.parseInt(color.slice(start, start + 2), 16) || 0)
  return `rgba(${[...parts, opacity].join(',')}) ${place}`
}

/** The gradient that a paint names, with its stops in the order in which they stand. */
export function gradientRefToCss(root: SvgNode, paint: string): string | undefined {
  const gradient = elementWithId(root, idInUrl(paint) ?? '')
  const stops = gradient ? stopsOf(gradient).map(rgbaStop).join(', ') : ''
  if (!gradient || !stops) return undefined
  if (gradient.tag === 'linearGradient') return `linear-gradient(${Math.round(angleOf(gradient, 100))}deg, ${stops})`
  if (gradient.tag !== 'radialGradient') return undefined
  const centre = ['cx', 'cy'].map((name) => attributeOf(gradient, name) ?? '50%')
  return `radial-gradient(circle at ${centre.join(' ')}, ${stops})`
}

/**
 * The alpha pair fits behind a colour of six hex digits. An opacity of 0.5 gives 128 and so "80";
 * 0.02 gives 5, which needs the leading zero to stay a pair.
 */
function hexStop({ offset, color, opacity }: Stop): string {
  const alpha =
    opacity < 1
      ? Math.round(opacity * 255)
          .toString(16)
          .padStart(2, '0')
      : ''
  return `${color}${alpha} ${shareOf(offset) * 100}%`
}

function sortedGradient(root: SvgNode, paint: string, usualEnd: number): string | undefined {
  const gradient = elementWithId(root, idInUrl(paint) ?? '')
  // Sorts a copy; stops with the same offset keep their order, which preserves a hard edge between
  // two colours.
  const sorted = gradient && stopsOf(gradient).toSorted((one, other) => shareOf(one.offset) - shareOf(other.offset))
  if (!gradient || !sorted?.length) return undefined
  const stops = sorted.map(hexStop).join(', ')
  if (gradient.tag === 'radialGradient') return `radial-gradient(circle, ${stops})`
  // angleOf can return less than zero for a line that leads up and to the left; -45 becomes 315.
  return gradient.tag === 'linearGradient'
    ? `linear-gradient(${(angleOf(gradient, usualEnd) + 360) % 360}deg, ${stops})`
    : undefined
}

/** The same with the stops in the order in which they are seen. */
export const gradientRefToCssSorted = (root: SvgNode, paint: string): string | undefined =>
  paint.startsWith('url(#') ? sortedGradient(root, paint, 1) : undefined

/** The same for what fills a page, whose gradients count in percent. */
export const backgroundGradientToCss = (root: SvgNode, paint: string): string | undefined =>
  sortedGradient(root, paint, 100)
