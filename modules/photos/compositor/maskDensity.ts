/*
 * Blurs the mask first and then lifts its opacity. At full density without feather the given
 * canvas itself comes back, otherwise a new one, and the mask stays unchanged.
 */
import { drawFiltered } from './filters'
import { newCanvas, type ScratchPool } from './ScratchPool'

/** A mask with soft edges, and lets more of the layer through the lower its density is. */
export function applyMaskDensityFeather(
  mask: HTMLCanvasElement,
  density: number,
  feather: number,
  pool: ScratchPool,
): HTMLCanvasElement {
  if (density >= 255 && feather <= 0) return mask
  const canvas = newCanvas(mask.width, mask.height)
  const context = canvas.getContext('2d')
  if (!context) return mask
  const filter = feather > 0 ? `blur(${feather}px)` : 'none'
  drawFiltered({ canvas, context, x: 0, y: 0 }, { canvas: mask, context, x: 0, y: 0 }, filter, pool)
  if (density >= 255) return canvas
  const share = density / 255
  const image = context.getImageData(0, 0, canvas.width, canvas.height)
  // At density 128 a clear pixel rises to 127 and an opaque one stays at 255; at 0 all become
  // opaque.
  for (let at = 3; at < image.data.length; at += 4)
    image.data[at] = Math.round((image.data[at] ?? 0) * share + 255 * (1 - share))
  context.putImageData(image, 0, 0)
  return canvas
}
