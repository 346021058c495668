import { plainEllipseFill } from '~/shared/drawing/elements/shape/EllipseShape'
import { outlineOf } from '~/shared/drawing/elements/shape/ShapeDrawing'
import type { CanvasElement, ElementPatch, Paint } from '~/shared/drawing/page/element'
import { applyMatrix, type Box, identity, type Matrix, unionOf } from '~/shared/drawing/vectors/geometry'
import { type Contour, contoursOfPath, contoursToCommands } from '~/shared/drawing/vectors/paths/contours'
import { commandsToPathString, parsePathData } from '~/shared/drawing/vectors/paths/pathCommands'
import { moveNode, nodesBounds } from '~/shared/drawing/vectors/paths/pathNodes'
import { roundPlace } from '~/modules/canvas/commands/moveElements'
import { elementMatrix } from '~/shared/drawing/page/elementGeometry'

const shapes = new Set(['rectangle', 'circle', 'shape', 'svg-path'])

/** Whether an element is drawn by one outline, which can be edited and joined with others. */
export const isShape = ({ type, svgContent, svgPathData }: CanvasElement): boolean =>
  shapes.has(type) && (!svgContent || !!svgPathData)

/** Whether its points can be edited: some have so many that nobody could. */
export const hasPoints = (element: CanvasElement): boolean =>
  isShape(element) && (element.editabilityLevel ?? 'full-path') === 'full-path'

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

/** Points as an element has them: in the box that they fill, at its place in the space where they lay. */
export function pathFields(contours: Contour[]) {
  const box = boundsOfContours(contours) ?? { x: 0, y: 0, width: 0, height: 0 }
  const way = { x: -box.x, y: -box.y }
  const moved = contours.map(({ nodes, isClosed }) => ({ isClosed, nodes: nodes.map((node) => moveNode(node, way)) }))
  return {
    x: box.x,
    y: box.y,
    width: Math.max(box.width, 1),
    height: Math.max(box.height, 1),
    svgPathData: writePath(moved),
    pathNodes: moved.flatMap(({ nodes }) => nodes),
    isClosed: moved.every(({ isClosed }) => isClosed),
  }
}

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
  const { x, y, ...form } = pathFields(contours)
  const wanted = applyMatrix(toContainer, { x, y })
  const corner = applyMatrix(elementMatrix({ ...element, ...form }), { x: 0, y: 0 })
  const toBox = { ...identity, e: -x, f: -y }
  return {
    ...plainForm,
    ...form,
    type: 'svg-path',
    x: roundPlace((element.x ?? 0) + wanted.x - corner.x),
    y: roundPlace((element.y ?? 0) + wanted.y - corner.y),
    fill: paintAfter(plainFillOf(paints), toBox),
    stroke: paintAfter(paints.stroke, toBox),
  }
}
