export type VideoFacts = { width?: number; height?: number; /** In seconds. */ duration?: number }

const patience = 8000

/** The size and length of a film, as far as the browser can tell. It never throws. */
export function probeVideoFromUrl(url: string): Promise<VideoFacts> {
  const film = document.createElement('video')
  film.preload = 'metadata'
  film.muted = true
  return new Promise((resolve) => {
    const end = () => {
      clearTimeout(timer)
      const { videoWidth, videoHeight, duration } = film
      film.removeAttribute('src')
      film.load()
      resolve({
        ...(videoWidth > 0 && videoHeight > 0 && { width: videoWidth, height: videoHeight }),
        ...(Number.isFinite(duration) && duration > 0 && { duration }),
      })
    }
    const timer = setTimeout(end, patience)
    film.addEventListener('loadedmetadata', end, { once: true })
    film.addEventListener('error', end, { once: true })
    film.src = url
  })
}
