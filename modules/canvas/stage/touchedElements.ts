import { pageMatrix } from '~/shared/drawing/page/elementGeometry'
import { contoursOf, isShape } from '~/modules/canvas/document/shapePath'
import type { CanvasElement, Point } from '~/shared/drawing/page/element'
import { applyMatrix, invert } from '~/shared/drawing/vectors/geometry'
import { contoursToCommands } from '~/shared/drawing/vectors/paths/contours'
import { flattenPathToPolygons } from '~/shared/drawing/vectors/paths/flattenPath'
import { distanceToLine } from '~/shared/drawing/vectors/paths/distanceToLine'
import { isWithin } from '~/shared/drawing/vectors/paths/isWithin'
import type { StageView } from './stageView'

/** These hold others and show at most a ground: what is wiped over them is meant for what lies in them. */
const containers = new Set(['group', 'frame', 'section'])

const known = new WeakMap<CanvasElement, Point[][]>()

function linesOf(element: CanvasElement): Point[][] {
  const lines =
    known.get(element) ??
    contoursOf(element).flatMap((contour) => {
      const [line = []] = flattenPathToPolygons(contoursToCommands([contour]))
      return [contour.isClosed ? [...line, ...line.slice(0, 1)] : line]
    })
  known.set(element, lines)
  return lines
}

/** A shape is touched where it is drawn: on its line, or in its area where that has a colour. All else fills its box. */
export function isTouched(view: StageView, element: CanvasElement, at: Point, reach: number): boolean {
  const matrix = pageMatrix(element, view.design.store.find)
  const { width = 0, height = 0 } = element
  if (!isShape(element)) {
    const { x, y } = applyMatrix(invert(matrix), at)
    return x >= -reach && y >= -reach && x <= width + reach && y <= height + reach
  }
  const lines = linesOf(element).map((line) => line.map((point) => applyMatrix(matrix, point)))
  const { fill, type, strokeWidth = 0 } = element
  const isFilled = type === 'circle' || (!!fill && fill !== 'transparent' && fill !== 'none')
  if (isFilled && lines.filter((line) => isWithin(line, at)).length % 2) return true
  return lines.some((line) =>
    line.some((point, index) => {
      const before = line[index - 1]
      return !!before && distanceToLine(at, before, point) <= reach + strokeWidth / 2
    }),
  )
}

/** Neither an element nor anything around it is hidden or locked. */
function isFree(view: StageView, id: string | undefined): boolean {
  const element = id ? view.design.store.find(id) : undefined
  return !element || (!element.locked && element.visible !== false && isFree(view, element.parentId))
}

/** What may be wiped away around a place, by what is seen of it. */
export function touchedElements(view: StageView, at: Point, reach: number): string[] {
  const { store, may } = view.design
  const area = { x: at.x - reach, y: at.y - reach, width: 2 * reach, height: 2 * reach }
  return view
    .boxes()
    .within(area)
    .filter((id) => {
      const element = store.find(id)
      if (!element || containers.has(element.type) || !isFree(view, id) || !may(id, 'delete')) return false
      return isTouched(view, element, at, reach)
    })
}
