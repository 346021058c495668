import { Compositor } from '~/modules/photos/compositor/Compositor'
import type { PhotoContent } from '~/modules/photos/model/photoLayer'
import { packPixels } from '~/modules/photos/pixels/pictureWork'
import { sharePictures } from '~/modules/photos/pixels/sharedPictures'
import { writeResolution } from './resolution'

export const photoForms = ['png', 'jpeg', 'webp'] as const
export type PhotoForm = (typeof photoForms)[number]

export const endingOf = (form: PhotoForm): string => (form === 'jpeg' ? 'jpg' : form)

/** What paper wants. */
const paperDpi = 300

/** All layers as one picture, in the size that the photo has. One that can't be loaded stops it, as the file would lack it. */
export async function drawWhole({ layers, width, height }: PhotoContent): Promise<ImageBitmap> {
  const missing: string[] = []
  const unpack = sharePictures()
  const compositor = new Compositor({
    width,
    height,
    isFrugal: true,
    load: (src, layer, painted) =>
      unpack(src, Infinity, layer, painted).catch((error: unknown) => {
        missing.push(layer.name)
        throw error
      }),
  })
  try {
    compositor.setLayers(layers)
    await compositor.render()
    if (missing.length > 0) throw new Error(`Pictures are missing: ${missing.join(', ')}`)
    return await createImageBitmap(compositor.getCanvas())
  } finally {
    compositor.destroy()
  }
}

type Wanted = { dpi: number; /** 0 to 1, of forms that leave something out. */ quality?: number; width?: number }

/** A drawn photo as a file, in its own size or smaller. */
export async function packPhoto(
  drawn: ImageBitmap,
  form: PhotoForm,
  { dpi, quality = 0.95, width = drawn.width }: Wanted,
): Promise<Blob> {
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width, height: Math.max(1, Math.round((drawn.height * width) / drawn.width)) })
  const context = canvas.getContext('2d')
  if (!context) throw new Error('This browser draws no canvas')
  if (form === 'jpeg') {
    // It knows no transparency: below the photo there is paper.
    context.fillStyle = '#ffffff'
    context.fillRect(0, 0, canvas.width, canvas.height)
  }
  context.imageSmoothingQuality = 'high'
  context.drawImage(drawn, 0, 0, canvas.width, canvas.height)
  const packed = await packPixels(canvas, `image/${form}`, form === 'png' ? undefined : quality)
  canvas.width = canvas.height = 0
  if (packed.type !== `image/${form}`) throw new Error(`This browser writes no ${form}`)
  return writeResolution(packed, form === 'jpeg' ? paperDpi : dpi)
}

/** Packs a photo again and again in the forms that somebody tries. Whoever asks for the same file as before gets that one. */
export function photoPacker(drawing: Promise<ImageBitmap>): (form: PhotoForm, wanted: Wanted) => Promise<Blob> {
  let last: { name: string; file: Promise<Blob> } | undefined
  return (form, wanted) => {
    const name = JSON.stringify([form, wanted])
    if (last?.name === name) return last.file
    const packed = { name, file: drawing.then((drawn) => packPhoto(drawn, form, wanted)) }
    last = packed
    packed.file.catch(() => last === packed && (last = undefined))
    return packed.file
  }
}

export async function photoFile(photo: PhotoContent, form: PhotoForm): Promise<Blob> {
  const drawn = await drawWhole(photo)
  try {
    return await packPhoto(drawn, form, { dpi: photo.dpi })
  } finally {
    drawn.close()
  }
}
