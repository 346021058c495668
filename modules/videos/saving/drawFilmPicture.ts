import { clipsOf, inTimeOrder, isDrawn, type VideoProject } from '~/modules/videos/model/film'

const widest = 640

async function pictureAt(address: string): Promise<HTMLImageElement | undefined> {
  const image = new Image()
  image.src = address
  return image.decode().then(
    () => image,
    () => undefined,
  )
}

/** What lists show of a film: its first picture, in the film's own shape. */
export async function drawFilmPicture(film: VideoProject): Promise<string | undefined> {
  const { width, height } = film.resolution
  const posters = new Map(film.media?.map(({ storageKey, poster }) => [storageKey, poster]))
  const seen = inTimeOrder(clipsOf(film)).filter(isDrawn)
  const first = seen.find(({ storageKey = '' }) => posters.get(storageKey))
  const poster = first && (await pictureAt(posters.get(first.storageKey ?? '') ?? ''))
  const title = seen.find(({ type }) => type === 'text')
  const canvas = document.createElement('canvas')
  const scale = Math.min(1, widest / Math.max(width, height))
  Object.assign(canvas, { width: Math.round(width * scale), height: Math.round(height * scale) })
  const context = canvas.getContext('2d')
  if (!context || (!poster && !title)) return undefined
  context.fillStyle = film.backgroundColor
  context.fillRect(0, 0, canvas.width, canvas.height)
  if (poster) {
    const fit = first?.fitMode === 'cover' ? Math.max : Math.min
    const size = fit(canvas.width / poster.naturalWidth, canvas.height / poster.naturalHeight)
    const [w, h] = [poster.naturalWidth * size, poster.naturalHeight * size]
    context.drawImage(poster, (canvas.width - w) / 2, (canvas.height - h) / 2, w, h)
  } else if (title) {
    context.fillStyle = title.color ?? '#ffffff'
    context.textAlign = 'center'
    context.font = `${title.fontWeight ?? '600'} ${(title.fontSize ?? 48) * scale}px ${title.fontFamily ?? 'sans-serif'}`
    context.fillText(title.text ?? '', canvas.width / 2, canvas.height / 2, canvas.width * 0.9)
  }
  return canvas.toDataURL('image/jpeg', 0.8)
}
