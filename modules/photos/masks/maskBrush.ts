import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { middleOf, turn } from '~/modules/photos/model/turned'
import { perspectiveOf } from '~/modules/photos/compositor/perspective'
import type { Point } from '~/shared/drawing/vectors/geometry'

/** White shows a layer, black hides it. */
export type MaskBrush = {
  /** Across, in pixels of the photo. */
  size: number
  /** 0 to 1, as the next one. */
  hardness: number
  opacity: number
  mode: 'reveal' | 'hide'
}

/**
 * One press of the brush. Masks are kept by their opacity, which is how bright they are: white adds to it as much as black takes
 * away from it.
 */
export function paintLayerMaskDab(mask: HTMLCanvasElement, x: number, y: number, brush: MaskBrush): void {
  const context = mask.getContext('2d')
  if (!context) return
  const { size, hardness, opacity, mode } = brush
  const radius = Math.max(0.5, size / 2)
  const soft = context.createRadialGradient(x, y, radius * Math.min(0.99, hardness), x, y, radius)
  soft.addColorStop(0, `rgba(255, 255, 255, ${opacity})`)
  soft.addColorStop(1, 'rgba(255, 255, 255, 0)')
  context.globalCompositeOperation = mode === 'reveal' ? 'source-over' : 'destination-out'
  context.fillStyle = soft
  context.beginPath()
  context.arc(x, y, radius, 0, 2 * Math.PI)
  context.fill()
  context.globalCompositeOperation = 'source-over'
}

/** Which part of a layer lies at a point of the photo, in shares of its box. */
export function placeInLayer({ bounds, rotation = 0, warpCorners }: PhotoLayer, point: Point): Point {
  if (!warpCorners) {
    const { x, y } = turn(point, middleOf(bounds), -rotation)
    return { x: (x - bounds.x) / bounds.width, y: (y - bounds.y) / bounds.height }
  }
  return perspectiveOf(warpCorners).find(point)
}
