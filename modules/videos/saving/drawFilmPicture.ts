import { fitted } from '~/modules/videos/effects/clipLayer'
import { sizeOfImage } from '~/modules/videos/effects/focalPoint'
import type { MediaFiles } from '~/modules/videos/media/mediaFiles'
import { mediaLooks } from '~/modules/videos/media/mediaLooks'
import {
  clipsOf,
  endOf,
  inTimeOrder,
  isDrawn,
  mediaKindOf,
  type VideoClip,
  type VideoProject,
  wholePicture,
} from '~/modules/videos/model/film'
import { transformAs } from '~/modules/videos/rendering/drawing'
import { drawWords } from '~/modules/videos/rendering/drawWords'
import { loadFontOfWords } from '~/modules/videos/rendering/loadFontOfWords'

const widest = 640

type Files = Pick<MediaFiles, 'sourceOf'>
type Shown = HTMLImageElement | ImageBitmap

/** A picture of a clip: the one that was made when its file came, or one of those of the timeline. */
async function pictureOf(film: VideoProject, clip: VideoClip, files: Files): Promise<Shown | undefined> {
  const { storageKey = '', trimStart } = clip
  try {
    const poster = film.media?.find((media) => media.storageKey === storageKey)?.poster
    if (poster) {
      const image = new Image()
      // That of a stock film lies elsewhere, and no file could be made of what it is drawn on.
      image.crossOrigin = 'anonymous'
      image.src = poster
      await image.decode()
      return image
    }
    if (mediaKindOf(clip) !== 'video') return undefined
    const frames = await mediaLooks('frames', storageKey, () => files.sourceOf(storageKey))
    const frame = frames?.findLast(({ time }) => time <= trimStart + 500) ?? frames?.[0]
    return frame && (await createImageBitmap(frame.picture))
  } catch {
    return undefined
  }
}

function drawText(
  context: CanvasRenderingContext2D,
  clip: VideoClip,
  resolution: VideoProject['resolution'],
  scale: number,
): void {
  const { x, y, width, height, rotation, scaleX, scaleY } = clip.transform ?? wholePicture
  const box = { width: (width / 100) * resolution.width, height: (height / 100) * resolution.height }
  const words = drawWords(clip, resolution, scale)
  context.save()
  context.globalAlpha = clip.opacity / 100
  context.scale(scale, scale)
  context.translate((x / 100) * resolution.width, (y / 100) * resolution.height)
  transformAs(context, `rotate(${rotation}deg) scale(${scaleX}, ${scaleY})`, box)
  context.drawImage(words.bitmap, words.x, words.y, words.width, words.height)
  context.restore()
}

/** What lists show of a film: its first picture with the words on it, in the film's own shape. */
export async function drawFilmPicture(film: VideoProject, files: Files): Promise<string | undefined> {
  const { width, height } = film.resolution
  const tracks = film.tracks.filter(({ isCaptions }) => !isCaptions)
  const seen = inTimeOrder(clipsOf({ tracks })).filter(isDrawn)
  const first = seen.find((clip) => clip.storageKey && !clip.placeholder)
  const picture = first && (await pictureOf(film, first, files))
  const title = seen.find(({ type }) => type === 'text')
  const canvas = document.createElement('canvas')
  const scale = Math.min(1, widest / Math.max(width, height))
  Object.assign(canvas, { width: Math.round(width * scale), height: Math.round(height * scale) })
  const context = canvas.getContext('2d')
  if (!context || (!picture && !title)) return undefined
  context.fillStyle = film.backgroundColor
  context.fillRect(0, 0, canvas.width, canvas.height)
  if (picture) {
    const isWhole = (first?.transform ?? wholePicture).width === 100
    const fitMode = isWhole ? first?.fitMode : 'contain'
    const { from, ...place } = fitted(sizeOfImage(picture), canvas, fitMode, first?.focalPoint)
    const part = [from.x, from.y, from.width, from.height] as const
    context.drawImage(picture, ...part, place.x, place.y, place.width, place.height)
  }
  const moment = (picture ? first : title)?.startTime ?? 0
  const words = seen.filter((clip) => clip.type === 'text' && clip.startTime <= moment && endOf(clip) > moment)
  await Promise.all(words.map((clip) => loadFontOfWords(clip)))
  for (const clip of words) drawText(context, clip, film.resolution, scale)
  return canvas.toDataURL('image/jpeg', 0.8)
}
