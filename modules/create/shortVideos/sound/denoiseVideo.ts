import { endingOf } from '~/modules/create/shortVideos/film/endingOf'
import { loadDenoiseTranscoder, transcode, type Transcoder } from './transcoder'

export type DenoiseProgress = { stage: 'loading' | 'extracting' | 'processing' | 'merging'; ratio: number }
type Tell = (progress: DenoiseProgress) => void

const chains = {
  basic: 'highpass=f=80,lowpass=f=10000',
  enhanced: 'highpass=f=100,lowpass=f=8000,afftdn=nf=-25,dynaudnorm=p=0.9',
}

const newToken = () => Math.random().toString(36).slice(2, 8).padEnd(6, '0')

/** Leads the sound through a chain of filters, and carries the picture over. */
export async function denoise(
  video: Blob,
  chain: keyof typeof chains,
  tell: Tell = () => undefined,
  load: () => Promise<Transcoder> = loadDenoiseTranscoder,
): Promise<Blob> {
  tell({ stage: 'loading', ratio: 0 })
  const transcoder = await load()
  const begun = Date.now()
  const type = video.type || 'video/mp4'
  const [token, ending] = [newToken(), endingOf(type)]
  const [input, output] = [`denoise_in_${token}.${ending}`, `denoise_out_${token}.${ending}`]
  const follow = ({ progress }: { progress?: number }) =>
    tell({ stage: 'processing', ratio: 0.3 + 0.6 * Math.min(1, Math.max(0, progress || 0)) })
  try {
    tell({ stage: 'extracting', ratio: 0.1 })
    await transcoder.writeFile(input, new Uint8Array(await video.arrayBuffer()))
    tell({ stage: 'processing', ratio: 0.3 })
    transcoder.on('progress', follow)
    await transcode(transcoder, ['-i', input, '-af', chains[chain], '-c:v', 'copy', '-y', output]).finally(() =>
      transcoder.off('progress', follow),
    )
    tell({ stage: 'merging', ratio: 0.95 })
    const content = await transcoder.readFile(output)
    console.debug(`[denoise] ${chains[chain]} took ${Date.now() - begun} ms`)
    // Its memory belongs to the transcoder.
    return new Blob([new Uint8Array(typeof content === 'string' ? new TextEncoder().encode(content) : content)], {
      type,
    })
  } finally {
    await Promise.all([input, output].map((name) => transcoder.deleteFile(name).catch(() => undefined)))
  }
}

export const denoiseVideoBasic = (video: Blob, tell?: Tell): Promise<Blob> => denoise(video, 'basic', tell)
export const denoiseVideoEnhanced = (video: Blob, tell?: Tell): Promise<Blob> => denoise(video, 'enhanced', tell)
