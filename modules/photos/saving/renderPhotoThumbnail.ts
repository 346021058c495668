import { scaleBox, layerScaler } from '~/modules/photos/compositor/scaleLayers'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { unpackPixels } from '~/modules/photos/pixels/pictureWork'

const longest = 400

/** A photo as lists show it: on white, as a JPEG address; null where it could not be drawn. */
export async function renderPhotoThumbnail(
  layers: PhotoLayer[],
  width: number,
  height: number,
): Promise<string | null> {
  const scale = Math.min(longest / width, longest / height, 1)
  const scaling = { scale, x: 0, y: 0 }
  const size = { width: Math.round(width * scale), height: Math.round(height * scale) }
  try {
    const { Compositor } = await import('~/modules/photos/compositor/Compositor')
    const compositor = new Compositor({
      ...size,
      page: scaleBox({ x: 0, y: 0, width, height }, scaling),
      load: (src, { bounds }) => unpackPixels(src, Math.max(1, Math.ceil(bounds.width))),
    })
    compositor.setLayers(layerScaler(scaling)(layers))
    await compositor.render()
    const canvas = document.createElement('canvas')
    Object.assign(canvas, size)
    const context = canvas.getContext('2d')
    if (!context) return null
    context.fillStyle = '#ffffff'
    context.fillRect(0, 0, size.width, size.height)
    context.drawImage(compositor.getCanvas(), 0, 0)
    compositor.destroy()
    return canvas.toDataURL('image/jpeg', 0.75)
  } catch (error) {
    console.warn('[usePhotoProjectSave] Thumbnail generation failed:', error)
    return null
  }
}
