import type { Box, CanvasElement, Point } from '~/modules/create/services/page/element'

/** x' = a·x + c·y + e, y' = b·x + d·y + f */
export type Matrix = { a: number; b: number; c: number; d: number; e: number; f: number }

export const identity: Matrix = { a: 1, b: 0, c: 0, d: 1, e: 0, f: 0 }

/** First the second, then the first: as transforms are written. */
export const multiply = (first: Matrix, second: Matrix): Matrix => ({
  a: first.a * second.a + first.c * second.b,
  b: first.b * second.a + first.d * second.b,
  c: first.a * second.c + first.c * second.d,
  d: first.b * second.c + first.d * second.d,
  e: first.a * second.e + first.c * second.f + first.e,
  f: first.b * second.e + first.d * second.f + first.f,
})

export const applyMatrix = ({ a, b, c, d, e, f }: Matrix, { x, y }: Point): Point => ({
  x: a * x + c * y + e,
  y: b * x + d * y + f,
})

export function invert(matrix: Matrix): Matrix {
  const { a, b, c, d, e, f } = matrix
  const area = a * d - b * c || 1e-9
  return {
    a: d / area,
    b: -b / area,
    c: -c / area,
    d: a / area,
    e: (c * f - d * e) / area,
    f: (b * e - a * f) / area,
  }
}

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

/** Around a box of that size after the matrix. */
export function boxAfter(matrix: Matrix, width: number, height: number): Box {
  const { a, b, c, d, e, f } = matrix
  if (a === 1 && d === 1 && !b && !c) return { x: e, y: f, width, height }
  const corners = [
    { x: 0, y: 0 },
    { x: width, y: 0 },
    { x: 0, y: height },
    { x: width, y: height },
  ].map((corner) => applyMatrix(matrix, corner))
  const [left, top] = [Math.min(...corners.map(({ x }) => x)), Math.min(...corners.map(({ y }) => y))]
  return {
    x: left,
    y: top,
    width: Math.max(...corners.map(({ x }) => x)) - left,
    height: Math.max(...corners.map(({ y }) => y)) - top,
  }
}

/** Around all boxes; nothing for none. */
export function unionOf(boxes: Box[]): Box | undefined {
  if (!boxes.length) return undefined
  const [left, top] = [Math.min(...boxes.map(({ x }) => x)), Math.min(...boxes.map(({ y }) => y))]
  return {
    x: left,
    y: top,
    width: Math.max(...boxes.map(({ x, width }) => x + width)) - left,
    height: Math.max(...boxes.map(({ y, height }) => y + height)) - top,
  }
}

export const overlaps = (first: Box, second: Box): boolean =>
  first.x < second.x + second.width &&
  second.x < first.x + first.width &&
  first.y < second.y + second.height &&
  second.y < first.y + first.height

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
