/** The camera of a phone that looks at its owner, or the other one; with sound for clips. An object for each, so that it opens once. */
export const cameras: Record<'booth' | 'clip', MediaStreamConstraints> = {
  booth: { video: { facingMode: 'user', width: { ideal: 1920 }, height: { ideal: 1080 } } },
  clip: { video: { facingMode: 'environment', width: { ideal: 1280 }, height: { ideal: 720 } }, audio: true },
}

/** What a film shows at this moment, as a JPEG. */
export async function pictureOf(film: HTMLVideoElement): Promise<File | undefined> {
  const canvas = document.createElement('canvas')
  canvas.width = film.videoWidth
  canvas.height = film.videoHeight
  const context = canvas.getContext('2d')
  if (!context || !film.videoWidth) return undefined
  context.drawImage(film, 0, 0)
  const made = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.9))
  return made ? new File([made], `photo-${Date.now()}.jpg`, { type: 'image/jpeg' }) : undefined
}

/** How long a film may take to show its first picture, in milliseconds. */
const patience = 5000

/** A film that somebody has chosen, with a picture that stands for it. It goes as well without one. */
export async function withPoster(file: File): Promise<{ file: File; poster?: File; width?: number; height?: number }> {
  const film = document.createElement('video')
  const address = URL.createObjectURL(file)
  try {
    film.muted = true
    film.playsInline = true
    film.src = address
    film.currentTime = 0.1
    const isShown = await new Promise<boolean>((resolve) => {
      film.addEventListener('seeked', () => resolve(true), { once: true })
      film.addEventListener('error', () => resolve(false), { once: true })
      setTimeout(() => resolve(false), patience)
    })
    if (!isShown) return { file }
    return { file, poster: await pictureOf(film), width: film.videoWidth, height: film.videoHeight }
  } finally {
    film.removeAttribute('src')
    URL.revokeObjectURL(address)
  }
}
