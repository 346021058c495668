import type { CanvasElement } from '~/shared/drawing/page/element'
import { exportElements } from '~/modules/canvas/page/exportElements'

const longestSide = 2400

/** Whether what is drawn is so pale that nobody could read it on white. */
function isPale({ data }: ImageData): boolean {
  let [sum, count] = [0, 0]
  for (let at = 0; at < data.length; at += 4 * 97) {
    const alpha = data[at + 3] ?? 0
    if (alpha < 128) continue
    sum += ((data[at] ?? 0) + (data[at + 1] ?? 0) + (data[at + 2] ?? 0)) / 3
    count += 1
  }
  return count > 0 && sum / count > 200
}

/** Elements as one picture on a ground on which they can be read. It throws where none can be made. */
export async function pictureToRead(elements: CanvasElement[]): Promise<string> {
  const drawn = await createImageBitmap(await exportElements(elements))
  const scale = Math.min(1, longestSide / Math.max(drawn.width, drawn.height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(drawn.width * scale))
  canvas.height = Math.max(1, Math.round(drawn.height * scale))
  const context = canvas.getContext('2d', { willReadFrequently: true })
  if (!context) throw new Error('This browser draws no pictures')
  context.drawImage(drawn, 0, 0, canvas.width, canvas.height)
  const isCovered = context.getImageData(0, 0, 1, 1).data[3] === 255
  const isOnDark = !isCovered && isPale(context.getImageData(0, 0, canvas.width, canvas.height))
  context.globalCompositeOperation = 'destination-over'
  context.fillStyle = isOnDark ? '#000000' : '#ffffff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  return canvas.toDataURL('image/jpeg', 0.9)
}
