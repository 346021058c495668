import type { VideoClip, VideoProject } from '~/modules/videos/model/film'
import type { DrawnWords } from '~/modules/videos/rendering/drawWords'
import type { MediaAddresses } from '~/modules/videos/rendering/mediaSources'
import type { Encoding, ExportFormat } from './exportChoice'

export type ExportOrder = {
  film: VideoProject
  media: MediaAddresses
  format: ExportFormat
  encoding: Encoding
  /** How loud music may be, for each moment. */
  gains?: Float32Array
  /** In the browser's private space. */
  fileName: string
}

export type ToWorker =
  | { kind: 'prepare'; order: ExportOrder }
  /** Without the clips that can't be read. */
  | { kind: 'begin' }
  | { kind: 'words'; id: string; words: DrawnWords }

export type FromWorker =
  | { kind: 'prepared'; unreadable: string[] }
  /** Words are drawn by the page, which has their typefaces. */
  | { kind: 'words'; id: string; clip: VideoClip; density: number }
  | { kind: 'progress'; part: number }
  | { kind: 'done' }
  | { kind: 'failed'; problem: string }

export const exportFolder = 'film-exports'
