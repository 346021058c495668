import { newLayer, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import { keepPixels } from '~/modules/photos/pixels/pixelFiles'
import { packPixels } from '~/modules/photos/pixels/pictureWork'
import type { OpenPhoto } from './openPhoto'

/** A layer of one colour over all of the photo. It needs no more than one pixel, and is told by its name. */
export async function colorLayer({ content, workspaceId }: OpenPhoto, color: string): Promise<PhotoLayer> {
  const canvas = document.createElement('canvas')
  canvas.width = canvas.height = 1
  const context = canvas.getContext('2d')
  if (context) {
    context.fillStyle = color
    context.fillRect(0, 0, 1, 1)
  }
  const src = await keepPixels(await packPixels(canvas), workspaceId)
  const { width, height } = content.get()
  return newLayer(`${color.slice(0, 7).toUpperCase()} Fill`, { x: 0, y: 0, width, height }, { src })
}
