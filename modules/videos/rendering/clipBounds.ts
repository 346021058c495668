import type { Region } from '~/modules/videos/effects/pixelEffects'
import type { AnimatedTransform } from '~/modules/videos/motion/animations'

type Matrix = [a: number, b: number, c: number, d: number, e: number, f: number]

const times = ([a, b, c, d, e, f]: Matrix, [g, h, i, j, k, l]: Matrix): Matrix => [
  a * g + c * h,
  b * g + d * h,
  a * i + c * j,
  b * i + d * j,
  a * k + c * l + e,
  b * k + d * l + f,
]

/** What a transition does to a clip, in pixels. */
export type TransitionParameters = { scale?: number; x?: number; y?: number }

/** The part of the canvas that a clip can touch. */
export function clipBoundsOnCanvas(
  x: number,
  y: number,
  width: number,
  height: number,
  pivotX: number,
  pivotY: number,
  transition: TransitionParameters,
  animated: Pick<AnimatedTransform, 'translateX' | 'translateY' | 'scale' | 'rotation'>,
  rotation: number,
  canvasWidth: number,
  canvasHeight: number,
): Region {
  let matrix: Matrix = [1, 0, 0, 1, 0, 0]
  const move = (by: number, down: number) => (matrix = times(matrix, [1, 0, 0, 1, by, down]))
  const aroundPivot = (change: Matrix) => {
    move(pivotX, pivotY)
    matrix = times(matrix, change)
    move(-pivotX, -pivotY)
  }
  const turn = (degrees: number) => {
    const [cos, sin] = [Math.cos((degrees * Math.PI) / 180), Math.sin((degrees * Math.PI) / 180)]
    aroundPivot([cos, sin, -sin, cos, 0, 0])
  }
  const { scale = 1 } = transition
  if (scale !== 1) aroundPivot([scale, 0, 0, scale, 0, 0])
  if (transition.x || transition.y) move(transition.x ?? 0, transition.y ?? 0)
  if (animated.translateX !== 0 || animated.translateY !== 0)
    move((animated.translateX / 100) * width, (animated.translateY / 100) * height)
  if (animated.scale !== 1) aroundPivot([animated.scale, 0, 0, animated.scale, 0, 0])
  if (animated.rotation !== 0) turn(animated.rotation)
  if (rotation !== 0) turn(rotation)

  const [a, b, c, d, e, f] = matrix
  const corners = [
    [x, y],
    [x + width, y],
    [x, y + height],
    [x + width, y + height],
  ].map(([across = 0, down = 0]) => [a * across + c * down + e, b * across + d * down + f] as const)
  const span = (values: number[], most: number) => {
    const [from, to] = [Math.min(...values), Math.max(...values)].map((value) => Math.min(most, Math.max(0, value)))
    return [from!, Math.max(0, to! - from!)] as const
  }
  const [left, wide] = span(
    corners.map(([across]) => across),
    canvasWidth,
  )
  const [top, high] = span(
    corners.map(([, down]) => down),
    canvasHeight,
  )
  return { x: left, y: top, width: wide, height: high }
}
