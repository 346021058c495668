import type { CaptionData } from '~/modules/create/shortVideos/captions/captionData'
import type { CaptionStyle } from '~/modules/create/shortVideos/captions/captionLooks'
import type { CaptionWord } from '~/modules/create/shortVideos/captions/captions'
import { cuesOf, momentOf } from '~/modules/create/shortVideos/captions/cues'
import { drawCaption } from '~/modules/create/shortVideos/captions/drawCaption'
import { drawAsBitmap } from '~/shared/fonts/asOnPage'
import type { BurnOrder, DrawnCaption, FromBurner, ToBurner } from './burnMessages'
import { loadCaptionFont } from './captionFont'

type BurnInputs = Omit<CaptionData, 'words' | 'style'> & {
  /** Off where the film is only bleeped and blurred. */
  hasCaptions?: boolean
  signal?: AbortSignal
}

type Drawer = (time: number, width: number, height: number, known: string) => DrawnCaption

/** Draws what is read at a moment, unless it is what was drawn before. */
function captionDrawer(data: CaptionData): Drawer {
  const cues = cuesOf(data)
  return (time, width, height, known) => {
    const moment = momentOf(cues, time, data.captionOffset)
    const key = moment ? `${moment.cue.id} ${moment.current}` : 'none'
    if (!moment || key === known) return { key }
    let spot: DrawnCaption['spot']
    const picture = drawAsBitmap(width, height, (context) => {
      spot = drawCaption(context, { width, height }, moment, data.style)
    })
    return { key, spot, picture }
  }
}

/** Whether the film can be drawn and written beside the page, which goes on in a hidden tab. */
async function canUseWorker(film: Blob): Promise<boolean> {
  if (typeof VideoEncoder === 'undefined' || typeof OffscreenCanvas === 'undefined') return false
  const { ALL_FORMATS, BlobSource, canEncodeVideo, Input } = await import('mediabunny')
  const input = new Input({ source: new BlobSource(film), formats: ALL_FORMATS })
  try {
    const track = await input.getPrimaryVideoTrack()
    const canWrite = (await canEncodeVideo('avc')) || (await canEncodeVideo('vp9')) || (await canEncodeVideo('vp8'))
    return canWrite && ((await track?.canDecode()) ?? false)
  } catch {
    return false
  } finally {
    input.dispose()
  }
}

function burnBesidePage(
  order: BurnOrder,
  draw: Drawer,
  onProgress: (ratio: number) => void,
  signal?: AbortSignal,
): Promise<Blob> {
  const worker = new Worker(new URL('./burnWorker.ts', import.meta.url), { type: 'module' })
  const send = (message: ToBurner, pieces: Transferable[] = []) => worker.postMessage(message, pieces)
  return new Promise<Blob>((resolve, reject) => {
    signal?.addEventListener('abort', () => reject(new DOMException('Aborted', 'AbortError')))
    worker.addEventListener('error', ({ message }) => reject(new Error(message || 'The worker has stopped')))
    worker.addEventListener('message', ({ data }: MessageEvent<FromBurner>) => {
      if (data.kind === 'progress') onProgress(data.part)
      else if (data.kind === 'done') resolve(data.film)
      else if (data.kind === 'failed') reject(new Error(data.problem))
      else
        try {
          const caption = draw(data.time, data.width, data.height, data.known)
          send({ kind: 'caption', id: data.id, caption }, caption.picture ? [caption.picture] : [])
        } catch (error) {
          reject(error instanceof Error ? error : new Error(String(error)))
        }
    })
    send({ kind: 'burn', order })
  }).finally(() => worker.terminate())
}

/** Makes captions, bleeps and blurred fields part of a film. Gives a new one back. */
export async function burnCaptions(
  video: Blob,
  words: CaptionWord[],
  style: CaptionStyle,
  onProgress: (ratio: number) => void,
  { hasCaptions = true, signal, ...more }: BurnInputs,
): Promise<Blob> {
  const data: CaptionData = { ...more, words, style }
  if (hasCaptions) await loadCaptionFont(style, data.wordOverrides.map(({ emoji }) => emoji ?? '').join(''))
  const order: BurnOrder = {
    film: video,
    bleeps: data.censoredWordIndices.flatMap((index) => words[index] ?? []).map(({ start, end }) => ({ start, end })),
    blurRegions: data.blurRegions,
    zoomKeyframes: hasCaptions ? data.zoomKeyframes : [],
    effect: style.effect,
    hasCaptions,
  }
  const isBesidePage = await canUseWorker(video)
  // The person may have cancelled it before anything was drawn.
  signal?.throwIfAborted()
  if (isBesidePage) return burnBesidePage(order, captionDrawer(data), onProgress, signal)
  const { burnWhilePlaying } = await import('./burnWhilePlaying')
  return burnWhilePlaying(order, data, onProgress, signal)
}
