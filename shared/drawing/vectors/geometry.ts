/**
 * Values and pure functions for flat geometry: points, boxes and affine matrices are combined into
 * new objects, and no argument is changed. Matrices are composed, inverted and applied to points;
 * boxAfter sends corners through applyMatrix to get an upright box, and unionOf and overlaps
 * compare boxes that must already share one space.
 */
export type Point = { x: number; y: number }
export type Box = Point & { width: number; height: number }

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
  // A zero determinant becomes 1e-9, so a flattened matrix gives very large numbers instead of a
  // division by zero; hitTestDocument skips such matrices beforehand.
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

/** Around a box of that size after the matrix. */
export function boxAfter(matrix: Matrix, width: number, height: number): Box {
  const { a, b, c, d, e, f } = matrix
  // Without turn or scale the box merely moves, so no corners are needed.
  if (a === 1 && d === 1 && !b && !c) return { x: e, y: f, width, height }
  const corners = [
    { x: 0, y: 0 },
    { x: width, y: 0 },
    { x: 0, y: height },
    { x: width, y: height },
  ].map((corner) => applyMatrix(matrix, corner))
  // A quarter turn (a 0, b 1, c -1, d 0) of 40x10 puts the corners between -10 and 0 across and 0
  // and 40 down: a box 10x40 at -10,0.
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

/**
 * Strict comparisons: boxes that merely share an edge do not overlap.
 */
export const overlaps = (first: Box, second: Box): boolean =>
  first.x < second.x + second.width &&
  second.x < first.x + first.width &&
  first.y < second.y + second.height &&
  second.y < first.y + first.height
