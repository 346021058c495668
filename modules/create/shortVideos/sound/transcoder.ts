import type { FFmpeg } from '@ffmpeg/ffmpeg'
import { translations } from '~/packages/core/translations'

export type Transcoder = Pick<FFmpeg, 'exec' | 'writeFile' | 'readFile' | 'deleteFile' | 'on' | 'off'>

/** Where its core lies; the application brings none along. */
const base = String(import.meta.env?.VITE_TRANSCODER_ADDRESS || '').replace(/\/$/, '')

async function blobUrlOf(url: string, type: string): Promise<string> {
  const answer = await fetch(url)
  if (!answer.ok) throw new Error(`The transcoder cannot be fetched (${answer.status})`)
  return URL.createObjectURL(new Blob([await answer.arrayBuffer()], { type }))
}

async function load(): Promise<Transcoder> {
  if (!base)
    throw new Error(translations.t('glinto:sound.unreadable', 'This browser cannot read the sound of this video.'))
  const { FFmpeg: Loaded } = await import('@ffmpeg/ffmpeg')
  const transcoder = new Loaded()
  const [coreURL, wasmURL] = await Promise.all([
    blobUrlOf(`${base}/ffmpeg-core.js`, 'text/javascript'),
    blobUrlOf(`${base}/ffmpeg-core.wasm`, 'application/wasm'),
  ])
  await transcoder.load({ coreURL, wasmURL })
  return transcoder
}

/** One load for all who ask. A failed one is forgotten, and the next who asks begins anew. */
export function loadOnce<Loaded>(begin: () => Promise<Loaded>): () => Promise<Loaded> {
  let loading: Promise<Loaded> | undefined
  return () => {
    loading ??= begin().catch((error: unknown) => {
      loading = undefined
      throw error
    })
    return loading
  }
}

export const loadDenoiseTranscoder = loadOnce(load)
export const loadAutoTrimTranscoder = loadOnce(load)

/** Runs it, and throws where it fails. */
export async function transcode(transcoder: Transcoder, parameters: string[]): Promise<void> {
  const code = await transcoder.exec(parameters)
  if (code !== 0)
    throw new Error(translations.t('glinto:sound.unreadable', 'This browser cannot read the sound of this video.'))
}
