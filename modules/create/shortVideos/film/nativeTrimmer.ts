import { nativePlugin } from '~/packages/core/boot/nativePlugin'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { readNativeFile, writeBlobToNativeFile } from '~/modules/create/shortVideos/sharing/nativeFiles'
import type { CompressionPreset, CompressionReport, PresetName } from './compression'
import { endingOf } from './endingOf'
import type { WrittenFilm } from './filmWriter'

type Written = { path: string; audioLost?: boolean }
type Trimmer = {
  trim: (wanted: { path: string; start: number; end: number }) => Promise<Written>
  compress: (
    wanted: { path: string; preset: PresetName } & Pick<
      CompressionPreset,
      'videoBitrate' | 'audioBitrate' | 'targetHeight'
    >,
  ) => Promise<Written>
  addListener: (event: 'progress', tell: (progress: { part: number }) => void) => Promise<{ remove: () => void }>
}

const trimmer = () => (isNativeShell() ? nativePlugin<Trimmer>('VideoTrimmer') : undefined)

/** Whether the phone itself cuts films and makes them smaller, which takes it seconds. */
export const isNativeTrimmerAvailable = (): boolean => trimmer() !== undefined

async function workOn(film: Blob, work: (phone: Trimmer, path: string) => Promise<Written>): Promise<WrittenFilm> {
  const phone = trimmer()
  if (!phone) throw new Error('The phone does not work on films')
  const path = await writeBlobToNativeFile(film, `film-${Date.now()}.${endingOf(film.type)}`, 'CACHE')
  const { path: written, audioLost = false } = await work(phone, path)
  return { blob: await readNativeFile(written, 'video/mp4'), audioLost }
}

export const trimVideoNative = (film: Blob, start: number, end: number): Promise<WrittenFilm> =>
  workOn(film, (phone, path) => phone.trim({ path, start, end }))

export const compressVideoNative = (
  film: Blob,
  preset: PresetName,
  { videoBitrate, audioBitrate, targetHeight }: CompressionPreset,
  onReport?: (report: CompressionReport) => void,
): Promise<WrittenFilm> =>
  workOn(film, async (phone, path) => {
    const listening = await phone.addListener('progress', ({ part }) =>
      onReport?.({ stage: 'encoding', progress: part, message: `${Math.round(part * 100)} %` }),
    )
    try {
      return await phone.compress({ path, preset, videoBitrate, audioBitrate, targetHeight })
    } finally {
      listening.remove()
    }
  })
