/*
 * Turns rounded boxes, shapes of drawings and clip paths into path commands. Boxes and shapes keep
 * their own coordinates, while clipOf runs the shapes of a clip path through outlineOfShape and
 * moves them by the matrix it is given. An empty list means that there is nothing to outline. From
 * clipOf, undefined means no cut at all and null one that can't be expressed, so callers must keep
 * the two apart.
 */
import type { Box, Matrix } from '~/shared/drawing/vectors/geometry'
import { identity, multiply } from '~/shared/drawing/vectors/geometry'
import {
  parsePathData,
  type PathCommand,
  type PathData,
  transformPath,
} from '~/shared/drawing/vectors/paths/pathCommands'
import { boxPath } from './surface'

type Corner = [across: number, down: number]

/**
 * Clockwise from the top left. The sums in radiiOf and the corners in roundedBox go by this order.
 */
const corners = ['TopLeft', 'TopRight', 'BottomRight', 'BottomLeft'] as const

/** How round the corners of a box are, each no more than there is room for. */
function radiiOf(style: CSSStyleDeclaration, { width, height }: Box, inset: number): Corner[] {
  const radii = corners.map((corner): Corner => {
    const [across = '0', down = across] = style[`border${corner}Radius`].split(' ')
    // Percentages count from the width for across and the height for down: 50% of 80 is 40.
    const length = (text: string, whole: number) =>
      (Number.parseFloat(text) || 0) * (text.endsWith('%') ? whole / 100 : 1)
    // The box comes in already shrunk, so the inset is added back to get the outer size.
    return [length(across, width + 2 * inset), length(down, height + 2 * inset)]
  })
  const sum = (one: number, other: number, side: 0 | 1) => (radii[one]?.[side] ?? 0) + (radii[other]?.[side] ?? 0)
  const [wide, high] = [width + 2 * inset, height + 2 * inset]
  // One factor shrinks all radii alike. Two of 80 on a side of 100 give 100 / 160 = 0.625, so each
  // becomes 50. The tiny number keeps square sides from dividing by zero.
  const fit = Math.min(
    1,
    wide / (sum(0, 1, 0) || 1e-9),
    wide / (sum(3, 2, 0) || 1e-9),
    high / (sum(0, 3, 1) || 1e-9),
    high / (sum(1, 2, 1) || 1e-9),
  )
  // Fitted to the outer box first, then reduced, so inner corners run alongside the outer ones: 12
  // with an inset of 2 gives 10.
  return radii.map(([across, down]) => [Math.max(0, across * fit - inset), Math.max(0, down * fit - inset)])
}

/** The outline of a box with its corners; of what lies so far within its edge, too. */
export function roundedBox(style: CSSStyleDeclaration, box: Box, inset = 0): PathCommand[] {
  const inner = {
    x: box.x + inset,
    y: box.y + inset,
    width: Math.max(0, box.width - 2 * inset),
    height: Math.max(0, box.height - 2 * inset),
  }
  const radii = radiiOf(style, inner, inset)
  // A corner with one radius of zero is square. paintImage takes outlines of more than five
  // commands for round ones, so square boxes must keep the short path.
  if (radii.every(([across, down]) => !across || !down)) return boxPath(inner)
  const [right, bottom] = [inner.x + inner.width, inner.y + inner.height]
  const [[a, b] = [0, 0], [c, d] = [0, 0], [e, f] = [0, 0], [g, h] = [0, 0]] = radii
  // Without both radii the line runs along the edge, and the corner stays square.
  const arc = (rx: number, ry: number, x: number, y: number): PathCommand =>
    rx && ry ? { type: 'A', rx, ry, rotation: 0, largeArc: false, sweep: true, x, y } : { type: 'L', x, y }
  return [
    { type: 'M', x: inner.x + a, y: inner.y },
    { type: 'L', x: right - c, y: inner.y },
    arc(c, d, right, inner.y + d),
    { type: 'L', x: right, y: bottom - f },
    arc(e, f, right - e, bottom),
    { type: 'L', x: inner.x + g, y: bottom },
    arc(g, h, inner.x, bottom - h),
    { type: 'L', x: inner.x, y: inner.y + b },
    arc(a, b, inner.x + a, inner.y),
    { type: 'Z' },
  ]
}

const numberOf = (element: Element, name: string) => {
  const length = (element as unknown as Record<string, SVGAnimatedLength | undefined>)[name]
  return length?.baseVal.value ?? 0
}

/** The outline of any shape of a drawing. */
export function outlineOfShape(element: Element): PathCommand[] {
  const of = (name: string) => numberOf(element, name)
  switch (element.localName) {
    case 'path':
      return parsePathData(element.getAttribute('d') ?? '')
    case 'polygon':
    case 'polyline': {
      const points = element.getAttribute('points')?.trim()
      // Pairs that follow the first one after M are read as lines, so the points can be used as
      // they are.
      return points ? parsePathData(`M${points}${element.localName === 'polygon' ? 'Z' : ''}`) : []
    }
    case 'line':
      return [
        { type: 'M', x: of('x1'), y: of('y1') },
        { type: 'L', x: of('x2'), y: of('y2') },
      ]
    case 'rect': {
      const [x, y, width, height] = [of('x'), of('y'), of('width'), of('height')]
      // A radius that is missing or zero takes the value of the other.
      const [across, down] = [of('rx') || of('ry'), of('ry') || of('rx')]
      if (!across || !down) return boxPath({ x, y, width, height })
      const [rx, ry] = [Math.min(across, width / 2), Math.min(down, height / 2)]
      const arcs = `a${rx} ${ry} 0 0 1`
      // Clockwise in relative steps from the end of the top left corner. For 100 by 60 with radii
      // of 10, the straight parts are 80 and 40 long.
      return parsePathData(
        `M${x + rx} ${y}h${width - 2 * rx}${arcs} ${rx} ${ry}v${height - 2 * ry}${arcs} ${-rx} ${ry}` +
          `h${2 * rx - width}${arcs} ${-rx} ${-ry}v${2 * ry - height}${arcs} ${rx} ${-ry}z`,
      )
    }
    case 'circle':
    case 'ellipse': {
      const [x, y] = [of('cx'), of('cy')]
      const [rx, ry] = element.localName === 'circle' ? [of('r'), of('r')] : [of('rx'), of('ry')]
      if (!rx || !ry) return []
      // Two half turns, because an arc that ends where it starts draws nothing.
      return parsePathData(`M${x - rx} ${y}a${rx} ${ry} 0 1 1 ${2 * rx} 0a${rx} ${ry} 0 1 1 ${-2 * rx} 0z`)
    }
    default:
      return []
  }
}

const ownMatrix = (element: SVGGraphicsElement | SVGClipPathElement): Matrix => {
  // Without any transform consolidate gives null, and the defaults make it the identity.
  const { a = 1, b = 0, c = 0, d = 1, e = 0, f = 0 } = element.transform.baseVal.consolidate()?.matrix ?? {}
  return { a, b, c, d, e, f }
}

/** What a style cuts an element to; null for what only a browser can cut. */
export function clipOf(style: CSSStyleDeclaration, root: ParentNode, matrix: Matrix): PathData | undefined | null {
  const { clipPath } = style
  if (!clipPath || clipPath === 'none') return undefined
  // These coordinates count from the element's box, so the matrix has to bring them to the page.
  const path = /^path\((?:(evenodd|nonzero),\s*)?["'](.*)["']\)$/s.exec(clipPath)
  if (path) {
    const commands = transformPath(parsePathData(path[2] ?? ''), matrix)
    return { commands, fillRule: path[1] === 'evenodd' ? 'evenodd' : 'nonzero' }
  }
  const id = /^url\(["']?#(.+?)["']?\)$/.exec(clipPath)?.[1]
  const element = id && root.querySelector(`[id="${CSS.escape(id)}"]`)
  if (!(element instanceof SVGClipPathElement)) return null
  if (element.clipPathUnits.baseVal !== SVGUnitTypes.SVG_UNIT_TYPE_USERSPACEONUSE) return null
  const shapes = Array.from(element.children).filter((child) => child instanceof SVGGraphicsElement)
  const around = multiply(matrix, ownMatrix(element))
  const isEvenOdd = shapes.some((shape) => getComputedStyle(shape).clipRule === 'evenodd')
  // Texts, groups and uses are graphics without a geometry of their own, so one of them makes the
  // whole clip impossible here.
  if (shapes.some((shape) => !(shape instanceof SVGGeometryElement))) return null
  const commands = shapes.flatMap((shape) =>
    transformPath(outlineOfShape(shape), multiply(around, ownMatrix(shape) ?? identity)),
  )
  return { commands, fillRule: isEvenOdd ? 'evenodd' : 'nonzero' }
}
