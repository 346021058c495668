import type { Box } from '~/shared/drawing/vectors/geometry'
import { type Corner, perspectiveOf } from './perspective'
import type { Surface } from './ScratchPool'

const distance = ([x, y]: Corner, [otherX, otherY]: Corner) => Math.hypot(otherX - x, otherY - y)

/** How large a layer is before its corners are drawn apart. */
export function warpedLayerSize([a, b, c, d]: Corner[]): { width: number; height: number } {
  if (!a || !b || !c || !d) return { width: 1, height: 1 }
  return {
    width: Math.max(1, Math.round((distance(a, b) + distance(d, c)) / 2)),
    height: Math.max(1, Math.round((distance(a, d) + distance(b, c)) / 2)),
  }
}

/** Corners between which a picture keeps its proportions, in the middle of those that are there. */
export function fitQuadToAspect(corners: Corner[], width: number, height: number): Corner[] {
  const [a, b, c, d] = corners
  if (!a || !b || !c || !d) return corners
  const [across, down] = [(distance(a, b) + distance(d, c)) / 2, (distance(a, d) + distance(b, c)) / 2]
  if (Math.min(across, down, width, height) < 1) return corners
  const aspect = width / height
  const within = (margin: number) => Math.max(0, Math.min(0.5, margin))
  const isWide = aspect > across / down
  const top = isWide ? within((down - across / aspect) / down / 2) : 0
  const left = isWide ? 0 : within((across - down * aspect) / across / 2)
  const { place } = perspectiveOf(corners)
  const places: [number, number][] = [
    [left, top],
    [1 - left, top],
    [1 - left, 1 - top],
    [left, 1 - top],
  ]
  return places.map(([u, v]) => {
    const { x, y } = place(u, v)
    return [x, y]
  })
}

const smallest = 1 / 256

/**
 * Draws a picture between four corners, from the top left one clockwise, on an empty surface. Around the part that lies between
 * them it may have a margin. It is drawn in flat pieces, none of whose pixels lies further from its true place than the tolerance.
 */
export function drawImageOnQuad(
  surface: Surface,
  image: HTMLCanvasElement,
  corners: Corner[],
  margin = 0,
  tolerance = 0.25,
): void {
  const { context, canvas } = surface
  const pattern = corners.length === 4 && context.createPattern(image, 'no-repeat')
  if (!pattern) return
  const { place, depth } = perspectiveOf(corners)
  const inner = { width: image.width - 2 * margin, height: image.height - 2 * margin }
  const drawPiece = ({ x, y, width, height }: Box, share: number): void => {
    const [left, right] = [(x - margin) / inner.width, (x + width - margin) / inner.width]
    const [top, bottom] = [(y - margin) / inner.height, (y + height - margin) / inner.height]
    const isBehind = Math.min(depth(left, top), depth(right, top), depth(left, bottom), depth(right, bottom)) < 0.01
    const [a, b, c, d] = [place(left, top), place(right, top), place(right, bottom), place(left, bottom)]
    const middle = { x: (a.x + b.x + c.x + d.x) / 4, y: (a.y + b.y + c.y + d.y) / 4 }
    const isOutside = (axis: 'x' | 'y', size: number) =>
      Math.max(a[axis], b[axis], c[axis], d[axis]) < surface[axis] ||
      Math.min(a[axis], b[axis], c[axis], d[axis]) > surface[axis] + size
    if (!isBehind && (isOutside('x', canvas.width) || isOutside('y', canvas.height))) return
    const { x: trueX, y: trueY } = place((left + right) / 2, (top + bottom) / 2)
    const error = Math.max(
      Math.hypot(a.x - b.x + c.x - d.x, a.y - b.y + c.y - d.y) / 4,
      Math.hypot(trueX - middle.x, trueY - middle.y),
    )
    if ((isBehind || error > tolerance) && share > smallest) {
      const half = { width: width / 2, height: height / 2 }
      for (const down of [0, half.height])
        for (const aside of [0, half.width]) drawPiece({ x: x + aside, y: y + down, ...half }, share / 2)
      return
    }
    if (isBehind) return
    const [acrossX, acrossY] = [(b.x - a.x + c.x - d.x) / 2 / width, (b.y - a.y + c.y - d.y) / 2 / width]
    const [downX, downY] = [(d.x - a.x + c.x - b.x) / 2 / height, (d.y - a.y + c.y - b.y) / 2 / height]
    // One pixel over the next ones, so that no seams show.
    const wide = Math.min(width + 1.5 / Math.max(1e-6, Math.hypot(acrossX, acrossY)), image.width - x)
    const high = Math.min(height + 1.5 / Math.max(1e-6, Math.hypot(downX, downY)), image.height - y)
    context.save()
    context.transform(acrossX, acrossY, downX, downY, middle.x, middle.y)
    context.translate(-x - width / 2, -y - height / 2)
    // It takes the place of what lies there already: clear pictures stay evenly clear.
    context.globalCompositeOperation = 'destination-out'
    context.fillRect(x, y, wide, high)
    context.globalCompositeOperation = 'lighter'
    context.fillStyle = pattern
    context.fillRect(x, y, wide, high)
    context.restore()
  }
  context.save()
  context.imageSmoothingEnabled = true
  context.imageSmoothingQuality = 'medium'
  context.fillStyle = '#000000'
  drawPiece({ x: 0, y: 0, width: image.width, height: image.height }, 1)
  context.restore()
}
