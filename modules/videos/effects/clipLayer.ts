import type { VideoClip } from '~/modules/videos/model/film'
import { chromaKeyPixels, type ChromaKeySettings } from './chromaKey'
import { applyClipEffects, applyOverlayEffects } from './clipEffects'
import { hasEffects, scaledEffects } from './effects'
import type { Point } from './focalPoint'
import { clearedCanvas, type RenderCanvas } from './renderCanvas'

export type Picture = { source: CanvasImageSource; width: number; height: number }
type Size = { width: number; height: number }

/** What is seen of a picture in a box, and where there. */
export type Fitted = Size & { x: number; y: number; from: Size & { x: number; y: number } }

const middle: Point = { x: 50, y: 50 }
const within = (value: number, most: number) => Math.min(most, Math.max(0, value))

/** In a box that it fills, a picture keeps its subject in the middle as far as it reaches. */
export function fitted(picture: Size, box: Size, fitMode: VideoClip['fitMode'], focus: Point = middle): Fitted {
  const [wide, high] = [box.width / picture.width, box.height / picture.height]
  if (fitMode !== 'cover') {
    const scale = Math.min(wide, high)
    const [width, height] = [picture.width * scale, picture.height * scale]
    const place = { x: (box.width - width) / 2, y: (box.height - height) / 2 }
    return { ...place, width, height, from: { x: 0, y: 0, width: picture.width, height: picture.height } }
  }
  const scale = Math.max(wide, high)
  const [width, height] = [box.width / scale, box.height / scale]
  const from = {
    x: within((focus.x / 100) * picture.width - width / 2, picture.width - width),
    y: within((focus.y / 100) * picture.height - height / 2, picture.height - height),
  }
  return { x: 0, y: 0, width: box.width, height: box.height, from: { ...from, width, height } }
}

/** The same for elements of the page. */
export function objectPosition(picture: Size, box: Size, focus: Point): string {
  const { from } = fitted(picture, box, 'cover', focus)
  const share = (start: number, spare: number) => (spare > 0.01 ? (start / spare) * 100 : 50)
  return `${share(from.x, picture.width - from.width)}% ${share(from.y, picture.height - from.height)}%`
}

/** Whether a clip has to be drawn by itself before it is seen. */
export const needsLayer = ({ effects, chromaKey }: VideoClip): boolean => chromaKey !== undefined || hasEffects(effects)

let keyed: RenderCanvas | undefined

/** A copy of a frame without what has the colour of the key; nothing where that fails. */
export function getChromaKeyedFrame(frame: RenderCanvas, settings: ChromaKeySettings): RenderCanvas | undefined {
  try {
    const { width, height } = frame
    keyed = clearedCanvas(keyed, width, height)
    keyed.ctx.drawImage(frame.canvas, 0, 0)
    const image = keyed.ctx.getImageData(0, 0, width, height)
    chromaKeyPixels(image.data, settings)
    keyed.ctx.putImageData(image, 0, 0)
    return keyed
  } catch (error) {
    console.warn('Failed to apply chroma key:', error)
    return undefined
  }
}

let outline: RenderCanvas | undefined

/**
 * Draws what is seen of a clip's picture, with its key and its effects, on a canvas of just that size. Preview and file both
 * come from here. `density` is how many pixels it gets for one of the film.
 */
export function drawClipLayer(
  known: RenderCanvas | undefined,
  clip: VideoClip,
  picture: Picture,
  { from, ...seen }: Fitted,
  density: number,
  time: number,
): RenderCanvas {
  const [width, height] = [
    Math.max(1, Math.round(seen.width * density)),
    Math.max(1, Math.round(seen.height * density)),
  ]
  const layer = clearedCanvas(known, width, height)
  const { ctx, canvas } = layer
  ctx.drawImage(picture.source, from.x, from.y, from.width, from.height, 0, 0, width, height)
  const clear = clip.chromaKey && getChromaKeyedFrame(layer, clip.chromaKey)
  if (clear) {
    ctx.clearRect(0, 0, width, height)
    ctx.drawImage(clear.canvas, 0, 0)
  }
  if (!clip.effects || !hasEffects(clip.effects)) return layer
  const effects = scaledEffects(clip.effects, density)
  const progress = (time - clip.startTime) / clip.duration
  const region = { x: 0, y: 0, width, height }
  applyClipEffects(ctx, effects, progress, time, region)
  const hasOverlay = [effects.vignette, effects.colorTint, effects.lightLeak].some((effect) => effect?.enabled)
  if (!hasOverlay) return layer
  // Shade and light fall on what is seen, and not through it.
  const isClear = clear !== undefined || clip.type === 'image' || clip.mediaType === 'image'
  if (isClear) {
    outline = clearedCanvas(outline, width, height)
    outline.ctx.drawImage(canvas, 0, 0)
  }
  applyOverlayEffects(ctx, effects, progress, time, region)
  if (isClear && outline) {
    ctx.globalCompositeOperation = 'destination-in'
    ctx.drawImage(outline.canvas, 0, 0)
    ctx.globalCompositeOperation = 'source-over'
  }
  return layer
}
