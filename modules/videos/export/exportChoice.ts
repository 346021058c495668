import { lengthOf, type VideoProject } from '~/modules/videos/model/film'

export const exportFormats = ['mp4', 'webm', 'wav'] as const
export type ExportFormat = (typeof exportFormats)[number]
export const exportQualities = ['small', 'good', 'best'] as const
export type ExportQuality = (typeof exportQualities)[number]

export type ExportChoice = {
  format: ExportFormat
  /** The shorter side in pixels; without it the film keeps its own size. */
  lines?: number
  quality: ExportQuality
}

export const usualChoice: ExportChoice = { format: 'mp4', quality: 'good' }

type Size = { width: number; height: number }
const offeredLines = [2160, 1440, 1080, 720, 480]

/** Encoders take even numbers only. */
const even = (value: number) => Math.max(2, 2 * Math.round(value / 2))

export function sizeOfExport({ width, height }: Size, lines = Math.min(width, height)): Size {
  const scale = lines / Math.min(width, height)
  return { width: even(width * scale), height: even(height * scale) }
}

/** In which sizes a film can be written, the largest first; its own is among them. */
export const exportSizes = ({ width, height }: Size): (Size & { lines: number })[] =>
  [...new Set([...offeredLines, Math.min(width, height)])]
    .toSorted((first, second) => second - first)
    .map((lines) => ({ lines, ...sizeOfExport({ width, height }, lines) }))

export const nameOfLines = (lines: number): string => (lines === 2160 ? '4K' : `${lines}p`)

/** Bits for each pixel of each frame. */
const bits: Record<ExportQuality, number> = { small: 0.05, good: 0.11, best: 0.2 }
const soundBits: Record<ExportQuality, number> = { small: 96_000, good: 160_000, best: 256_000 }

export type Encoding = Size & { videoBitrate: number; audioBitrate: number }

export function encodingOf(film: VideoProject, { lines, quality }: ExportChoice): Encoding {
  const size = sizeOfExport(film.resolution, lines)
  const videoBitrate = Math.round(size.width * size.height * film.frameRate * bits[quality])
  return { ...size, videoBitrate, audioBitrate: soundBits[quality] }
}

/** What the file will be like, in bytes. */
export function expectedSize(film: VideoProject, choice: ExportChoice): number {
  const seconds = lengthOf(film) / 1000
  if (choice.format === 'wav') return seconds * 48_000 * 4
  const { videoBitrate, audioBitrate } = encodingOf(film, choice)
  return (seconds * (videoBitrate + audioBitrate)) / 8
}
