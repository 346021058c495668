import type { BlurRegion, ZoomKeyframe } from './captions'
import type { CaptionEffect } from './captionLooks'
import type { Spot } from './drawCaption'
import { drawBlurRegions, drawEffectParticles, drawZoomed, zoomAt, type DrawContext } from './effects'

type Picture = { blurRegions: BlurRegion[]; zoomKeyframes: ZoomKeyframe[] }

/** A frame of the film without its captions, the same in the preview and in the file. */
export function drawPicture(
  context: DrawContext,
  canvas: HTMLCanvasElement | OffscreenCanvas,
  drawFilm: () => void,
  { blurRegions, zoomKeyframes }: Picture,
  time: number,
): void {
  drawFilm()
  drawBlurRegions(context, canvas, blurRegions, time)
  drawZoomed(context, canvas, zoomAt(zoomKeyframes, time))
}

/** What plays around the spoken word. */
export function drawSparks(context: DrawContext, effect: CaptionEffect, spot: Spot | undefined, time: number): void {
  if (!spot || effect === 'none') return
  const { x, y, width, height, size } = spot
  drawEffectParticles(context, x + width / 2, y + height / 2, width * 1.2, height * 1.2, effect, time, size / 24)
}
