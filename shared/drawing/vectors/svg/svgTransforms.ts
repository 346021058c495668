/*
 * Reads the transform attribute, either exactly as a matrix or as separate values for move, turn
 * and scale. stepsOf splits the text into functions for both. parseTransform multiplies them in
 * order; the other readers go through partsOf, which picks functions by name and disregards their
 * order. Those readers differ in which matrix they accept, in whether they take the first move or
 * the sum of all, and in whether they report the centre of a turn. accumulatedTransform combines
 * such records along the ancestors.
 */
import { identity, type Matrix, multiply } from '~/shared/drawing/vectors/geometry'
import { ancestorsOf, attributeOf, numberIn, type SvgNode } from './svgNode'

const toRadians = (degrees: number) => (degrees * Math.PI) / 180
const toDegrees = (radians: number) => (radians * 180) / Math.PI

type Step = { name: string; values: number[]; text: string }

/** The functions of a transform in their order. Styles write lengths and angles with their units. */
const stepsOf = (transform = ''): Step[] =>
  Array.from(
    transform.matchAll(/(matrix|translate|scale|rotate|skewX|skewY)\s*\(([^)]*)\)/gi),
    ([, name = '', text = '']) => ({
      name: name.toLowerCase(),
      text,
      values: text
        .trim()
        .split(/[\s,]+/)
        .map((value) => numberIn(value)),
    }),
  )

function matrixOfStep({ name, values }: Step): Matrix {
  // The second value stays undefined if absent because its meaning depends on the function:
  // translate(5) moves by 0 downwards, but scale(2) scales both ways by 2.
  const [first = 0, second, third = 0, fourth = 0, fifth = 0, sixth = 0] = values
  if (name === 'matrix') return { a: first, b: second ?? 0, c: third, d: fourth, e: fifth, f: sixth }
  if (name === 'translate') return { ...identity, e: first, f: second ?? 0 }
  if (name === 'scale') return { ...identity, a: first, d: second ?? first }
  if (name === 'skewx') return { ...identity, c: Math.tan(toRadians(first)) }
  if (name === 'skewy') return { ...identity, b: Math.tan(toRadians(first)) }
  // Just rotate is left here, as stepsOf lets no other names through.
  const [cosine, sine] = [Math.cos(toRadians(first)), Math.sin(toRadians(first))]
  const [x, y] = [second ?? 0, third]
  // The last two values keep the centre in place. For rotate(90 10 0) they are 10 and -10, so the
  // point 10,0 lands on itself.
  return { a: cosine, b: sine, c: -sine, d: cosine, e: x - x * cosine + y * sine, f: y - x * sine - y * cosine }
}

/** All of a transform, exactly; the first function is the outermost. */
export const parseTransform = (transform: string | undefined): Matrix =>
  stepsOf(transform).reduce((all, step) => multiply(all, matrixOfStep(step)), identity)

/** What a transform says in plain words. Each reader below takes those parts that its users know. */
function partsOf(transform: string | undefined) {
  const steps = stepsOf(transform)
  const first = (name: string) => steps.find((step) => step.name === name)?.values ?? []
  const moves = steps.filter(({ name }) => name === 'translate').map(({ values }) => values)
  // Zero marks a missing factor, so scale(2) gives 2 and 2, and without any scale both become 1. A
  // written zero is read as 1 as well.
  const [scaleX = 0, scaleY = 0] = first('scale')
  return {
    first,
    moved: moves[0] ?? [],
    /** The sum of all moves. */
    movedAll: [0, 1].map((place) => moves.reduce((sum, values) => sum + (values[place] ?? 0), 0)),
    scale: [scaleX || 1, scaleY || scaleX || 1],
    matrix: steps.find(({ name }) => name === 'matrix'),
  }
}

/**
 * Five commas make six parts. A matrix written with blanks does not count here, and readers that
 * ask this fall back to the other functions.
 */
const isWithCommas = ({ text }: Step) => text.split(',').length === 6

/**
 * Takes the turn from where the x axis points and the scales from the lengths of both axes. For
 * matrix(0,2,-2,0,5,6) that is a turn of 90, scales of 2 and 2, and a move of 5 and 6. Lengths are
 * never negative, so mirroring and skewing do not show in the result.
 */
const matrixParts = ({ values: [a = 0, b = 0, c = 0, d = 0, e = 0, f = 0] }: Step) => ({
  translateX: e,
  translateY: f,
  rotation: toDegrees(Math.atan2(b, a)),
  scaleX: Math.hypot(a, b),
  scaleY: Math.hypot(c, d),
})

export type TransformRecord = ReturnType<typeof matrixParts>

export function parseTransformRecord(transform: string | undefined): TransformRecord {
  const { first, moved, scale, matrix } = partsOf(transform)
  // An accepted matrix decides alone; moves, turns and scales written beside it are not added.
  if (matrix && isWithCommas(matrix)) return matrixParts(matrix)
  const [translateX = 0, translateY = 0] = moved
  const [scaleX = 1, scaleY = 1] = scale
  return { translateX, translateY, rotation: first('rotate')[0] ?? 0, scaleX, scaleY }
}

export function parseTransformSimple(transform: string | undefined) {
  const { translateX: tx, translateY: ty, rotation, scaleX: sx, scaleY: sy } = parseTransformRecord(transform)
  return { tx, ty, rotation, sx, sy }
}

export function parseTransformTranslateRotate(transform: string | undefined) {
  const { first, movedAll, matrix } = partsOf(transform)
  const [translateX = 0, translateY = 0] = movedAll
  const [rotation = 0, x, y] = first('rotate')
  // A centre needs both coordinates; rotate(45 10) counts as a turn about the origin.
  const centre = x === undefined || y === undefined ? { rotateCx: 0, rotateCy: 0 } : { rotateCx: x, rotateCy: y }
  const found = { translateX, translateY, rotation, ...centre, fullTransform: transform ?? '' }
  if (!matrix || !isWithCommas(matrix)) return found
  // The scales are taken out because this record has no place for them; move and turn of the
  // matrix then replace those found above.
  const { scaleX: _, scaleY: __, ...placed } = matrixParts(matrix)
  return { ...found, ...placed, rotateCx: 0, rotateCy: 0 }
}

export function parseTransformFull(transform: string | undefined) {
  const { first, movedAll, scale, matrix } = partsOf(transform)
  const [rotation = 0, rotateCx = 0, rotateCy = 0] = first('rotate')
  // Counts values, not commas, so a matrix written with blanks is accepted too. The centre still
  // comes from a rotate beside it, or is 0,0.
  if (matrix && matrix.values.length === 6) return { ...matrixParts(matrix), rotateCx, rotateCy }
  const [[translateX = 0, translateY = 0], [scaleX = 1, scaleY = 1]] = [movedAll, scale]
  return { translateX, translateY, rotation, scaleX, scaleY, rotateCx, rotateCy }
}

/** The same for an element together with all that lies around it. */
export function accumulatedTransform(node: SvgNode): TransformRecord {
  // Stands for no change. A level without a transform yields the same zeros and ones and leaves
  // the sum as it is. Turns add up and scales multiply: 2 within 3 gives 6.
  const sum: TransformRecord = { translateX: 0, translateY: 0, rotation: 0, scaleX: 1, scaleY: 1 }
  for (const level of [node, ...ancestorsOf(node)]) {
    const own = parseTransformRecord(attributeOf(level, 'transform'))
    sum.translateX += own.translateX * sum.scaleX
    sum.translateY += own.translateY * sum.scaleY
    sum.rotation += own.rotation
    sum.scaleX *= own.scaleX
    sum.scaleY *= own.scaleY
  }
  return sum
}
