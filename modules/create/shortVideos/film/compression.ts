import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { translations } from '~/packages/core/translations'
import { fileSize } from '~/shared/files/fileSize'
import { readMediaFacts } from '~/shared/recording/mendRecording'
import type { WrittenFilm } from './filmWriter'
import { writeFilm } from './writeFilm'

export type CompressionPreset = {
  /** In bits a second; of a preset that adapts, the most. */
  videoBitrate: number
  audioBitrate: number
  /** In lines of the shorter side. */
  targetHeight: number
  label: string
  description: string
}
export type CompressionReport = { stage: 'loading' | 'encoding'; progress: number; message: string }

export const presets = {
  social: {
    videoBitrate: 6_000_000,
    audioBitrate: 128_000,
    targetHeight: 1080,
    label: 'Social',
    description: 'For social networks',
  },
} satisfies Record<string, CompressionPreset>
export type PresetName = keyof typeof presets

/** In bytes: above this a film is made smaller before it is worked on. */
export const largestFilm = 31_457_280
const usualTarget = 25_000_000

/** The size as people read it. */
export const formatFileSize = (bytes: number): string => fileSize(bytes, translations.language)

const heights: [below: number, lines: number][] = [
  [1_500_000, 480],
  [2_500_000, 540],
  [4_000_000, 720],
]

/** With which settings a film of so many seconds gets as large as wanted. A tenth is held back. */
export function adaptiveCompressionSettings(
  duration: number,
  targetSize = usualTarget,
  name: PresetName = 'social',
): CompressionPreset {
  const preset = presets[name]
  const budget = targetSize * 0.9 * 8 - preset.audioBitrate * duration
  const videoBitrate =
    duration > 0 ? Math.min(preset.videoBitrate, Math.max(500_000, Math.floor(budget / duration))) : preset.videoBitrate
  const lines = heights.find(([below]) => videoBitrate < below)?.[1] ?? preset.targetHeight
  return {
    ...preset,
    videoBitrate,
    targetHeight: Math.min(lines, preset.targetHeight),
    label: 'Adaptive',
    description: `Optimized for ${formatFileSize(targetSize)}`,
  }
}

/** Makes a film about as large as wanted, in the best quality that allows. */
export async function compressVideoAdaptive(
  film: Blob,
  targetSize = usualTarget,
  onReport?: (report: CompressionReport) => void,
): Promise<WrittenFilm> {
  const { t } = translations
  const seconds = (await readMediaFacts(film))?.seconds ?? 0
  const settings = adaptiveCompressionSettings(seconds, targetSize)
  if (isNativeShell()) {
    const { compressVideoNative, isNativeTrimmerAvailable } = await import('./nativeTrimmer')
    if (isNativeTrimmerAvailable()) return compressVideoNative(film, 'social', settings, onReport)
  }
  const { videoBitrate, audioBitrate, targetHeight } = settings
  return writeFilm(film, {
    picture: { lines: targetHeight, bitrate: videoBitrate },
    soundRate: audioBitrate,
    onProgress: (progress) =>
      onReport?.({
        stage: 'encoding',
        progress,
        message: t('glinto:preview.percent', '{{percent}}%', { percent: Math.round(progress * 100) }),
      }),
  })
}
