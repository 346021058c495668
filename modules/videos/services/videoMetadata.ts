export type VideoMetadata = { width: number; height: number; duration: number; hasAudio: boolean }

type Sounding = HTMLVideoElement & {
  mozHasAudio?: boolean
  webkitAudioDecodedByteCount?: number
  audioTracks?: { length: number }
}

const hasSound = (video: Sounding): boolean =>
  video.mozHasAudio === true || (video.webkitAudioDecodedByteCount ?? 0) > 0 || (video.audioTracks?.length ?? 0) > 0

/** Recordings of browsers tell their length only once somebody has looked for their end. */
async function lengthOf(video: HTMLVideoElement): Promise<number> {
  if (Number.isFinite(video.duration)) return video.duration
  await new Promise((resolve) => {
    video.addEventListener('seeked', resolve, { once: true })
    video.currentTime = 1e9
  })
  return video.duration
}

function openVideo(src: string, event: 'loadeddata' | 'loadedmetadata'): Promise<HTMLVideoElement> {
  const video = document.createElement('video')
  return new Promise((resolve, reject) => {
    video.addEventListener(event, () => resolve(video), { once: true })
    video.addEventListener('error', () => reject(new Error('Failed to load video metadata')), { once: true })
    Object.assign(video, { muted: true, playsInline: true, preload: 'auto', crossOrigin: 'anonymous', src })
  })
}

const close = (video: HTMLVideoElement) => {
  video.removeAttribute('src')
  video.load()
}

/** Size, length in ms and whether there is sound. Throws where nothing can be seen. */
export async function extractVideoMetadata(src: string): Promise<VideoMetadata> {
  // Whether it has sound shows once the first of it is there.
  const video = await openVideo(src, 'loadeddata')
  try {
    const { videoWidth: width, videoHeight: height } = video
    if (!width || !height) throw new Error('Video has no video track or invalid dimensions')
    return { width, height, duration: Math.round((await lengthOf(video)) * 1000), hasAudio: hasSound(video) }
  } finally {
    close(video)
  }
}

/** As large as it fits into a box. */
export function fitInto(width: number, height: number, widest: number, highest: number) {
  const shape = width / height
  return shape > widest / highest
    ? { width: widest, height: Math.round(widest / shape) }
    : { width: Math.round(highest * shape), height: highest }
}

/** A picture of a film as a JPEG data URL; empty where there is none. */
export async function generateVideoThumbnail(src: string, at = 500, widest = 640, highest = 640): Promise<string> {
  const video = await openVideo(src, 'loadeddata').catch(() => undefined)
  if (!video) return ''
  try {
    await new Promise((resolve, reject) => {
      video.addEventListener('seeked', resolve, { once: true })
      video.addEventListener('error', reject, { once: true })
      video.currentTime = Math.min(at / 1000, video.duration || 0)
    })
    const canvas = document.createElement('canvas')
    Object.assign(canvas, fitInto(video.videoWidth, video.videoHeight, widest, highest))
    const context = canvas.getContext('2d')
    context?.drawImage(video, 0, 0, canvas.width, canvas.height)
    return context ? canvas.toDataURL('image/jpeg', 0.8) : ''
  } catch {
    return ''
  } finally {
    close(video)
  }
}
