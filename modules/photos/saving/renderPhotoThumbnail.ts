/*
 * Draws a photo's layers off screen into a canvas of limited size, and makes from it the small
 * JPEG for lists. The compositor is loaded on demand, gets layers scaled to the output, and is
 * destroyed once its result is copied. Failures reach the callers of the general method, while the
 * thumbnail turns them into null.
 */
import { layerScaler, scaleBox } from '~/modules/photos/compositor/scaleLayers'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { sharePictures } from '~/modules/photos/pixels/sharedPictures'
import type { Box } from '~/shared/drawing/vectors/geometry'

/** All of a photo, or a part of it, at most so long on its longer side. */
export async function renderPhoto(
  layers: PhotoLayer[],
  width: number,
  height: number,
  longest: number,
  part: Box = { x: 0, y: 0, width, height },
): Promise<HTMLCanvasElement> {
  // The 1 keeps small photos from being enlarged. A photo of 4000 by 3000 with a longest side of
  // 400 gives 0.1, so 400 by 300.
  const scale = Math.min(longest / part.width, longest / part.height, 1)
  const scaling = { scale, x: part.x, y: part.y }
  const { Compositor } = await import('~/modules/photos/compositor/Compositor')
  const unpack = sharePictures()
  const compositor = new Compositor({
    width: Math.max(1, Math.round(part.width * scale)),
    height: Math.max(1, Math.round(part.height * scale)),
    isFrugal: longest > 1000,
    page: scaleBox({ x: 0, y: 0, width, height }, scaling),
    // A cropped layer shows a share of its source, so the whole is asked for wider: 200 pixels at
    // a share of 0.5 need 400.
    load: (src, layer, painted) =>
      unpack(src, Math.max(1, Math.ceil(layer.bounds.width / (layer.srcCrop?.width ?? 1))), layer, painted),
  })
  try {
    compositor.setLayers(layerScaler(scaling)(layers))
    await compositor.render()
    const canvas = document.createElement('canvas')
    Object.assign(canvas, { width: compositor.width, height: compositor.height })
    canvas.getContext('2d')?.drawImage(compositor.getCanvas(), 0, 0)
    return canvas
  } finally {
    compositor.destroy()
  }
}

/** A photo as lists show it: on white, as a JPEG address; null where it could not be drawn. */
export async function renderPhotoThumbnail(
  layers: PhotoLayer[],
  width: number,
  height: number,
): Promise<string | null> {
  try {
    const canvas = await renderPhoto(layers, width, height, 400)
    const context = canvas.getContext('2d')
    if (!context) return null
    // JPEG holds no transparency, so white goes behind what is already drawn.
    context.globalCompositeOperation = 'destination-over'
    context.fillStyle = '#ffffff'
    context.fillRect(0, 0, canvas.width, canvas.height)
    return canvas.toDataURL('image/jpeg', 0.75)
  } catch (error) {
    console.warn('[usePhotoProjectSave] Thumbnail generation failed:', error)
    return null
  }
}
