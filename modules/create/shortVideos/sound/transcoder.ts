import { translations } from '~/packages/core/translations'

type Listen = {
  (event: 'progress', hear: (report: { progress: number }) => void): void
  (event: 'log', hear: (line: { message: string }) => void): void
}
export type Transcoder = {
  exec: (parameters: string[]) => Promise<number>
  writeFile: (name: string, content: Uint8Array) => Promise<unknown>
  readFile: (name: string) => Promise<Uint8Array | string>
  deleteFile: (name: string) => Promise<unknown>
  on: Listen
  off: Listen
}

const load = (): Promise<Transcoder> =>
  Promise.reject(
    new Error(translations.t('glinto:sound.unreadable', 'This browser cannot read the sound of this film.')),
  )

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
    throw new Error(translations.t('glinto:sound.unreadable', 'This browser cannot read the sound of this film.'))
}
