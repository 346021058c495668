/** In seconds into the film, in milliseconds of patience, and in pixels. */
const [moment, patience, width] = [0.5, 10_000, 480]

/** A picture out of a film, as a JPEG; nothing where it can't be had. */
export function captureThumbnailFrame(address: string): Promise<string | undefined> {
  const video = document.createElement('video')
  const controller = new AbortController()
  const { signal } = controller
  return new Promise<string | undefined>((resolve) => {
    const timer = setTimeout(() => resolve(undefined), patience)
    signal.addEventListener('abort', () => clearTimeout(timer))
    const draw = () => {
      const ratio = Math.min(window.devicePixelRatio || 1, 2)
      const canvas = document.createElement('canvas')
      canvas.width = width * ratio
      canvas.height = Math.round((canvas.width * video.videoHeight) / video.videoWidth)
      const context = canvas.getContext('2d')
      if (!context) return resolve(undefined)
      try {
        context.drawImage(video, 0, 0, canvas.width, canvas.height)
        resolve(canvas.toDataURL('image/jpeg', 0.88))
      } catch {
        resolve(undefined)
      }
    }
    video.addEventListener('error', () => resolve(undefined), { signal })
    video.addEventListener('loadeddata', () => (video.currentTime = moment), { signal, once: true })
    video.addEventListener('seeked', draw, { signal, once: true })
    Object.assign(video, { crossOrigin: 'anonymous', muted: true, playsInline: true, preload: 'auto', src: address })
  }).finally(() => {
    controller.abort()
    video.removeAttribute('src')
    video.load()
  })
}
