/*
 * Turns colours and gradients, from style sheets and from SVG elements alike, into the inks that a
 * surface paints with. A plain colour is parsed or, failing that, read back from a canvas of one
 * pixel, and then remembered by its text. A gradient of a style sheet is first written as SVG and
 * parsed, so that it takes the same way as a gradient of a drawing and ends as points, stops and a
 * matrix. What can't be said in these terms comes back as undefined, and callers have to draw it
 * otherwise.
 */
import { coverOf, parsePdfColor } from '~/modules/exchange/services/pdf/pdfColors'
import { splitArguments } from '~/shared/drawing/vectors/colors/cssStops'
import { gradientToSvg } from '~/shared/drawing/paint/cssGradients'
import { type Box, boxAfter, identity, type Matrix, multiply } from '~/shared/drawing/vectors/geometry'
import type { Gradient, Ink, Plain, Stop } from './surface'

export const moved = (x: number, y: number): Matrix => ({ ...identity, e: x, f: y })

let canvas: CanvasRenderingContext2D | null | undefined
/**
 * The same ink object goes to every caller with the same text, so none may change it in place.
 */
const known = new Map<string, Plain>()

/** Any colour of a style sheet. What only browsers can work out is asked of them. */
export function plainInk(text: string): Plain {
  const found = known.get(text)
  if (found) return found
  let ink: Plain
  const color = parsePdfColor(text)
  if (color) ink = { color, cover: coverOf(text) }
  else {
    // Made for the first colour that the parser can't read, and kept for later ones.
    canvas ??= Object.assign(document.createElement('canvas'), { width: 1, height: 1 }).getContext('2d', {
      willReadFrequently: true,
    })
    // Without this, a colour that lets light through would mix with the one before it.
    canvas?.clearRect(0, 0, 1, 1)
    if (canvas) canvas.fillStyle = text
    canvas?.fillRect(0, 0, 1, 1)
    const [r = 0, g = 0, b = 0, a = 255] = canvas?.getImageData(0, 0, 1, 1).data ?? []
    // The canvas gives bytes, the ink wants 0 to 1. With no canvas the cover would fall back to
    // 255, hence the extra case for transparent.
    ink = { color: { r: r / 255, g: g / 255, b: b / 255 }, cover: text === 'transparent' ? 0 : a / 255 }
  }
  known.set(text, ink)
  return ink
}

/**
 * Covers multiply, so an ink of 0.5 faded by 0.5 has 0.25. It makes copies, since inks are shared.
 */
export const faded = (ink: Ink, cover: number): Ink =>
  'stops' in ink
    ? { ...ink, stops: ink.stops.map((stop) => ({ ...stop, cover: stop.cover * cover })) }
    : { ...ink, cover: ink.cover * cover }

/** The first of several elements from which this one takes what it does not say itself. */
function withSource(element: SVGGradientElement, field: (one: SVGGradientElement) => boolean): SVGGradientElement {
  let at = element
  // Five steps at most, which also ends references that run in a circle. The last gradient reached
  // is returned even if it lacks the field, so callers need defaults.
  for (let depth = 0; depth < 5 && !field(at); depth++) {
    const around = element.getRootNode()
    const id = at.href.baseVal.replace(/^#/, '')
    const next = around instanceof Document || around instanceof ShadowRoot ? around.getElementById(id) : null
    if (!(next instanceof SVGGradientElement)) break
    at = next
  }
  return at
}

function stopsOf(element: SVGGradientElement): Stop[] {
  const source = withSource(element, (one) => !!one.querySelector('stop'))
  let last = 0
  return Array.from(source.querySelectorAll('stop'), (stop) => {
    // Those outside of the document have no style but their own.
    const style = stop.ownerDocument === document ? getComputedStyle(stop) : undefined
    const ink = plainInk(style?.stopColor ?? stop.getAttribute('stop-color') ?? '#000000')
    // Offsets stay within 0 and 1 and never go back: 0.6, 0.4, 1.2 become 0.6, 0.6, 1.
    last = Math.min(1, Math.max(last, stop.offset.baseVal))
    return { ...ink, cover: ink.cover * Number(style?.stopOpacity ?? 1), offset: last }
  })
}

/** A gradient of a drawing, for a shape of that box. Undefined for one that has no colours. */
export function gradientInk(element: SVGGradientElement, box: Box): Ink | undefined {
  const stops = stopsOf(element)
  const [first] = stops
  if (!first) return undefined
  // A single stop is a plain colour, and callers tell it from a gradient by its lack of stops.
  if (stops.length === 1) return first
  // Each attribute is looked up by itself, as transform, units and points may come from different
  // gradients.
  const own = withSource(element, (one) => one.hasAttribute('gradientTransform'))
  const turned = own.gradientTransform.baseVal.consolidate()?.matrix
  const unit = withSource(element, (one) => one.hasAttribute('gradientUnits')).gradientUnits.baseVal
  const inBox: Matrix = { a: box.width, b: 0, c: 0, d: box.height, e: box.x, f: box.y }
  const isInBox = unit !== SVGUnitTypes.SVG_UNIT_TYPE_USERSPACEONUSE
  const { a = 1, b = 0, c = 0, d = 1, e = 0, f = 0 } = turned ?? {}
  // The gradient's own transform comes first, then the box. In a box of 200 by 100 at 10, 20, the
  // point 0.5, 0.5 lands on 110, 70.
  const matrix = multiply(isInBox ? inBox : identity, { a, b, c, d, e, f })
  // In units of the box, 50% and 0.5 both give 0.5. Otherwise the browser works out the length.
  const place = ({ baseVal }: SVGAnimatedLength) =>
    isInBox && baseVal.unitType === SVGLength.SVG_LENGTHTYPE_PERCENTAGE
      ? baseVal.valueInSpecifiedUnits / 100
      : isInBox
        ? baseVal.valueInSpecifiedUnits
        : baseVal.value
  if (element instanceof SVGLinearGradientElement) {
    const source = withSource(element, (one) => ['x1', 'x2', 'y1', 'y2'].some((name) => one.hasAttribute(name)))
    const { x1, y1, x2, y2 } = source instanceof SVGLinearGradientElement ? source : element
    return { kind: 'linear', points: [place(x1), place(y1), place(x2), place(y2)], stops, matrix }
  }
  if (!(element instanceof SVGRadialGradientElement)) return undefined
  const source = withSource(element, (one) => ['cx', 'cy', 'r'].some((name) => one.hasAttribute(name)))
  const { cx, cy, r, fx, fy } = source instanceof SVGRadialGradientElement ? source : element
  // A focus that isn't given lies on the centre, for each axis by itself.
  const focus = [source.hasAttribute('fx') ? fx : cx, source.hasAttribute('fy') ? fy : cy] as const
  return {
    kind: 'radial',
    points: [place(focus[0]), place(focus[1]), 0, place(cx), place(cy), place(r)],
    stops,
    matrix,
  }
}

/** A gradient of a style sheet over a box. Undefined for those that only a browser draws. */
export function cssGradientInk(text: string, { x, y, width, height }: Box): Gradient | undefined {
  // Lengths in pixels count from elsewhere, and what repeats has no end.
  if (!/^(linear|radial)-gradient\(/.test(text) || /\dpx/.test(text)) return undefined
  const drawn = gradientToSvg(text, 'gradient', width, height)
  if (!drawn) return undefined
  const svg = new DOMParser().parseFromString(`<svg xmlns="http://www.w3.org/2000/svg">${drawn.defs}</svg>`, 'text/xml')
  const element = svg.querySelector('linearGradient, radialGradient')
  // The SVG knows only width and height, so the gradient is worked out at the origin and moved to
  // its box afterwards.
  const ink = element instanceof SVGGradientElement && gradientInk(element, { x: 0, y: 0, width, height })
  if (!ink || !('stops' in ink)) return undefined
  return { ...ink, matrix: multiply(moved(x, y), ink.matrix) }
}

export const cssLayers = (text: string): string[] => (text === 'none' || !text ? [] : splitArguments(text))

/** A box after a matrix, as one that stands upright around it. */
export const uprightBox = (matrix: Matrix, { x, y, width, height }: Box): Box =>
  boxAfter(multiply(matrix, moved(x, y)), width, height)
