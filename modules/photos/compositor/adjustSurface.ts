import type { PhotoAdjustment } from '~/modules/photos/model/photoLayer'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { applyAdjustment } from './applyAdjustment'
import type { ScratchPool, Surface } from './ScratchPool'

/** So many pixels are changed in one go: all of a large photo would take too much memory. */
const mostAtOnce = 4_000_000

/** Changes the pixels of a canvas where they are, a few rows at a time. */
function adjustRows(context: CanvasRenderingContext2D, { x, y, width, height }: Box, adjustments: PhotoAdjustment[]) {
  const rows = Math.max(1, Math.floor(mostAtOnce / width))
  for (let top = 0; top < height; top += rows) {
    const image = context.getImageData(x, y + top, width, Math.min(rows, height - top))
    for (const adjustment of adjustments) applyAdjustment(image.data, adjustment)
    context.putImageData(image, x, y + top)
  }
}

/** For files, which are drawn only once: without copies of all that lies there. */
export const adjustInPlace = ({ context, x, y }: Surface, part: Box, adjustments: PhotoAdjustment[]): void =>
  adjustRows(context, { ...part, x: part.x - x, y: part.y - y }, adjustments)

/** The part of a surface in other colours, as a surface of its own. With a `detail` below 1 fewer pixels are worked out. */
export function adjustedPart(
  { canvas, x, y }: Surface,
  part: Box,
  adjustments: PhotoAdjustment[],
  detail: number,
  pool: ScratchPool,
): Surface {
  const [width, height] = [Math.ceil(part.width * detail), Math.ceil(part.height * detail)]
  // Always the same one, as browsers keep canvases that are read from elsewhere.
  const work = pool.getScratch('adjusting', width, height, true)
  work.context.drawImage(canvas, part.x - x, part.y - y, part.width, part.height, 0, 0, width, height)
  adjustRows(work.context, { x: 0, y: 0, width, height }, adjustments)
  const changed = pool.acquireScratch(part.width, part.height, part.x, part.y)
  changed.context.drawImage(work.canvas, part.x, part.y, part.width, part.height)
  return changed
}

/** Puts a changed part in its place, as far as the mask lets it show, which holds the opacity of each pixel. */
export function putInPlace({ context }: Surface, changed: Surface, mask?: Surface): void {
  const { canvas, x, y } = changed
  if (mask) {
    changed.context.globalCompositeOperation = 'destination-in'
    changed.context.drawImage(mask.canvas, mask.x, mask.y)
    context.globalCompositeOperation = 'destination-out'
    context.drawImage(mask.canvas, mask.x, mask.y)
  } else context.clearRect(x, y, canvas.width, canvas.height)
  // What is missing in one is there in the other, so both add up to a whole.
  context.globalCompositeOperation = 'lighter'
  context.drawImage(canvas, x, y)
  context.globalCompositeOperation = 'source-over'
}
