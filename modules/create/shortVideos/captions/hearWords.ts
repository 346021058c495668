import { invokeGlintoFunction } from '~/modules/create/shortVideos/coachCalls'
import { soundOfFile } from '~/shared/recording/sound/soundOfFile'
import { transcribeSound } from '~/shared/recording/sound/transcribeSound'
import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import type { CaptionWord } from './captions'

/** What is said in a film. Only its sound leaves the browser. */
export async function hearWords(
  film: Blob,
  onProgress: (part: number) => void,
  signal?: AbortSignal,
): Promise<CaptionWord[]> {
  const sound = await soundOfFile(film)
  if (!sound) return []
  const ask = async (piece: Blob) => {
    signal?.throwIfAborted()
    const videoBase64 = (await dataUrlOf(piece)).split(',')[1] ?? ''
    return (await invokeGlintoFunction('transcribe-video', { videoBase64, mimeType: piece.type })).words
  }
  const heard = await transcribeSound(sound, onProgress, signal, ask)
  return heard.flatMap(({ text, start, end }) =>
    start === undefined ? [] : [{ text, start, end: Math.max(start, end ?? start) }],
  )
}
