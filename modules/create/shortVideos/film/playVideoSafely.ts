type Options = { onError?: (error: unknown) => void; readyTimeout?: number }

const wait = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds))

const untilReady = (video: HTMLVideoElement) =>
  new Promise<void>((resolve, reject) => {
    video.addEventListener('canplay', () => resolve(), { once: true })
    video.addEventListener('error', () => reject(new Error('Video load failed')), { once: true })
  })

const isInterrupted = (error: unknown) => error instanceof DOMException && error.name === 'AbortError'

/** Starts a film, also one that is not here yet. False where it does not play. */
export async function playVideoSafely(
  video: HTMLVideoElement,
  { onError, readyTimeout = 2000 }: Options = {},
): Promise<boolean> {
  try {
    if (video.readyState < HTMLMediaElement.HAVE_CURRENT_DATA)
      await Promise.race([untilReady(video), wait(readyTimeout)])
    await video.play().catch(async (error: unknown) => {
      // A newer load or pause came between.
      if (!isInterrupted(error)) throw error
      await wait(100)
      await video.play()
    })
    return true
  } catch (error) {
    console.warn('[videoPlayback]', error)
    onError?.(error)
    return false
  }
}

/** Plays a stretch of a film, in seconds, in place of the one that played before. */
export async function playStretch(video: HTMLVideoElement, start: number, end: number): Promise<void> {
  video.ontimeupdate = null
  video.currentTime = start
  if (!(await playVideoSafely(video))) return
  video.ontimeupdate = () => {
    if (!video.paused && video.currentTime < end) return
    video.pause()
    video.ontimeupdate = null
  }
}
