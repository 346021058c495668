/*
 * Decides on each drawing whether a clip's media element is seen itself or through a canvas lying
 * over it. The canvas is made when first needed, used again for later drawings and removed once
 * the clip can do without. Where the media has nothing to draw yet, the step is left out and the
 * element or the last drawn canvas stays in view.
 */
import { drawClipLayer, fitted, needsLayer, objectPosition, type Picture } from '~/modules/videos/effects/clipLayer'
import type { RenderCanvas } from '~/modules/videos/effects/renderCanvas'
import { type VideoClip, wholePicture } from '~/modules/videos/model/film'

type Size = { width: number; height: number }
type Shown = HTMLVideoElement | HTMLImageElement

/** What is there to be drawn; nothing while it loads. */
export function pictureOf(media: Shown): Picture | undefined {
  // A picture that failed to load is `complete` as well, but its natural width is 0, so both are
  // asked.
  if (media instanceof HTMLImageElement) {
    const { naturalWidth: width, naturalHeight: height } = media
    return media.complete && width > 0 ? { source: media, width, height } : undefined
  }
  const { videoWidth: width, videoHeight: height, readyState } = media
  // From 2 on, a video has the frame of its current position; before that there would be nothing
  // to draw.
  return readyState >= 2 && width > 0 ? { source: media, width, height } : undefined
}

/**
 * The transform is in percent of the film: a width of 50 at 1920 gives 960.
 */
export const boxOf = ({ transform = wholePicture }: VideoClip, resolution: Size): Size => ({
  width: (transform.width / 100) * resolution.width,
  height: (transform.height / 100) * resolution.height,
})

/** Shows a film or a picture as it is, or through a canvas where its pixels are changed. */
export function createClipCanvas(parent: HTMLElement, media: Shown) {
  let layer: RenderCanvas | undefined

  function openLayer(): RenderCanvas | undefined {
    const canvas = document.createElement('canvas')
    // Tells the browser that pixels will be read back often, which is slow on a canvas kept by the
    // graphics card.
    const ctx = canvas.getContext('2d', { willReadFrequently: true })
    canvas.style.position = 'absolute'
    parent.append(canvas)
    return ctx ? { canvas, ctx, width: canvas.width, height: canvas.height } : undefined
  }

  return (clip: VideoClip, at: number, resolution: Size, scale: number): void => {
    const box = boxOf(clip, resolution)
    const isWanted = needsLayer(clip)
    const picture = isWanted || clip.focalPoint ? pictureOf(media) : undefined
    media.style.objectPosition = picture && clip.focalPoint ? objectPosition(picture, box, clip.focalPoint) : ''
    if (isWanted && picture) {
      layer ??= openLayer()
      // A frame is filled to its edges, whatever `fitMode` the clip has.
      const seen = fitted(picture, box, clip.isFrame ? 'cover' : clip.fitMode, clip.focalPoint)
      drawClipLayer(layer, clip, picture, seen, scale, at)
      // In percent of the box, so the canvas follows when the page changes size: an x of 96 in a
      // box 960 wide becomes 10%.
      const style = (layer?.canvas as HTMLCanvasElement | undefined)?.style
      if (style)
        Object.assign(style, {
          left: `${(seen.x / box.width) * 100}%`,
          top: `${(seen.y / box.height) * 100}%`,
          width: `${(seen.width / box.width) * 100}%`,
          height: `${(seen.height / box.height) * 100}%`,
        })
    }
    if (!isWanted && layer) {
      ;(layer.canvas as HTMLCanvasElement).remove()
      layer = undefined
    }
    // Only hidden, not taken out, because the canvas is drawn from it. Until there is a layer it
    // stays visible.
    media.style.visibility = layer ? 'hidden' : ''
  }
}
