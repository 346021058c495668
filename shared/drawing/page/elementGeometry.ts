import type { Box, CanvasElement, Point } from '~/shared/drawing/page/element'
import { applyMatrix, boxAfter, identity, type Matrix, multiply } from '~/shared/drawing/vectors/geometry'

const toRadians = (degrees: number) => (degrees * Math.PI) / 180

/** Turn, scale and skew of an element, without its place. */
export function turnOf({ rotation = 0, scaleX = 1, scaleY = 1, skewX = 0, skewY = 0 }: Partial<CanvasElement>): Matrix {
  if (!rotation && scaleX === 1 && scaleY === 1 && !skewX && !skewY) return identity
  const [cosine, sine] = [Math.cos(toRadians(rotation)), Math.sin(toRadians(rotation))]
  const turn = { ...identity, a: cosine, b: sine, c: -sine, d: cosine }
  const skew = { ...identity, b: Math.tan(toRadians(skewY)), c: Math.tan(toRadians(skewX)) }
  return multiply(multiply(turn, { ...identity, a: scaleX, d: scaleY }), skew)
}

const shares: Record<string, number> = { left: 0, top: 0, right: 1, bottom: 1 }

function originOf({ transformOrigin, width = 0, height = 0 }: Partial<CanvasElement>): Point {
  const words = transformOrigin?.split(/[\s-]+/) ?? []
  const across = words.find((word) => word === 'left' || word === 'right')
  const down = words.find((word) => word === 'top' || word === 'bottom')
  return { x: width * (shares[across ?? ''] ?? 0.5), y: height * (shares[down ?? ''] ?? 0.5) }
}

/** From an element's own box to its container. */
export function elementMatrix(element: Partial<CanvasElement>): Matrix {
  const { x = 0, y = 0 } = element
  const turn = turnOf(element)
  if (turn === identity) return { ...identity, e: x, f: y }
  const origin = originOf(element)
  const moved = applyMatrix(turn, { x: -origin.x, y: -origin.y })
  return { ...turn, e: x + origin.x + moved.x, f: y + origin.y + moved.y }
}

type Find = (id: string) => CanvasElement | undefined

/** From the inside of a container to the page. */
export function containerMatrix(element: CanvasElement, find: Find): Matrix {
  const container = element.parentId ? find(element.parentId) : undefined
  return container ? pageMatrix(container, find) : identity
}

/** From an element's own box to the page. */
export function pageMatrix(element: CanvasElement, find: Find): Matrix {
  return multiply(containerMatrix(element, find), elementMatrix(element))
}

export const pageBox = (element: CanvasElement, find: Find): Box =>
  boxAfter(pageMatrix(element, find), element.width ?? 0, element.height ?? 0)

const toDegrees = (radians: number) => Math.round(((radians * 180) / Math.PI) * 1000) / 1000
const unless = (value: number, usual: number) => (Math.abs(value - usual) < 1e-6 ? undefined : value)

/** An element without the container in which it lay, with the same picture at the same place. */
export function outsideOf(container: Matrix, element: CanvasElement): CanvasElement {
  const { width = 0, height = 0 } = element
  const { parentId: _, ...free } = element
  const matrix = multiply(container, elementMatrix(element))
  if (!container.b && !container.c && container.a === 1 && container.d === 1) {
    return { ...free, x: (element.x ?? 0) + container.e, y: (element.y ?? 0) + container.f }
  }
  const { a, b, c, d } = matrix
  const scaleX = Math.hypot(a, b) || 1
  const middle = applyMatrix(matrix, { x: width / 2, y: height / 2 })
  return {
    ...free,
    x: middle.x - width / 2,
    y: middle.y - height / 2,
    transformOrigin: undefined,
    rotation: unless(toDegrees(Math.atan2(b, a)), 0),
    scaleX: unless(scaleX, 1),
    scaleY: unless((a * d - b * c) / scaleX, 1),
    skewX: unless(toDegrees(Math.atan((a * c + b * d) / scaleX ** 2)), 0),
    skewY: undefined,
  }
}
