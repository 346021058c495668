import type { Change, DesignStore } from '~/modules/canvas/document/designStore'
import { containerMatrix, pageMatrix } from '~/shared/drawing/page/elementGeometry'
import { isShape, paintAfter, plainFillOf, reshaped } from '~/modules/canvas/document/shapePath'
import { outlineOf } from '~/shared/drawing/elements/shape/ShapeDrawing'
import type { CanvasElement, ElementPatch, NewElement } from '~/shared/drawing/page/element'
import { invert, multiply } from '~/shared/drawing/vectors/geometry'
import { type BooleanOperation, booleanPathOperation, outlineOfLine } from '~/shared/drawing/vectors/paths/combinePaths'
import { contoursOfPath } from '~/shared/drawing/vectors/paths/contours'
import { parsePathData, type PathData, transformPath } from '~/shared/drawing/vectors/paths/pathCommands'
import { text } from '~/packages/core/text'
import { removeElements } from './changeElements'

type Find = (id: string) => CanvasElement | undefined

export type Combination =
  | { success: true; newElement: NewElement; deleteIds: string[] }
  /** `isEmpty` where nothing would be left. */
  | { success: false; error: string; isEmpty?: boolean }

const isPainted = (paint: CanvasElement['fill']) => !!paint && paint !== 'transparent' && paint !== 'none'

const hasLine = ({ stroke, strokeWidth }: CanvasElement) => isPainted(stroke) && !!strokeWidth

/** Drawn by its line alone, as a stroke of the pencil is: it covers what the line covers. */
const isLine = (element: CanvasElement) =>
  !!element.svgPathData && !isPainted(element.fill) && hasLine(element) && !/z\s*$/i.test(element.svgPathData)

/** The area that an element covers on its page; nothing for what has no outline. */
function areaOf(element: CanvasElement, find: Find): PathData | undefined {
  if (!isShape(element)) return undefined
  const { fillRule = 'nonzero', strokeWidth: width = 0, strokeCap: cap, strokeJoin: join } = element
  const drawn: PathData = { commands: parsePathData(outlineOf(element)), fillRule }
  const { commands, fillRule: rule } = isLine(element) ? outlineOfLine(drawn, { width, cap, join }) : drawn
  return { commands: transformPath(commands, pageMatrix(element, find)), fillRule: rule }
}

/** The colours of the first element. What was a line is an area now, in the colour that the line had. */
function lookOf(base: CanvasElement, find: Find): ElementPatch {
  const { stroke, strokeOpacity, strokeWidth, opacity = 1 } = base
  const toContainer = multiply(invert(containerMatrix(base, find)), pageMatrix(base, find))
  if (isLine(base)) return { fill: paintAfter(stroke, toContainer), fillOpacity: strokeOpacity, opacity }
  const { fillOpacity, strokeAlignment, strokeDashArray, strokeDashOffset, strokeCap, strokeJoin } = base
  return {
    fillOpacity,
    strokeOpacity,
    strokeAlignment,
    strokeDashArray,
    strokeDashOffset,
    strokeCap,
    strokeJoin,
    fill: paintAfter(plainFillOf(base), toContainer) ?? (hasLine(base) ? undefined : '#000000'),
    stroke: paintAfter(stroke, toContainer),
    strokeWidth,
    opacity,
  }
}

/** Joins elements to one shape, the first with each of the others in their order. It lies where the first one lay. */
export function combineElementsBoolean(
  elements: CanvasElement[],
  operation: BooleanOperation,
  find: Find,
): Combination {
  const [base, ...others] = elements
  if (!base || !others.length) return { success: false, error: 'Need at least 2 elements' }
  let joined: PathData | undefined
  for (const element of elements) {
    const area = areaOf(element, find)
    if (!area) {
      const error = `Cannot convert ${element.type} to path`
      console.warn('[boolean]', error)
      return { success: false, error }
    }
    if (joined && !joined.commands.length) {
      // Nothing was left on the way: what is cut out of that or shared with it is nothing, too.
      if (operation === 'union' || operation === 'exclude') joined = area
      continue
    }
    const result = joined && booleanPathOperation(joined, area, operation)
    if (result?.success === false) return { success: false, error: result.error }
    joined = result?.path ?? area
  }
  if (!joined?.commands.length) {
    return { success: false, error: 'Result is empty (shapes may not overlap)', isEmpty: true }
  }
  const commands = transformPath(joined.commands, invert(containerMatrix(base, find)))
  const look = lookOf(base, find)
  const form = reshaped({ id: '', type: 'svg-path' }, contoursOfPath(commands), undefined, look)
  const { parentId } = base
  const newElement: NewElement = {
    ...look,
    ...form,
    type: 'svg-path',
    name: `Boolean ${operation}`,
    svgViewBox: `0 0 ${form.width} ${form.height}`,
    ...(parentId && { parentId }),
  }
  return { success: true, newElement, deleteIds: elements.map(({ id }) => id) }
}

/** The joined shape in place of the elements, at the height of the uppermost one. */
export function replaceByShape(
  store: DesignStore,
  pageId: string,
  shape: CanvasElement,
  replacedIds: string[],
): Change {
  const elements = store.page(pageId)?.elements ?? []
  const atIndex = elements.findLastIndex(({ id }) => replacedIds.includes(id)) + 1
  return {
    label: text('editor:history.combine', 'Combine shapes'),
    actions: [
      { type: 'ADD_ELEMENT', pageId, elements: [shape], atIndex },
      ...removeElements(store, pageId, replacedIds).actions,
    ],
  }
}
