import { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import { answerOrders } from '~/modules/photos/pixels/askWorker'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { fillFromAround } from './fillFromAround'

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

/** Edges are soft by a pixel or two, which still show what is to go. */
const around = 2

function holeOf({ data, width, height }: PixelBuffer): { hole: Uint8Array; box: Box } {
  const hole = new Uint8Array(width * height)
  let [left, top, right, bottom] = [width, height, 0, 0]
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      if ((data[(y * width + x) * 4 + 3] ?? 0) < 16) continue
      const [first, last] = [Math.max(0, x - around), Math.min(width - 1, x + around)]
      const [above, below] = [Math.max(0, y - around), Math.min(height - 1, y + around)]
      for (let row = above; row <= below; row++) hole.fill(255, row * width + first, row * width + last + 1)
      ;[left, top] = [Math.min(left, first), Math.min(top, above)]
      ;[right, bottom] = [Math.max(right, last + 1), Math.max(bottom, below + 1)]
    }
  return { hole, box: { x: left, y: top, width: Math.max(1, right - left), height: Math.max(1, bottom - top) } }
}

answerOrders<FillOrder, FillAnswer>(async ({ image, mask, seed }) => {
  const pixels = read(image)
  const { hole, box } = holeOf(read(mask))
  if (!fillFromAround(pixels, hole, seed)) return { answer: { box } }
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
