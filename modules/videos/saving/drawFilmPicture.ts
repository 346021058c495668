/*
 * Renders one moment of a film into a small JPEG data URL. It picks the clip that sets the moment,
 * gathers a still picture for the visual clips on screen then, and hands the rendering engine a
 * copy of the film with just those clips. Captions are left out, and the result is undefined when
 * nothing can be drawn.
 */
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
} from '~/modules/videos/model/film'
import { drawWords } from '~/modules/videos/rendering/drawWords'
import { loadFontOfWords } from '~/modules/videos/rendering/loadFontOfWords'

const widest = 640

type Files = Pick<MediaFiles, 'sourceOf'>

/**
 * Blobs and undefined pass straight through; strings are fetched as addresses. An error status
 * gives undefined, but a broken connection rejects, so callers have to catch it.
 */
async function read(source: Blob | string | undefined): Promise<Blob | undefined> {
  if (typeof source !== 'string') return source
  const answer = await fetch(source)
  return answer.ok ? answer.blob() : undefined
}

/** A picture of a clip: its own file, or of a video the one that was made when it came, or one of those of the timeline. */
async function pictureOf(film: VideoProject, clip: VideoClip, files: Files): Promise<Blob | undefined> {
  const { storageKey = '', src, trimStart } = clip
  const isVideo = mediaKindOf(clip) === 'video'
  const own = isVideo
    ? undefined
    : await read(storageKey ? await files.sourceOf(storageKey) : src).catch(() => undefined)
  if (own) return own
  try {
    const poster = await read(film.media?.find((media) => media.storageKey === storageKey)?.poster)
    if (poster || !isVideo) return poster
    const frames = await mediaLooks('frames', storageKey, () => files.sourceOf(storageKey))
    // Takes the last frame up to half a second past the trimmed start, which relies on frames
    // being in time order. With frames at 0, 2000 and 4000 and trimStart 1600, the limit is 2100
    // and the frame at 2000 wins. If none is early enough, the first one serves.
    return (frames?.findLast(({ time }) => time <= trimStart + 500) ?? frames?.[0])?.picture
  } catch {
    return undefined
  }
}

/** What lists show of a film: the moment of its first picture as the film has it, without what only moves there. */
export async function drawFilmPicture(film: VideoProject, files: Files): Promise<string | undefined> {
  const tracks = film.tracks.filter(({ isCaptions }) => !isCaptions)
  const seen = inTimeOrder(clipsOf({ tracks })).filter(isDrawn)
  const first =
    seen.find((clip) => clip.storageKey && !clip.placeholder) ?? seen.find(({ type }) => type === 'text') ?? seen[0]
  if (!first) return undefined
  const moment = first.startTime
  const pictures = new Map<string, Blob>()
  const stills = new Map<string, VideoClip>()
  await Promise.all(
    seen.map(async (clip) => {
      // The end is exclusive: a clip from 0 to 3000 is not on screen at moment 3000.
      if (clip.startTime > moment || endOf(clip) <= moment) return
      const still: VideoClip = { ...clip, animation: undefined, transitions: undefined }
      if (['video', 'image'].includes(mediaKindOf(clip))) {
        const picture = await pictureOf(film, clip, files)
        if (!picture) return
        pictures.set(clip.id, picture)
        // The still now holds a picture even where the clip was a video, so it has to be marked as
        // an image for the engine.
        Object.assign(still, clip.isFrame ? { mediaType: 'image' } : { type: 'image' })
      }
      stills.set(clip.id, still)
    }),
  )
  if (stills.size === 0) return undefined

  const { width, height } = film.resolution
  // The longer side shrinks to 640 at most, and small films are never enlarged: 1920 × 1080
  // becomes 640 × 360, while 320 × 240 stays.
  const scale = Math.min(1, widest / Math.max(width, height))
  const size = { width: Math.round(width * scale), height: Math.round(height * scale) }
  const { RenderEngine } = await import('~/modules/videos/rendering/RenderEngine')
  // Clips without a still drop out of their tracks here, and the order of tracks and clips is
  // kept. Sources are looked up by clip id, the key under which the pictures were stored.
  const engine = new RenderEngine(
    {
      ...film,
      tracks: tracks.map((track) => ({ ...track, clips: track.clips.flatMap(({ id }) => stills.get(id) ?? []) })),
    },
    { headers: {}, of: ({ id }) => ({ key: id, source: pictures.get(id) ?? '' }) },
    async (clip, density) => {
      await loadFontOfWords(clip)
      return drawWords(clip, film.resolution, density)
    },
    size,
  )
  // Media has to be loaded before the frame is rendered. The data URL is complete before the
  // finally block disposes of the engine, which also happens when rendering throws.
  try {
    await engine.preloadMedia(new AbortController().signal, () => undefined)
    await engine.renderFrame(moment)
    const canvas = Object.assign(document.createElement('canvas'), size)
    canvas.getContext('2d')?.drawImage(engine.canvas, 0, 0)
    return canvas.toDataURL('image/jpeg', 0.8)
  } finally {
    engine.dispose()
  }
}
