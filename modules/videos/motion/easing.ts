/** The value at a part of the way on a curve from (0, 0) to (1, 1). */
export function cubicBezierAt(t: number, x1: number, y1: number, x2: number, y2: number): number {
  // Coefficients of a * s³ + b * s² + c * s for one axis. They add up to 1, so the curve ends at
  // 1.
  const curve = (first: number, second: number) => {
    const c = 3 * first
    const b = 3 * (second - first) - c
    return { a: 1 - c - b, b, c }
  }
  const [x, y] = [curve(x1, x2), curve(y1, y2)]
  const at = ({ a, b, c }: typeof x, s: number) => ((a * s + b) * s + c) * s
  const isClose = (s: number) => Math.abs(at(x, s) - t) < 1e-7

  // The curve is given by s, not by t, so Newton's method looks for the s whose x is t. It stops
  // on a nearly flat slope, where the division would throw s far off.
  let s = t
  for (let tries = 0; tries < 8; tries++) {
    if (isClose(s)) return at(y, s)
    const slope = (3 * x.a * s + 2 * x.b) * s + x.c
    if (Math.abs(slope) < 1e-6) break
    s -= (at(x, s) - t) / slope
  }
  // Halving takes over when that fails. It relies on x rising with s, which holds for x1 and x2
  // from 0 to 1.
  let [lower, upper] = [0, 1]
  for (let tries = 0; tries < 60 && lower < upper; tries++) {
    const middle = (lower + upper) / 2
    if (isClose(middle)) return at(y, middle)
    if (at(x, middle) < t) lower = middle
    else upper = middle
  }
  return at(y, t)
}

/**
 * The arcs meet at their borders: at t = 1 / 2.75 both the first and the second give 1.
 */
function bounce(t: number): number {
  const [n, d] = [7.5625, 2.75]
  if (t < 1 / d) return n * t * t
  if (t < 2 / d) return n * (t - 1.5 / d) ** 2 + 0.75
  if (t < 2.5 / d) return n * (t - 2.25 / d) ** 2 + 0.9375
  return n * (t - 2.625 / d) ** 2 + 0.984375
}

export const easings = ['linear', 'ease-in', 'ease-out', 'ease-in-out', 'spring', 'bounce'] as const

export function animationEase(progress: number, easing = 'linear'): number {
  const t = Math.min(1, Math.max(0, progress))
  switch (easing) {
    case 'ease-in':
      return t * t
    case 'ease-out':
      return 1 - (1 - t) ** 2
    case 'ease-in-out':
      return t < 0.5 ? 2 * t * t : 1 - (-2 * t + 2) ** 2 / 2
    case 'spring':
      // The ends are returned as they are because the formula gives about 1.0005 at 1.
      return t === 0 || t === 1 ? t : 2 ** (-10 * t) * Math.sin(((10 * t - 0.75) * 2 * Math.PI) / 3) + 1
    case 'bounce':
      return bounce(t)
    default:
      return t
  }
}
