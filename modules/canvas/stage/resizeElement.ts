import { roundPlace } from '~/modules/canvas/commands/moveElements'
import type { CanvasElement, Point } from '~/shared/drawing/page/element'
import { elementMatrix } from '~/shared/drawing/page/elementGeometry'
import { applyMatrix } from '~/shared/drawing/vectors/geometry'
import { freeResize, type Handle, handlePlace, proportionalResize, resizeRulesOf } from './resizeRules'

type Options = { isProportional?: boolean; isSquare?: boolean }

/**
 * The box of an element after one of its handles was dragged by a way in the element's own directions. It may be turned
 * or mirrored: the opposite edge or corner stays where it is seen.
 */
export function resizedBox(element: CanvasElement, handle: Handle, way: Point, options: Options = {}) {
  const rules = resizeRulesOf(element)
  const { x = 0, y = 0, width = 0, height = 0 } = element
  const start = { x, y, width, height }
  const isProportional = options.isProportional ?? (rules.proportionalByDefault || !!element.lockAspectRatio)
  const isSquare = options.isSquare ?? rules.forceSquare
  const ratio = isSquare ? 1 : width / (height || 1)
  const wanted = isProportional
    ? proportionalResize(handle, way.x, way.y, start, ratio, isSquare)
    : freeResize(handle, way.x, way.y, start)
  // The smallest size that is wide and high enough, in the same proportions where they are kept.
  const least = {
    width: isProportional ? Math.max(rules.minWidth, rules.minHeight * ratio) : Math.min(rules.minWidth, width),
    height: isProportional ? Math.max(rules.minHeight, rules.minWidth / ratio) : Math.min(rules.minHeight, height),
  }
  const size = {
    width: roundPlace(Math.max(wanted.width, Math.min(least.width, width))),
    height: roundPlace(Math.max(wanted.height, Math.min(least.height, height))),
  }
  const place = handlePlace(handle)
  const still = { x: 1 - place.x, y: 1 - place.y }
  const pointOf = (box: CanvasElement) =>
    applyMatrix(elementMatrix(box), { x: (box.width ?? 0) * still.x, y: (box.height ?? 0) * still.y })
  const [before, after] = [pointOf(element), pointOf({ ...element, ...size })]
  return { ...size, x: roundPlace(x + before.x - after.x), y: roundPlace(y + before.y - after.y) }
}
