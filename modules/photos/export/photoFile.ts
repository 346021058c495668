import { Compositor } from '~/modules/photos/compositor/Compositor'
import type { PhotoContent } from '~/modules/photos/model/photoLayer'
import { packPixels, unpackPixels } from '~/modules/photos/pixels/pictureWork'
import { writeResolution } from './resolution'

export type PhotoForm = 'png' | 'jpeg'

/** What paper wants. */
const paperDpi = 300

/** A photo as one picture, in the size that it has. A picture that can't be loaded stops it, as the file would lack it. */
export async function photoFile({ layers, width, height, dpi }: PhotoContent, form: PhotoForm): Promise<Blob> {
  const missing: string[] = []
  const compositor = new Compositor({
    width,
    height,
    isFrugal: true,
    load: (src, { name }, painted) =>
      unpackPixels(src, Infinity, undefined, painted).catch((error: unknown) => {
        missing.push(name)
        throw error
      }),
  })
  try {
    compositor.setLayers(layers)
    await compositor.render()
    if (missing.length > 0) throw new Error(`Pictures are missing: ${missing.join(', ')}`)
    const canvas = compositor.getCanvas()
    if (form === 'png') return writeResolution(await packPixels(canvas, 'image/png'), dpi)
    const context = canvas.getContext('2d')
    if (context) {
      // JPEG knows no transparency: below the photo there is paper.
      context.globalCompositeOperation = 'destination-over'
      context.fillStyle = '#ffffff'
      context.fillRect(0, 0, width, height)
    }
    return writeResolution(await packPixels(canvas, 'image/jpeg', 0.95), paperDpi)
  } finally {
    compositor.destroy()
  }
}
