import { plainEllipseFill } from '~/modules/create/services/elements/shape/EllipseShape'
import { outlineOf } from '~/modules/create/services/elements/shape/ShapeDrawing'
import type { CanvasElement, ElementPatch, Paint } from '~/modules/create/services/page/element'
import { applyMatrix, type Box, identity, type Matrix, type Point, unionOf } from '~/modules/vectors/services/geometry'
import { type Contour, contoursOfPath, contoursToCommands } from '~/modules/vectors/services/paths/contours'
import { commandsToPathString, parsePathData } from '~/modules/vectors/services/paths/pathCommands'
import { nodesBounds, type PathNode } from '~/modules/vectors/services/paths/pathNodes'
import { roundPlace } from '~/modules/canvas/commands/moveElements'
import { elementMatrix } from './geometry'

const shapes = new Set(['rectangle', 'circle', 'shape', 'svg-path'])

/** Whether an element is drawn by one outline, which can be edited and joined with others. */
export const isShape = ({ type, svgContent, svgPathData }: CanvasElement): boolean =>
  shapes.has(type) && (!svgContent || !!svgPathData)

const known = new WeakMap<CanvasElement, Contour[]>()

/** The points of a shape in its own space. What was chosen for a point by hand stands in its nodes. */
export function contoursOf(element: CanvasElement): Contour[] {
  const kept = known.get(element)
  if (kept) return kept
  const drawn = contoursOfPath(parsePathData(outlineOf(element)))
  const { pathNodes = [] } = element
  const isEdited = pathNodes.length === drawn.reduce((count, { nodes }) => count + nodes.length, 0)
  let place = 0
  const contours = isEdited
    ? drawn.map(({ nodes, isClosed }) => ({
        isClosed,
        nodes: nodes.map((node) => {
          const { id, type } = pathNodes[place++] ?? node
          return { ...node, id, type }
        }),
      }))
    : drawn
  known.set(element, contours)
  return contours
}

const short = (value: number) => String(roundPlace(value))

export const writePath = (contours: Contour[]): string => commandsToPathString(contoursToCommands(contours), short)

export const boundsOfContours = (contours: Contour[]): Box | undefined =>
  unionOf(contours.map(({ nodes, isClosed }) => nodesBounds(nodes, isClosed)))

function movedNode({ handleIn, handleOut, ...node }: PathNode, way: Point): PathNode {
  const moved = ({ x, y }: Point) => ({ x: x + way.x, y: y + way.y })
  return {
    ...node,
    ...moved(node),
    ...(handleIn && { handleIn: moved(handleIn) }),
    ...(handleOut && { handleOut: moved(handleOut) }),
  }
}

/** A gradient of an element's own space where that lies elsewhere, turned or stretched. */
export function paintAfter(paint: Paint | undefined, matrix: Matrix): Paint | undefined {
  if (typeof paint !== 'object') return paint
  if (paint.type === 'linear') {
    const from = applyMatrix(matrix, { x: paint.x1, y: paint.y1 })
    const to = applyMatrix(matrix, { x: paint.x2, y: paint.y2 })
    return { ...paint, x1: from.x, y1: from.y, x2: to.x, y2: to.y }
  }
  const { fx = paint.cx, fy = paint.cy } = paint
  const [centre, focus] = [applyMatrix(matrix, { x: paint.cx, y: paint.cy }), applyMatrix(matrix, { x: fx, y: fy })]
  const scale = Math.sqrt(Math.abs(matrix.a * matrix.d - matrix.b * matrix.c))
  return { ...paint, cx: centre.x, cy: centre.y, fx: focus.x, fy: focus.y, r: paint.r * scale }
}

/** An ellipse without a colour is drawn in one of its own. */
export const plainFillOf = ({ type, fill }: ElementPatch): Paint | undefined =>
  fill ?? (type === 'circle' ? plainEllipseFill : undefined)

/** What a rectangle or a star says of its form, and a path doesn't. */
const plainForm: ElementPatch = {
  shape: undefined,
  svgViewBox: undefined,
  borderRadius: undefined,
  borderRadiusTopLeft: undefined,
  borderRadiusTopRight: undefined,
  borderRadiusBottomRight: undefined,
  borderRadiusBottomLeft: undefined,
}

/**
 * A shape with other points, which keep their places although its box, and with it the middle around which it is turned,
 * is another one. They come in a space of their own, with the way from there to the shape's container.
 */
export function reshaped(
  element: CanvasElement,
  contours: Contour[],
  toContainer: Matrix = elementMatrix(element),
  paints: Pick<ElementPatch, 'type' | 'fill' | 'stroke'> = element,
): ElementPatch {
  const box = boundsOfContours(contours)
  if (!box) return {}
  const way = { x: -box.x, y: -box.y }
  const moved = contours.map(({ nodes, isClosed }) => ({ isClosed, nodes: nodes.map((node) => movedNode(node, way)) }))
  const toBox = { ...identity, e: way.x, f: way.y }
  const size = { width: Math.max(box.width, 1), height: Math.max(box.height, 1) }
  const wanted = applyMatrix(toContainer, box)
  const corner = applyMatrix(elementMatrix({ ...element, ...size }), { x: 0, y: 0 })
  return {
    ...plainForm,
    type: 'svg-path',
    ...size,
    x: roundPlace((element.x ?? 0) + wanted.x - corner.x),
    y: roundPlace((element.y ?? 0) + wanted.y - corner.y),
    svgPathData: writePath(moved),
    pathNodes: moved.flatMap(({ nodes }) => nodes),
    isClosed: moved.every(({ isClosed }) => isClosed),
    fill: paintAfter(plainFillOf(paints), toBox),
    stroke: paintAfter(paints.stroke, toBox),
  }
}
