import { fitted } from '~/modules/videos/effects/clipLayer'
import { sizeOfImage } from '~/modules/videos/effects/focalPoint'
import type { MediaFiles } from '~/modules/videos/media/mediaFiles'
import { mediaLooks } from '~/modules/videos/media/mediaLooks'
import {
  clipsOf,
  inTimeOrder,
  isDrawn,
  mediaKindOf,
  type VideoClip,
  type VideoProject,
  wholePicture,
} from '~/modules/videos/model/film'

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

/** What lists show of a film: its first picture, in the film's own shape. */
export async function drawFilmPicture(film: VideoProject, files: Files): Promise<string | undefined> {
  const { width, height } = film.resolution
  const tracks = film.tracks.filter(({ isCaptions }) => !isCaptions)
  const seen = inTimeOrder(clipsOf({ tracks })).filter(isDrawn)
  const first = seen.find((clip) => clip.storageKey && mediaKindOf(clip) !== 'audio')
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
  } else if (title) {
    context.fillStyle = title.color ?? '#ffffff'
    context.textAlign = 'center'
    context.font = `${title.fontWeight ?? '600'} ${(title.fontSize ?? 48) * scale}px ${title.fontFamily ?? 'sans-serif'}`
    context.fillText(title.text ?? '', canvas.width / 2, canvas.height / 2, canvas.width * 0.9)
  }
  return canvas.toDataURL('image/jpeg', 0.8)
}
