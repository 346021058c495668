import { buildCurveTable } from '~/modules/photos/compositor/adjustPixels'
import type { CurvePoint } from '~/modules/photos/model/adjustments'

/** Strokes a curve as it is applied, in a square of that size or a lower box. */
export function drawCurveGraph(
  context: CanvasRenderingContext2D,
  points: CurvePoint[],
  size: number,
  height = size,
): void {
  if (points.length < 2) return
  context.beginPath()
  for (const [input, output] of buildCurveTable(points).entries())
    context.lineTo((input / 255) * size, height - (output / 255) * height)
  context.stroke()
}

/** How many pixels have each brightness, as a soft hill behind a curve. */
export function drawHistogram(
  context: CanvasRenderingContext2D,
  counts: number[],
  width: number,
  height: number,
): void {
  // Even grounds have so many pixels of one brightness that all else would be flat.
  const most = Math.sqrt(Math.max(...counts, 1))
  context.beginPath()
  context.moveTo(0, height)
  for (const [at, count] of counts.entries())
    context.lineTo((at / 255) * width, height - (Math.sqrt(count) / most) * height * 0.9)
  context.lineTo(width, height)
  context.fill()
}
