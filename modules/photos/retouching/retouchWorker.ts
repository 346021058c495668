import { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import { answerOrders } from '~/modules/photos/pixels/askWorker'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { fillFromAround } from './fillFromAround'
import { grown } from './fillLevels'

/** A part of the photo, with a mask of the same part. */
export type FillOrder = { image: ImageBitmap; mask: ImageBitmap; seed: number }
/** What was filled in, and where in that part it lies; no picture where nothing around it could fill it. */
export type FillAnswer = { packed?: Blob; box: Box }

function read(image: ImageBitmap): PixelBuffer {
  const { width, height } = image
  const context = new OffscreenCanvas(width, height).getContext('2d', { willReadFrequently: true })
  if (!context) throw new Error('This browser draws no canvas')
  context.drawImage(image, 0, 0)
  image.close()
  return new PixelBuffer(width, height, context.getImageData(0, 0, width, height).data)
}

/** What is to go, and the box around it. Edges are soft, more so in large photos, and still show it, so it reaches further. */
function holeOf({ data, width, height }: PixelBuffer): { hole: Uint8Array; box: Box } {
  const selected = new Uint8Array(width * height)
  let [left, top, right, bottom] = [width, height, 0, 0]
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      if ((data[(y * width + x) * 4 + 3] ?? 0) < 16) continue
      selected[y * width + x] = 1
      ;[left, top, right, bottom] = [Math.min(left, x), Math.min(top, y), Math.max(right, x), Math.max(bottom, y)]
    }
  const around = Math.max(2, Math.round(Math.max(width, height) / 600))
  const [x, y] = [Math.max(0, left - around), Math.max(0, top - around)]
  const box = {
    x,
    y,
    width: Math.max(1, Math.min(width, right + around + 1) - x),
    height: Math.max(1, Math.min(height, bottom + around + 1) - y),
  }
  return { hole: grown(width, height, selected, around), box }
}

answerOrders<FillOrder, FillAnswer>(async ({ image, mask, seed }, tell) => {
  const pixels = read(image)
  const { hole, box } = holeOf(read(mask))
  if (!fillFromAround(pixels, hole, seed, tell)) return { answer: { box } }
  const canvas = new OffscreenCanvas(box.width, box.height)
  const patch = new ImageData(box.width, box.height)
  for (let y = 0; y < box.height; y++)
    for (let x = 0; x < box.width; x++) {
      const from = (box.y + y) * pixels.width + box.x + x
      if (hole[from]) patch.data.set(pixels.data.subarray(from * 4, from * 4 + 4), (y * box.width + x) * 4)
    }
  canvas.getContext('2d')?.putImageData(patch, 0, 0)
  return { answer: { packed: await canvas.convertToBlob({ type: 'image/png' }), box } }
})
