import type { Point } from '~/shared/drawing/vectors/geometry'

/** What a browser's `Path2D` can do, and anything else that is drawn into in the same way. */
export type TracedPath = Pick<
  Path2D,
  'moveTo' | 'lineTo' | 'bezierCurveTo' | 'closePath' | 'rect' | 'roundRect' | 'arcTo'
>

export type CornerRadius = number | [topLeft: number, topRight: number, bottomRight: number, bottomLeft: number]

/** Draws a rectangle into a path. Its corners are at most as round as its shorter side allows. */
export function traceRoundedRect(
  path: TracedPath,
  { x, y, width, height }: Point & { width: number; height: number },
  radius: CornerRadius = 0,
): void {
  const most = Math.min(width, height) / 2
  const radii = (typeof radius === 'number' ? [radius, radius, radius, radius] : radius).map((one) =>
    Math.max(0, Math.min(one, most)),
  )
  const [a = 0, b = 0, c = 0, d = 0] = radii
  if (!a && !b && !c && !d) return path.rect(x, y, width, height)
  if (radii.every((one) => one === a)) return path.roundRect(x, y, width, height, a)
  const [right, bottom] = [x + width, y + height]
  path.moveTo(x + a, y)
  path.lineTo(right - b, y)
  if (b) path.arcTo(right, y, right, y + b, b)
  path.lineTo(right, bottom - c)
  if (c) path.arcTo(right, bottom, right - c, bottom, c)
  path.lineTo(x + d, bottom)
  if (d) path.arcTo(x, bottom, x, bottom - d, d)
  path.lineTo(x, y + a)
  if (a) path.arcTo(x, y, x + a, y, a)
  return path.closePath()
}
