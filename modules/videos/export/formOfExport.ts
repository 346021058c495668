import type { VideoProject } from '~/modules/videos/model/film'
import { type ExportChoice, nameOfLines } from './exportChoice'

const names = { mp4: 'MP4', webm: 'WebM', wav: 'WAV' }

/** As people call it: "MP4, 1080p". */
export const formOfExport = (
  { resolution: { width, height } }: VideoProject,
  { format, lines = Math.min(width, height) }: ExportChoice,
): string => (format === 'wav' ? names.wav : `${names[format]}, ${nameOfLines(lines)}`)
