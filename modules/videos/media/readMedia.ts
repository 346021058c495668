import type { FilmMedia } from '~/modules/videos/model/film'

const untilGivenUp = 30_000
/** Browsers open only a few films at once: further ones wait for their turn. */
const mostOpen = 3
let open = 0
const waiting: (() => void)[] = []

async function inTurn<Result>(read: () => Promise<Result>): Promise<Result> {
  if (open < mostOpen) open++
  else await new Promise<void>((begin) => waiting.push(begin))
  try {
    return await read()
  } finally {
    const next = waiting.shift()
    if (next) next()
    else open--
  }
}

/** As wide as its tile in the panel on a sharp screen. */
const posterWidth = 320

const once = (target: EventTarget, name: string, signal: AbortSignal) =>
  new Promise<void>((resolve, reject) => {
    target.addEventListener(name, () => resolve(), { once: true, signal })
    target.addEventListener('error', () => reject(new Error('The file can’t be played')), { once: true, signal })
    signal.addEventListener('abort', () => reject(new Error('The file took too long')), { once: true })
  })

/** Pictures keep what one sees through, which JPEG can't. */
function pictureOf(source: CanvasImageSource, width: number, height: number, widest: number, type = 'jpeg'): string {
  const scale = Math.min(1, widest / width)
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width: Math.round(width * scale), height: Math.round(height * scale) })
  canvas.getContext('2d')?.drawImage(source, 0, 0, canvas.width, canvas.height)
  return canvas.toDataURL(`image/${type}`, 0.75)
}

/** A film that was recorded in a browser tells its length only once somebody has looked for its end. */
async function lengthOf(media: HTMLMediaElement, signal: AbortSignal): Promise<number> {
  if (!Number.isFinite(media.duration)) {
    media.currentTime = 1e9
    await once(media, 'seeked', signal)
  }
  return Math.round(media.duration * 1000)
}

type ReadFilm = Pick<FilmMedia, 'duration' | 'width' | 'height' | 'poster'>

/** Length, size and a picture of a film; of a sound its length. It throws where the browser can't play the file. */
async function readPlayed(address: string, widest: number, longest: number): Promise<ReadFilm> {
  const media = document.createElement('video')
  const closing = new AbortController()
  const late = setTimeout(() => closing.abort(), longest)
  try {
    Object.assign(media, { muted: true, playsInline: true, preload: 'auto', crossOrigin: 'anonymous', src: address })
    await once(media, 'loadeddata', closing.signal)
    const duration = await lengthOf(media, closing.signal)
    const { videoWidth: width, videoHeight: height } = media
    if (!width) return { duration }
    const seconds = duration / 1000
    const time = Math.min(0.5, seconds * 0.1, seconds - 0.05)
    const seeked = once(media, 'seeked', closing.signal)
    media.currentTime = time > 0 ? time : 0
    await seeked.catch(() => undefined)
    return { duration, width, height, poster: pictureOf(media, width, height, widest) }
  } finally {
    clearTimeout(late)
    closing.abort()
    media.removeAttribute('src')
    media.load()
  }
}

async function readImage(address: string): Promise<ReadFilm> {
  const image = new Image()
  image.src = address
  await image.decode()
  const [width, height] = [image.naturalWidth || posterWidth, image.naturalHeight || posterWidth]
  return { width, height, poster: pictureOf(image, width, height, posterWidth, 'webp') }
}

/** What the film has to know of a file. One that this browser can't read is taken all the same, and says so. */
export async function readMedia(address: string, type: FilmMedia['type']): Promise<Partial<FilmMedia>> {
  try {
    const found = await inTurn(() =>
      type === 'image' ? readImage(address) : readPlayed(address, posterWidth, untilGivenUp),
    )
    // Of some films browsers play only the sound.
    return type === 'video' && !found.width ? { ...found, isUnplayable: true } : found
  } catch (error) {
    console.warn('[videos] A file could not be read:', error)
    return { isUnplayable: true }
  }
}

const endings: Record<string, FilmMedia['type'] | undefined> = {
  mp4: 'video',
  mov: 'video',
  webm: 'video',
  mkv: 'video',
  avi: 'video',
  mp3: 'audio',
  wav: 'audio',
  m4a: 'audio',
  ogg: 'audio',
  heic: 'image',
  heif: 'image',
}

/** Nothing for files that are no part of a film. */
export function mediaTypeOf({ type, name }: Pick<File, 'type' | 'name'>): FilmMedia['type'] | undefined {
  const [, kind] = /^(video|audio|image)\//.exec(type) ?? []
  return (kind as FilmMedia['type'] | undefined) ?? endings[name.split('.').at(-1)?.toLowerCase() ?? '']
}

export const mediaTypes = 'video/*,audio/*,image/*,.mkv,.mov,.avi'
