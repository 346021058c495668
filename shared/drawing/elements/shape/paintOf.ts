import type { CanvasElement, Paint } from '~/shared/drawing/page/element'
import { colorWithOpacity } from '~/shared/drawing/paint/colors'
import { gradientToSvg } from '~/shared/drawing/paint/cssGradients'

export type ShapePaint = { defs: string; fill: string; stroke: string; strokeWidth: number }

/** The paints of a shape, its gradients as definitions that the drawing carries. */
export function paintOf(element: CanvasElement, plainFill = 'none'): ShapePaint {
  const { id, width = 0, height = 0, fill, stroke, strokeWidth = 0, strokeOpacity } = element
  const plain = (paint: Paint | undefined) => (typeof paint === 'string' ? paint : undefined)
  const fillGradient = gradientToSvg(fill, id, width, height)
  const strokeGradient = gradientToSvg(stroke, `${id}-stroke`, width, height)
  return {
    defs: (fillGradient?.defs ?? '') + (strokeGradient?.defs ?? ''),
    fill: fillGradient?.fill ?? plain(fill) ?? plainFill,
    stroke: strokeGradient?.fill ?? (plain(stroke) ? colorWithOpacity(plain(stroke), strokeOpacity) : 'none'),
    strokeWidth,
  }
}
