import type { VideoSample } from 'mediabunny'
import { drawPicture, drawSparks } from '~/modules/create/shortVideos/captions/drawFrame'
import { rewriteFilm } from '~/modules/create/shortVideos/film/filmWriter'
import { bleepSound } from './bleep'
import type { BurnOrder, DrawnCaption, FromBurner, ToBurner } from './burnMessages'

const tell = (message: FromBurner) => self.postMessage(message)

const asked = new Map<number, (caption: DrawnCaption) => void>()
let count = 0
const askForCaption = (time: number, { width, height }: OffscreenCanvas, known: string) =>
  new Promise<DrawnCaption>((resolve) => {
    const id = ++count
    asked.set(id, resolve)
    tell({ kind: 'caption', id, time, width, height, known })
  })

/** Draws each frame of the film with all that belongs on it. */
function createPainter({ blurRegions, zoomKeyframes, effect, hasCaptions }: BurnOrder) {
  const canvas = new OffscreenCanvas(2, 2)
  const context = canvas.getContext('2d', { alpha: false })
  if (!context) throw new Error('This browser can’t draw films')
  let caption: DrawnCaption = { key: '' }
  return async (sample: VideoSample) => {
    const { displayWidth: width, displayHeight: height, timestamp: time } = sample
    if (canvas.width !== width || canvas.height !== height) Object.assign(canvas, { width, height })
    const drawFilm = () => sample.draw(context, 0, 0, width, height)
    drawPicture(context, canvas, drawFilm, { blurRegions, zoomKeyframes }, time)
    if (!hasCaptions) return canvas
    const next = await askForCaption(time, canvas, caption.key)
    if (next.key !== caption.key) {
      caption.picture?.close()
      caption = next
    }
    if (caption.picture) context.drawImage(caption.picture, 0, 0)
    drawSparks(context, effect, caption.spot, time)
    return canvas
  }
}

async function burn(order: BurnOrder): Promise<Blob> {
  const { film, bleeps, blurRegions, hasCaptions } = order
  const changesPicture = hasCaptions || blurRegions.length > 0
  const { blob, audioLost } = await rewriteFilm(film, {
    drawFrame: changesPicture ? createPainter(order) : undefined,
    changeSound: bleeps.length > 0 ? (channels, rate, start) => bleepSound(channels, rate, start, bleeps) : undefined,
    onProgress: (part) => tell({ kind: 'progress', part }),
  })
  if (audioLost) throw new Error('This browser can’t write the sound of this film')
  return blob
}

self.addEventListener('message', ({ data }: MessageEvent<ToBurner>) => {
  if (data.kind === 'caption') {
    asked.get(data.id)?.(data.caption)
    asked.delete(data.id)
    return
  }
  burn(data.order).then(
    (film) => tell({ kind: 'done', film }),
    (error: unknown) => {
      console.warn('[canvasCaptions]', error)
      tell({ kind: 'failed', problem: error instanceof Error ? error.message : String(error) })
    },
  )
})
