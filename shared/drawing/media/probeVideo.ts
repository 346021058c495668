export type VideoFacts = {
  width?: number
  height?: number
  /** In seconds. */
  duration?: number
  /** An early frame, where one was asked for and can be had. */
  frame?: Blob
}

const patience = 8000

const happens = (film: HTMLVideoElement, event: string) =>
  new Promise<void>((resolve, reject) => {
    film.addEventListener(event, () => resolve(), { once: true })
    film.addEventListener('error', () => reject(new Error('The film cannot be read')), { once: true })
  })

async function frameOf(film: HTMLVideoElement): Promise<Blob | undefined> {
  const { videoWidth: width, videoHeight: height, duration } = film
  const sought = happens(film, 'seeked')
  film.currentTime = Math.min(0.5, (Number.isFinite(duration) ? duration : 1) / 2)
  await sought
  const canvas = Object.assign(document.createElement('canvas'), { width: width || 320, height: height || 240 })
  canvas.getContext('2d')?.drawImage(film, 0, 0, canvas.width, canvas.height)
  return new Promise((resolve) => canvas.toBlob((picture) => resolve(picture ?? undefined), 'image/jpeg', 0.7))
}

/** The size and length of a film, and a still of it, as far as the browser can tell. It never throws. */
export async function probeVideoFromUrl(url: string, { withFrame = false } = {}): Promise<VideoFacts> {
  const film = document.createElement('video')
  Object.assign(film, { preload: withFrame ? 'auto' : 'metadata', muted: true, crossOrigin: 'anonymous' })
  const facts: VideoFacts = {}
  const read = async () => {
    const loaded = happens(film, withFrame ? 'loadeddata' : 'loadedmetadata')
    film.src = url
    await loaded
    const { videoWidth: width, videoHeight: height, duration } = film
    if (width > 0 && height > 0) Object.assign(facts, { width, height })
    if (Number.isFinite(duration) && duration > 0) facts.duration = duration
    if (withFrame) facts.frame = await frameOf(film)
  }
  const late = new Promise<void>((resolve) => setTimeout(resolve, patience))
  await Promise.race([read(), late]).catch(() => undefined)
  film.removeAttribute('src')
  film.load()
  return facts
}
